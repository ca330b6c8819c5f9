// Much of the engine's and the game's state is static: one process holds one game.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
