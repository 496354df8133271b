/*
 * Lists the exclusive schemes of which the player has more than one copy, previews what the ticked
 * ones yield together, and on confirmation sends one request per ticked scheme. The row toggles
 * edit _checked, and ShowYield then derives both the button's state and the shelf from it.
 * Recycled is raised by each reply, so listeners run once per scheme and not once per
 * confirmation.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>Turns spare copies of a ship's own paint scheme into other items; one copy is always kept.</summary>
public sealed class PatternRecyclePanel : Component
{
    public Node List = null!;
    public Template Row = null!;
    public RewardShelf Yield = null!;
    public Button Confirm = null!;

    private readonly HashSet<Pattern> _checked = [];

    public Signal Recycled { get; } = new();

    /// <summary>
    /// The query is lazy: the player's items and the spare counts are read anew whenever the result
    /// is enumerated.
    /// </summary>
    public static IEnumerable<Pattern> Duplicates() =>
        UserData
            .Instance.GetPlayerPatternItems()
            .Keys.Select(static id => ItemManager.PatternDictionary[id])
            .Where(static skin => skin is { Type: DecorationType.ExclusiveDecoration, ExclusiveShipId: > 0 } && Spare(skin) > 0);

    protected override void OnStarted()
    {
        List.FillRows(
            Row,
            Duplicates(),
            (row, skin) =>
            {
                row.GetBelow<Label>()!.Text = $"{Engine.Texts[skin.PatternName]} ×{Spare(skin)}";
                row.GetBelow<Toggle>()!
                    .Changed.Add(isOn =>
                    {
                        _ = isOn ? _checked.Add(skin) : _checked.Remove(skin);
                        ShowYield();
                    });
            }
        );
        ShowYield();
    }

    /// <summary>
    /// The count covers copies in store and on the ship, so 3 give 2 to spare, while 1 gives 0 and
    /// drops out of Duplicates.
    /// </summary>
    private static long Spare(Pattern skin) => Pattern.GetPatternCountOnItsShip(skin.Id) - 1;

    private void ShowYield()
    {
        Confirm.CanPress = _checked.Count > 0;
        // Different schemes may yield the same item, so amounts are summed by id: 20 and 30 of one
        // item show as a single 50.
        Yield.Show([
            .. _checked
                .SelectMany(static skin => skin.RecycleYield(UserData.Instance.GetPlayerPatternItems()[skin.Id], Spare(skin)))
                .GroupBy(static item => item.Id)
                .Select(static same => new PlayerItem { Id = same.Key, Value = same.Sum(static item => item.Value) }),
        ]);
    }

    private void OnClickConfirmRecyclePatten()
    {
        foreach (Pattern skin in _checked)
            Commands.Player.RecycleDecorations.Ask(
                new RecycleDecorationRequest
                {
                    DecorationId = skin.Id,
                    ShipId = skin.ExclusiveShipId,
                    RecycleCount = Spare(skin),
                },
                reply =>
                {
                    GameUtil.ShowItemsPanel(reply.ChangedItems?.Items ?? [], "涂装转换");
                    Recycled.Raise();
                }
            );
        // The panel goes without waiting for the replies, so their callbacks must not touch its
        // nodes.
        Node.Destroy();
    }
}
