// Each trial is timed, and what it holds in memory counts.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
