/*
 * Holds the drawing steps that campaign screens share: finding a campaign's pictures, colouring
 * stars, listing a battle's conditions and filling a friend's ship card. It keeps no state;
 * callers pass in the nodes to fill and the test for what is earned.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>What the screens of the campaigns draw alike.</summary>
internal static class CampaignLook
{
    public static Texture? CardOf(CampaignData_t campaign) => Engine.Current.Assets.Get<Texture>($"campaigns/{campaign.Keyname}Card");

    public static Texture? ChartOf(CampaignData_t campaign) => Engine.Current.Assets.Get<Texture>($"campaigns/{campaign.Keyname}Chart");

    /// <summary>
    /// An unearned star stays visible and only takes the dim colour.
    /// </summary>
    public static void Light(Sprite star, bool isEarned) => star.Color = star.Engine.Assets.Style.Color(isEarned ? "accent" : "dim");

    /// <param name="row">A <c>ConditionRow</c>.</param>
    public static void ListConditions(Node list, Template row, CampaignBattleNodeData_t battle, Predicate<int> isMet) =>
        list.FillRows(
            row,
            battle.ConditionDatas.Index(),
            (line, condition) =>
            {
                line.Part<Label>("Text").Text = condition.Item.GetConditionLale();
                // The test receives the condition's position in ConditionDatas, counted from 0, so
                // that order must match the caller's numbering.
                Light(line.Part<Sprite>("Star"), isMet(condition.Index));
            }
        );

    public static void ShowFriend(ShipItem card, PlayerInfo friend, Action<PlayerShip> clicked)
    {
        card.SetData(friend.PiShipId, isFriendShip: true, callback: clicked);
        // A friend without a name gets an empty text.
        card.ShowPlayerName(true, friend.Name ?? "", card.Engine.Assets.Style.Color("info"));
    }
}
