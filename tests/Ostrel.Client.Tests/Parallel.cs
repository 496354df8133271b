// The game's managers are reached through static accessors, so one game runs at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
