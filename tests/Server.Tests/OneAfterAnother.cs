// The game's client is one for a whole process.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
