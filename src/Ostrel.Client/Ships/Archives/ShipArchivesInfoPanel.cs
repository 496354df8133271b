/*
 * Shows the player's battle record narrowed by mode, by class of ship and, while a card is
 * selected, to one ship. Load fetches the records at the start and after a reset and keeps them in
 * _records; ShowRecord filters and adds them up locally, so another choice needs no request.
 * InitShipPanel builds the cards of the current class and drops the selection, and each card calls
 * back to UpdateShipInfo, which moves it.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The player's record by class of ship, and of a single ship while her card is selected.</summary>
public sealed class ShipArchivesInfoPanel : Component
{
    /// <summary>In the order of the tabs; the first stands for all modes.</summary>
    private static readonly string[] s_modeKeys = ["", "ladder", "ranking"];

    public TabRow Modes = null!,
        Classes = null!;
    public Node Grid = null!,
        Empty = null!;
    public Template Card = null!;
    public ScrollView USV = null!;
    public BattleFigures Figures = null!;
    public Label Subject = null!,
        Details = null!;

    /// <summary>
    /// The last reply as it came, with all its modes and classes; empty until the first one
    /// arrives.
    /// </summary>
    private List<ShipBattleData> _records = [];
    /// <summary>
    /// Null while the whole class counts.
    /// </summary>
    private PlayerShip? _focused;

    /// <summary>
    /// The tab's index is cast straight to the enum, which holds only while the enum's values run
    /// from 0 without gaps and max comes last.
    /// </summary>
    private ShipType Type => (ShipType)Classes.Current;

    public void UpdateShipInfo(PlayerShip ship)
    {
        // Pressing the selected card again clears the selection, and the record returns to the
        // whole class.
        _focused = ship == _focused ? null : ship;
        if (_focused is null)
            Grid.SendDown("FouceShipItemFlase");
        else
            Grid.SendDown("FouceShipItem", ship);
        ShowRecord();
    }

    protected override void OnStarted()
    {
        this.Observe(ArchivesSceneControl.ResetBattleData, Load);
        Classes.SetTabs(Enum.GetValues<ShipType>().Where(static type => type != ShipType.max).Select(static type => type.ToString()));
        // Opens on the class of the hub's ship, once the tabs exist. Without a ship the parse
        // fails and the tab stays as it is.
        if (Enum.TryParse(MainSceneData.Instance.CurrentShip?.ShipType, out ShipType current))
            Classes.Current = (int)current;
        InitShipPanel();
        Load();
    }

    private static ShipProto? TypeOf(long id) => GameDataManager.ShareManager.AllShipProtosDic.GetValueOrDefault(id);

    private void Load() =>
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.GetShipBattleData,
            new ShipBattleDataRequest { PlayerId = UserData.Instance.Info!.Id },
            reply =>
            {
                _records = reply.ShipsData;
                // The reply may find the panel destroyed; storing the records does no harm then,
                // but drawing would touch dead nodes.
                if (!IsDestroyed)
                    ShowRecord();
            }
        );

    /// <summary>
    /// The query is lazy: it reads the tab and the player's ships when it is enumerated, so each
    /// call reflects the present state.
    /// </summary>
    private IEnumerable<ShipProto> OwnedTypes() =>
        GameDataManager
            .ShareManager.AllShipProtos.Where(type =>
                type.ShipType == Type.ToString() && UserData.Instance.GetShipByProto(type.ShipProtoId) is not null
            )
            .OrderBy(static type => type.NationId)
            .ThenBy(static type => type.Stars);

    private void InitShipPanel()
    {
        _focused = null;
        Grid.FillRows(
            Card,
            OwnedTypes(),
            (row, type) =>
            {
                ShipItem card = row.Need<ShipItem>();
                // OwnedTypes lets through only types of which the player has a ship, so the lookup
                // is expected to succeed.
                PlayerShip ship = card.PlayerShip = UserData.Instance.GetShipByProto(type.ShipProtoId)!;
                card.SetData(
                    type.ShipProtoId,
                    callback: UpdateShipInfo,
                    duration: ship.ExpiredAt == 0 ? "" : GameUtil.CountDownTimeFormatString(ship.ExpiredAt, true)
                );
                // The selection was cleared above, so each card has to start unselected to agree
                // with it.
                card.FouceShipItemFlase();
            },
            Empty
        );
        USV.Reset();
        ShowRecord();
    }

    private void ShowRecord()
    {
        // The first tab gives 0, which lets every record pass below; its empty key is not looked
        // up.
        long mode = Modes.Current == 0 ? 0 : BattleLoadingScene.GetBattleModeId(s_modeKeys[Modes.Current]);
        // Filtered by mode alone, because its battles are also the base of the share: 20 battles
        // in destroyers out of 80 in the mode make a quarter.
        ShipBattleData[] inMode = [.. _records.Where(entry => mode == 0 || entry.ModeId == mode)];
        BattleRecord record = inMode
            .Where(entry => _focused is null ? TypeOf(entry.PiShipId)?.ShipType == Type.ToString() : entry.PiShipId == _focused.PiShipId)
            .Aggregate(
                default(BattleRecord),
                static (sum, d) =>
                    sum
                    + new BattleRecord(
                        d.BattleCount,
                        d.WinCount,
                        d.ShipExperience,
                        d.Damage,
                        d.Sink,
                        d.MostShipExperience,
                        d.MostDamage,
                        d.MostSink
                    )
            );
        Figures.Show(record);
        Subject.Key = _focused is null ? Type.ToString() : TypeOf(_focused.PiShipId)!.NameKey;
        Details.Text = Localized.Text(
            "archives_share",
            BattleRecord.Percent(record.Battles, inMode.Sum(static entry => entry.BattleCount))
        );
        // The counts of owned ships concern the class, so a single ship goes without them.
        if (_focused is not null)
            return;
        GameDataManager tables = GameDataManager.ShareManager;
        ShipProto[] owned = [.. OwnedTypes()];
        Details.Text +=
            "    "
            + Localized.Text(
                "archives_owned",
                owned.Length,
                tables.GetShipCountForType(Type),
                owned.Count(static type => !type.CanBuyByDiamond),
                tables.GetShipCountNotDiamond(Type)
            );
    }
}
