/*
 * Builds the row of consumable buttons from the player's slots and runs a one-time hint over them.
 * The row is built when the player's ship has loaded, and again whenever OnInitSupplyItem is
 * announced. Fire and damage events go through PointAt, which places the hint and keeps the
 * condition that justifies it; OnFrame hides the hint once that condition fails. A press of a
 * button hides it too and, if the hint has been shown, records the save point that stops it in
 * later battles.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Battle;

/// <summary>
/// A button for each consumable on board. At a new player's first fire it points at damage control; in a ship without it, at the repair kit
/// once that is worth using.
/// </summary>
public sealed class BattleSupply : Component
{
    private const string FirstUse = "FirstUseConsumable";

    /// <summary>Below this share of the durability nothing of a kit is lost.</summary>
    private const float WorthRepairing = 0.7f;

    public Template Item = null!;
    public Node Panel = null!;
    public Widget GameGuide = null!;
    public Label Advice = null!;

    private readonly List<SupplyBattleItem> _items = [];
    /// <summary>
    /// Stays true after the hint is hidden, so the hint appears at most once in the life of this
    /// component.
    /// </summary>
    private bool _hasPointed;

    /// <summary>Why the button is pointed at.</summary>
    private Func<GameShip, bool> _reason = static _ => false;

    public void InitSupplyItem()
    {
        BattleManager battle = BattleManager.Current;
        if (GameScene.IsInBattleTutorial() || !battle.PlayerBattleDatas.TryGetValue(battle.LocalPlayerId, out PlayerBattleData? player))
            return;
        // The method can run more than once, so the old buttons and their list entries go together
        // before new ones are made.
        Panel.DestroyChildren();
        _items.Clear();
        foreach (PlayerShipConsumeSlot slot in player.ShipData.ShipData.ConsumeSlots.Where(static slot => slot.ConsumeItemId > 0))
        {
            if (ItemManager.GetItemProto(slot.ConsumeItemId) is not { } item)
            {
                Log.Default.Error("Can't not find item: " + slot.ConsumeItemId);
                continue;
            }
            SupplyBattleItem button = Item.Spawn(Panel).Need<SupplyBattleItem>();
            // The place is the count of buttons made so far, not the slot's index, so empty or
            // unknown slots leave no gap in the hotkeys.
            button.SetData(item, player, _items.Count, OnBtnBattleItem);
            _items.Add(button);
        }
    }

    protected override void OnCreated()
    {
        this.Observe(
            BattleManager.Current.PlayerShipLoaded,
            ship =>
            {
                InitSupplyItem();
                this.Observe(ship.Damaged, _ => OnShipDamaged(ship));
            }
        );
        this.Observe(PVPBattleController.OnInitSupplyItem, InitSupplyItem);
        this.Observe(BattleAnnouncer.OnShipFire, OnShipFire);
    }

    /// <summary>The words go with their reason.</summary>
    protected override void OnFrame()
    {
        if (GameGuide.Node.Active && !(GameShip.playerShip is { isSunk: false } ship && _reason(ship)))
            GameGuide.Node.Active = false;
    }

    private void OnShipFire() => PointAt("damage_control", "hud_damage_control", static ship => ship.IsOnFire);

    private void OnShipDamaged(GameShip ship)
    {
        // A ship that carries damage control gets no hint for the repair kit, which leaves the
        // single hint for her first fire.
        if (IsWorthRepairing(ship) && Find("damage_control") is null)
            PointAt("repair", "hud_repair", IsWorthRepairing);
    }

    /// <summary>
    /// Zero is excluded, so a ship with no durability left gets no hint: 0.69 counts, 0.7 and 0 do
    /// not.
    /// </summary>
    private static bool IsWorthRepairing(GameShip ship) => ship.DurabilityRate is > 0 and < WorthRepairing;

    private void PointAt(string kind, [NameOf("text")] string advice, Func<GameShip, bool> reason)
    {
        // Without a button of that kind nothing is marked as pointed, so a later event can still
        // show the hint.
        if (_hasPointed || GameGuideManager.IsSavePointFinish(FirstUse) || Find(kind) is not { } button)
            return;
        (Advice.Key, _reason) = (advice, reason);
        // Centres the hint on the button: half the button's width, less half the hint's own.
        GameGuide.Left = Anchor.At(0.5f, -GameGuide.Width / 2, button.Node);
        _hasPointed = GameGuide.Node.Active = true;
    }

    private SupplyBattleItem? Find(string kind) => _items.Find(item => item.itemProto.SubFamilie.KeyName == kind);

    private void OnBtnBattleItem()
    {
        GameGuide.Node.Active = false;
        if (_hasPointed)
            GameGuideManager.FinishSavePoint(FirstUse);
    }
}
