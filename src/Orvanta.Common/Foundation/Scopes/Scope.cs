namespace Orvanta.Common;

/// <summary>
/// Holds the state of one running game, in two lifetimes. Static accessors such as <c>Instance</c> only forward to the
/// current scope, so several games can share a process, or take turns on one thread.
/// </summary>
/// <remarks>
/// The current scope flows into the threads, tasks and timers that a game starts, so they reach their own game's queue.
/// A flow of control that has entered no scope gets a new one at first use.
/// </remarks>
public sealed class Scope : IDisposable
{
    private static readonly AsyncLocal<Scope?> s_current = new();

    private readonly Lifetime _program = new();
    private readonly Lifetime _login;

    private Scope() => _login = new Lifetime { Dropped = held => _program.Find<NotificationCenter>()?.RemoveObserver(held) };

    public static Scope Current => s_current.Value ??= new Scope();

    /// <summary>Ends with the program.</summary>
    public static Lifetime Program => Current._program;

    /// <summary>Ends at logout, with its timers and what its objects observe. The next player starts with an empty one.</summary>
    public static Lifetime Login => Current._login;

    /// <summary>Creates an empty scope and makes it the current one.</summary>
    public static Scope Begin()
    {
        var scope = new Scope();
        scope.Enter();
        return scope;
    }

    /// <summary>Makes this the current scope. A game's engine calls it whenever it takes its turn.</summary>
    public void Enter() => s_current.Value = this;

    public void Dispose()
    {
        Enter();
        _login.End();
        _program.End();
    }
}
