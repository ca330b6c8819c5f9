// Much of the engine's and the game's state is static, so a process can only hold one game.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
