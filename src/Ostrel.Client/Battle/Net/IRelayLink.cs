using Hawser;

namespace Ostrel.Client.Battle;

/// <summary>What networked objects need from the relay connection. A local battle has none.</summary>
public interface IRelayLink
{
    bool IsInChannel { get; }

    long HostId { get; }

    /// <param name="batched">Leaves with the rest of the frame's traffic instead of at once.</param>
    void Forward(uint objectId, CallKey call, Target target, object?[] arguments, bool batched);

    void ForwardToPlayer(uint objectId, CallKey call, long playerId, object?[] arguments);

    void RequestCreate(byte creationId, bool persistent, string template, object?[] arguments);

    void RequestDestroy(uint objectId, bool batched);
}

/// <summary>Identifies a remote call: by a number from 1 to 255, or by name where the number is 0.</summary>
public readonly record struct CallKey(byte Id, string? Name = null)
{
    public static implicit operator CallKey(byte id) => new(id);

    public static implicit operator CallKey(string name) => new(0, name);

    public override string ToString() => Id == 0 ? $"RFC {Name}" : $"RFC #{Id}";
}
