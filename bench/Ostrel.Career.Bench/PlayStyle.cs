namespace Ostrel.Career.Bench;

/// <summary>What kind of player he is.</summary>
/// <param name="Goal">The ship at the end of the research line that he follows.</param>
internal sealed record PlayStyle(string Name, string Goal)
{
    /// <summary>He is on the losing side of every battle.</summary>
    public bool AlwaysLoses { get; init; }

    /// <summary>He fights matches only until campaigns are open to him.</summary>
    public bool OnlyCampaigns { get; init; }

    /// <summary>He begins every day by leaving all that he has in the shop.</summary>
    public bool SpendsEverything { get; init; }

    public static IReadOnlyList<PlayStyle> All { get; } =
    [
        new("usual", "Des Moines"),
        new("loser", "Montana") { AlwaysLoses = true },
        new("carriers", "United States"),
        new("campaigns", "Montana") { OnlyCampaigns = true },
        new("spendthrift", "Shimakaze") { SpendsEverything = true },
    ];
}
