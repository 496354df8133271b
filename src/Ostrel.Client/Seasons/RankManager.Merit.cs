using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Seasons;

/// <remarks>The player's league and what it pays.</remarks>
public sealed partial class RankManager
{
    /// <summary>The next league that the player has reached and not been paid for; null if there is none.</summary>
    public MeritLevel? UnclaimedLevel =>
        SeasonData is { } data && data.RewardedMeritRank < GameDataManager.ShareManager.GetMeritLevel(data.MostMerit).level
            ? GetLevel(data.RewardedMeritRank + 1)
            : null;

    /// <summary>What the player took over from the last season and has not seen yet.</summary>
    public InheritInfo? Inheritance =>
        SeasonData is { Inherit: { } inheritance } season && Engine.Current.Preferences.GetInt(InheritanceSeenKey) < season.SeasonId
            ? inheritance
            : null;

    private static string InheritanceSeenKey => OwnPreferences.Key("SeasonInheritance");

    public MeritLevel? GetLevel(long level) => GameDataManager.ShareManager.MeritLevels.FirstOrDefault(other => other.level == level);

    /// <summary>Whether the player's league admits a ship of this grade.</summary>
    public bool IsShipLevelInTheRange(long piShipId) =>
        GameDataManager.ShareManager.GetShipProto(piShipId) is { } ship
        && GameDataManager.ShareManager.GetCurrentMeritLevel().Admits(ship.Stars);

    public bool IsPlayerShipLevelInTheRange() => IsShipLevelInTheRange(MainSceneData.Instance.OwnShip?.PiShipId ?? 0);

    /// <summary>Offers the reward of a league, the lowest first.</summary>
    public void CheckMeritUpgrade()
    {
        if (UnclaimedLevel is not null)
            PromptQueue.OfScene().Add(MeritUpGrade.Open);
    }

    /// <summary>Shows in the hub what the player took over; anywhere else that has to wait.</summary>
    public void CheckMeritInherit()
    {
        if (Inheritance is not null && MainScene.Instance is not null)
            PromptQueue.OfScene().Add(MeritInheritPanel.Open);
    }

    /// <summary>The player has seen what he took over.</summary>
    public void ForgetInheritance() => Engine.Current.Preferences.Set(InheritanceSeenKey, (int)(SeasonData?.SeasonId ?? 0));
}
