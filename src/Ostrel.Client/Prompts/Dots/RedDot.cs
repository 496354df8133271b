namespace Ostrel.Client.Prompts;

/// <summary>A red dot, as its <see cref="Feature"/> declares it.</summary>
/// <param name="Topic">Posted at each refresh, with whether the dot shows.</param>
/// <param name="Screen">The template in which the player clears the dot; null for a dot that sums up others.</param>
public sealed record RedDot([Topic] string Topic, string? Screen, Func<bool> IsDue)
{
    /// <summary>Somebody waits for an answer, so that newcomers see it too.</summary>
    public bool IsFromPeople { get; init; }

    public RedDot([Topic] string topic, MainUIMenu menu, Func<bool> isDue)
        : this(topic, HubMenus.PathOf(menu), isDue) { }
}
