using Keel;

namespace Ostrel.Client.Tests;

/// <summary>An empty engine with a scope of its own. An unexpected error in the log fails the test.</summary>
public sealed class TestEngine : IDisposable
{
    private readonly Scope _scope = Scope.Begin();

    public TestEngine()
    {
        Engine.MadeCurrent += _scope.Enter;
        Logged.Watch(Engine);
    }

    public Engine Engine { get; } = new();

    public CaughtLog Logged { get; } = new();

    public void Dispose()
    {
        Engine.Dispose();
        _scope.Dispose();
        Logged.Dispose();
    }
}
