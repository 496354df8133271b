using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

public enum GoalState
{
    Open,

    /// <summary>Its reward can be collected.</summary>
    Reached,
    Collected,
}

/// <summary>Something that the player can work for: a task, a level of an achievement, or a step of an event.</summary>
/// <param name="Title">A text, or the key of one.</param>
/// <param name="Detail">What is to be done; a text or the key of one.</param>
public sealed record Goal([NameOf("text")] string Title, [NameOf("text")] string Detail, GoalState State)
{
    public long Value { get; init; }

    /// <summary>0 for a goal without a count.</summary>
    public long Target { get; init; }

    public IEnumerable<PlayerItem> Rewards { get; init; } = [];

    /// <summary>Takes the player to where it is done; null if it can be done anywhere.</summary>
    public Action? Go { get; init; }

    /// <summary>It is done in a battle.</summary>
    public bool IsBattle { get; init; }

    /// <summary>Collects the reward, and calls back when the server has answered.</summary>
    public Action<Action>? Collect { get; init; }
}
