using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Modes;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Battle;

/// <summary>A battle at a glance. The list of reports and the brief report lay it out in their own ways.</summary>
public class ReportCard : Component
{
    public Label ResultLabel = null!,
        Sunk = null!,
        MatchName = null!,
        Time = null!;
    public Widget Stripe = null!;
    public Node MvpIcon = null!;
    public ShipTitle ShipContainer = null!;
    public Sprite ShipPicture = null!;

    /// <summary>Has a child for each reward that is shown, named by the item's key.</summary>
    public Node RewardContainer = null!;

    protected void UpdateItem(BasicSummarize battle)
    {
        ResultLabel.ShowResult(battle.Result);
        Stripe.Color = battle.Result.Color;
        MvpIcon.Active = battle.Score == 0;
        Sunk.Text = battle.Sinks > 0 ? battle.Sinks + Localized.Text("Kill") : "";
        MatchName.Text = Summaries.ModeAndMapOf(battle.BattleId);
        Time.Text = Dates.Minute(battle.EndAt);
        ShowShip(UserData.Instance.GetShip(battle.PlayerShipId));
        RewardContainer.Child("merit")!.Active = battle.Mode == BattleModes.Ranking;
        foreach (Node reward in RewardContainer.Children)
        {
            long amount =
                reward.Name == "ship_experience"
                    ? battle.ShipExperience
                    : GameUtil.GetValueByKeyName(battle.Rewards?.Items ?? [], reward.Name);
            reward.Part<Label>("Value").Text = Summaries.Signed(amount);
        }
    }

    /// <summary>A ship that was sold since is not shown.</summary>
    private void ShowShip(PlayerShip? ship)
    {
        Rules.Catalogue.ShipProto? type = GameDataManager.ShareManager.GetShipProto(ship?.PiShipId ?? 0);
        ShipContainer.Node.Active = ShipPicture.Node.Active = type is not null;
        if (type is null)
            return;
        ShipContainer.Show(type, ship);
        GameUtil.SetShipIcon(ShipPicture, type.KeyName);
    }
}
