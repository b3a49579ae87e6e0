// The game has one world, so tests take turns.
[assembly: Xunit.CollectionBehavior(DisableTestParallelization = true)]
