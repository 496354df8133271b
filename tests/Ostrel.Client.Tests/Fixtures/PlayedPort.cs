using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Seasons;

namespace Ostrel.Client.Tests;

/// <summary>A new player in the hub, and a hand on his server with which a test gives and takes.</summary>
public sealed class PlayedPort : IDisposable
{
    private Button? _clicked;

    public PlayedPort()
        : this(new PlayedGame(), byCable: false) { }

    /// <param name="byCable">Over a network that the test can cut.</param>
    public PlayedPort(PlayedGame game, bool byCable)
    {
        Game = game;
        if (byCable)
            Cable = Game.LogInByCable();
        else
            Game.LogIn();
        AwaitShip("Erie");
        Game.Engine.Play(seconds: 0.3);
    }

    public PlayedGame Game { get; }

    public Cable? Cable { get; }

    public Node Hub => MainScene.Instance!.Node;

    public ShipSelectPanel Strip => ShipSelectPanel.Instance!;

    public string[] ShownCards => [.. Strip.Cards.Where(card => card.Node.Active).Select(card => card.ShipProto.KeyName)];

    public DisplayShip? InHarbour => UIBackgroundScene.Instance?.TargetShip?.Get<DisplayShip>();

    public static ShipProto TypeOf(string ship) => GameDataManager.ShareManager.GetShipProto(ship)!;

    public static PlayerShip? Own(string ship) => UserData.Instance.GetShipByProto(TypeOf(ship).ShipProtoId);

    /// <summary>Each new ship becomes the current one.</summary>
    public void Give(string ship, TimeSpan lease = default)
    {
        Game.OnServer(player =>
            player.World.Harbour.Hand(player, player.World.Tables.Catalogue.ShipOf(ship)!, (long)lease.TotalMilliseconds)
        );
        AwaitShip(ship);
    }

    public void Change(string ship, Action<PlayerShip> change, bool tell = true)
    {
        PlayerShip known = Own(ship)!;
        Game.OnServer(player =>
        {
            change(player.FindShip(known.Id)!);
            if (tell)
                player.ShipChanged(player.FindShip(known.Id)!);
        });
        if (tell)
            Game.AwaitServer();
    }

    /// <summary>All that a ship can have is researched.</summary>
    public void GrantComponents(string ship, long experience) =>
        Change(
            ship,
            own =>
            {
                own.Experience = experience;
                own.Components!.ResearchedComponents.AddRange(
                    TypeOf(ship)
                        .CanEquipItemList.Except(TypeOf(ship).DefualtEquipItemList)
                        .Select(item => new PlayerShipResearchedComponent { ComponentId = item.Id })
                );
            }
        );

    /// <summary>Of the equipped ship.</summary>
    public void RelieveCrew()
    {
        Game.OnServer(static player =>
        {
            PlayerShip ship = player.OwnShip(player.Items["equiped_ship_id"]);
            foreach (PlayerShipSailorSlot slot in ship.SailorSlots.ToList())
                player.World.Crew.Relieve(player, ship, slot);
            player.ShipChanged(ship);
        });
        Game.PlayUntil(() => UserData.Instance.GetShip(UserData.Instance.EquipedShipId)!.SailorSlots.Count == 0);
    }

    public void SetItem(string item, long count) => Game.SetItem(item, count);

    /// <param name="rewardedLevel">The last league whose reward he has.</param>
    public void EarnMerit(long merit, long rewardedLevel = 20)
    {
        Game.OnServer(player =>
        {
            PlayerSeasonData standing = player.World.Get<SeasonOffice>().Standing(player);
            (standing.Merit, standing.MostMerit, standing.RewardedMeritRank) = (merit, merit, rewardedLevel);
            player.World.Get<SeasonBoards>().KeepMerit(player, standing);
            player.Push(Commands.Season.SeasonDataChanged, standing);
        });
        Game.PlayUntil(() =>
            UserData.Instance.SeasonInfo?.SeasonData is { } standing
            && (standing.Merit, standing.RewardedMeritRank) == (merit, rewardedLevel)
        );
    }

    /// <summary>Each name of the path lies at any depth below the one before; copies go by the name of their template.</summary>
    public Node Find(string path)
    {
        Node node = Game.Root;
        foreach (string name in path.Split('/'))
            node = Below(node, name) ?? throw new KeyNotFoundException($"'{path}' was not found: {node.Path} has no '{name}'");
        return node;
    }

    public Node? TryFind(string path) =>
        path.Split('/').Aggregate((Node?)Game.Root, (node, name) => node is null ? null : Below(node, name));

    public bool Shows(string path) => TryFind(path) is { ActiveInTree: true };

    public bool HasDot(string button) => Find($"{button}/Dot").Need<Widget>() is { IsShown: true, Alpha: > 0 };

    /// <summary>Empty screens stand in for those of features that are not there.</summary>
    public void AddScreens(params string[] paths)
    {
        foreach (string path in paths.Where(path => !HubMenus.Has(path)))
            Game.Engine.Assets.Files.AddText($"screens/{path}.tree", $"{Path.GetFileName(path)} Widget");
    }

    /// <summary>Into a menu and out again: the hub looks at everything anew.</summary>
    public static void ComeBack()
    {
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Hide);
        MainUISwitchContrller.Instance.Back();
    }

    public string TextOf(string path) => Find(path).Need<Label>().Text;

    public void Click(string path)
    {
        Game.PlayUntil(() => Shows(path) && !Game.Engine.Ui.Locks.IsLocked, $"a click on {path}");
        _clicked = Find(path).Need<Button>();
        _clicked.Click();
    }

    /// <summary>At once, as in a double click, if the button of the last click can still be reached.</summary>
    public void ClickAgain()
    {
        if (_clicked.Exists() && !Game.Engine.Ui.Locks.IsLocked && Game.IsOnTop(_clicked))
            _clicked.Click();
    }

    /// <summary>Presses a ship's card, no faster than the strip takes it.</summary>
    public void Choose(string ship)
    {
        Game.Engine.Play(seconds: 0.25);
        Click($"ShipSelectPanel/{ship}");
        AwaitShip(ship);
    }

    public void AwaitShip(string ship) =>
        Game.PlayUntil(() => InHarbour?.shipProtoId == TypeOf(ship).ShipProtoId, $"{ship} in the harbour");

    /// <summary>Waits for a message or a question, and says yes.</summary>
    public void Confirm(string key) => Game.Message(key).OkButton.Click();

    public void Dispose()
    {
        Game.Dispose();
        Cable?.Dispose();
    }

    private static Node? Below(Node node, string name) => node.Descendant(name) ?? node.Descendant(name + "(Clone)");
}
