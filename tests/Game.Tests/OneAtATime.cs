// There is one world: tests take turns in it.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
