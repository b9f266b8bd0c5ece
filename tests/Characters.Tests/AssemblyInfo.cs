// The loop and its clocks are the process's own, as in the app.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
