using System.Runtime.CompilerServices;

namespace Orvanta.Common;

/// <summary>The storage behind a static property: each game has its own value. Keep it in a static readonly field.</summary>
/// <param name="initial">All games start with this very value, so it must be immutable.</param>
public abstract class ScopedValue<T>(T initial)
{
    public T Value
    {
        get => Lifetime.Find(this) is StrongBox<T> box ? box.Value! : initial;
        set
        {
            if (Lifetime.Find(this) is StrongBox<T> box)
                box.Value = value;
            else
                Lifetime.Set(this, new StrongBox<T>(value));
        }
    }

    private protected abstract Lifetime Lifetime { get; }
}

/// <summary>A value that lasts until the program ends.</summary>
public sealed class ProgramValue<T>(T initial = default!) : ScopedValue<T>(initial)
{
    private protected override Lifetime Lifetime => Scope.Program;
}

/// <summary>A value that is reset at logout.</summary>
public sealed class LoginValue<T>(T initial = default!) : ScopedValue<T>(initial)
{
    private protected override Lifetime Lifetime => Scope.Login;
}
