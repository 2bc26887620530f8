namespace Lanternloft.Tests;

/// <summary>
/// The collection of all tests that change what the process has only once: the frame, the scenes, the clock, the
/// preferences. They run one after another, and never beside other tests.
/// </summary>
[CollectionDefinition(DisableParallelization = true)]
public sealed class SharedState;
