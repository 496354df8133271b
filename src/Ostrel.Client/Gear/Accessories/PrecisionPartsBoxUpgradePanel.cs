/*
 * Compares the parts box at its present level with the next and asks the server to raise it. The
 * level is kept in the player's record and read afresh at each SetUI, which runs on showing, on
 * service connect and after an upgrade. Success is announced under Changed, which AccessoryUpgrade
 * observes to redraw its own view of the box.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Gear;

namespace Ostrel.Client.Gear;

/// <summary>Enlarges the box that limits how many precision parts recycling can bring in.</summary>
public sealed class PrecisionPartsBoxUpgradePanel : Component
{
    public const string Changed = "PrecisionPartsBoxChanged";

    public Label CurInfoLabel = null!,
        NextLevelInfoLabel = null!;
    public CostList Cost = null!;
    public Node ConfirmButtonObj = null!;

    private static long Level => UserData.Instance.Info!.PrecisionPartsBoxLevel;

    protected override void OnShown() => SetUI();

    private static PrecisionPartsConfig? BoxOf(long level) => GameTables.Accessories.PartsBox.GetValueOrDefault(level);

    private static string Describe(PrecisionPartsConfig? box) =>
        box is null
            ? Localized.Text("maxLevel")
            : $"{Localized.Text("Level")} {box.Level}\n{Localized.Text("PrecisionPartsBoxMaxCapcity")} {box.MaximumCapacity}";

    private void OnServiceConnect() => SetUI();

    private void SetUI()
    {
        PrecisionPartsConfig? next = BoxOf(Level + 1);
        (CurInfoLabel.Text, NextLevelInfoLabel.Text) = (Describe(BoxOf(Level)), Describe(next));
        // The price of a step stands in the row of the level being left: going from 3 to 4 costs
        // what row 3 says. Without a next row there is no price and no button.
        Cost.Show(next is null ? null : BoxOf(Level)?.UpgradeItems);
        ConfirmButtonObj.Active = next is not null;
    }

    private void OnClickUpgradeBox()
    {
        if (!Cost.CheckPurse())
            return;
        var request = new PlayerPrecisionPartsBoxInfo
        {
            Level = (int)Level,
            Count = (int)UserData.Instance.GetPrecisionPartItemValue(),
            MaxCapacity = (int)(BoxOf(Level)?.MaximumCapacity ?? 0),
        };
        Commands.Player.UpgradePrecisionPartsBox.Ask(
            request,
            _ =>
            {
                // Counts from the level that was sent, and must be stored before the announcement,
                // because observers read it from the record at once.
                UserData.Instance.Info!.PrecisionPartsBoxLevel = request.Level + 1;
                NotificationCenter.DefaultCenter.Announce(Changed);
                if (!IsDestroyed)
                    SetUI();
            }
        );
    }
}
