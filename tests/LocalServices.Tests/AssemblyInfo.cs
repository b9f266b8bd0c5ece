// The app's clients send through one handler for the whole process, and each test starts services of its own.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
