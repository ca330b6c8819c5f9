// A process can only hold one game client.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
