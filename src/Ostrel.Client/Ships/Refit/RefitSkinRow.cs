/*
 * Lists the exclusive skins of the chosen ship as icons and paints the chosen one on the ship in
 * the background scene. A click sends a new RefitChoice up to the RefitPanel, and Show compares
 * the choice it is given with _triedOn. TakeOff ends a trial, before the next one or when the menu
 * changes to anything but Hide.
 */
using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Ships;

/// <summary>The skins that are made for the refit menu's ship. The chosen one is tried on in the harbour.</summary>
public sealed class RefitSkinRow : Component
{
    /// <summary>
    /// Null while nothing is tried on, so TakeOff then leaves the scene alone.
    /// </summary>
    private RefitChoice? _triedOn;

    public Template ItemIcon = null!;
    public Node Grid = null!;

    public void Show(RefitChoice choice)
    {
        List<Node> icons = Grid.FillRows(
            ItemIcon,
            ItemManager.GetExclusiveShipPatterns(choice.Ship.ShipProtoId),
            (icon, skin) =>
            {
                icon.Name = skin.KeyName;
                icon.Need<PatternIcon>().Show(skin);
                icon.Child("FocusFrame")!.Active = skin == choice.Skin;
                icon.Need<Button>().Clicked.Add(() => Node.GetAbove<RefitPanel>()!.Choose(new RefitChoice(choice.Ship, Skin: skin)));
            }
        );
        // A choice without a skin is never stored, so it gets past this test and TryOn merely ends
        // the trial.
        if (choice != _triedOn)
            TryOn(choice);
        Node.Active = icons.Count > 0;
    }

    protected override void OnCreated() => this.Observe(HubTopics.MenuChanged, OnMenuChanged);

    /// <summary>The player may clear the screen to look at her new paint.</summary>
    private void OnMenuChanged(object?[] args)
    {
        if (args is not [MainUIMenu.Hide])
            TakeOff();
    }

    private void TryOn(RefitChoice choice)
    {
        TakeOff();
        if (choice.Skin is null)
            return;
        _triedOn = choice;
        UIBackgroundScene.Instance?.SetTargetShipPattern(choice.Ship.ShipProtoId, choice.Skin);
    }

    private void TakeOff()
    {
        // Only the current ship gets her worn pattern back; for another ship just the record of
        // the trial is cleared.
        if (_triedOn?.Ship is { } type && type == MainSceneData.Instance.CurrentShip)
        {
            long worn = MainSceneData.Instance.CurrentPlayerShip?.DecorationItemId ?? 0;
            UIBackgroundScene.Instance?.SetTargetShipPattern(
                type.ShipProtoId,
                ItemManager.PatternDictionary.GetValueOrDefault(worn),
                MainSceneData.Instance.CurrentPlayerShip
            );
        }
        _triedOn = null;
    }
}
