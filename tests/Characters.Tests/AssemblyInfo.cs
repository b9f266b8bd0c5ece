// The loop and its clocks are the process's own, as in the app.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
