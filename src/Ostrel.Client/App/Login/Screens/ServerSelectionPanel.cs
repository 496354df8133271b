using System.Text.Json.Nodes;
using Keel;
using Server = Ostrel.Client.Online.OnlineManager.Server;

namespace Ostrel.Client.App;

/// <summary>
/// The way into the game. One click starts with the server in use; the list of servers and the list of roles take the login
/// area's place while they are needed.
/// </summary>
public sealed class ServerSelectionPanel : Component
{
    public Node LoginMark = null!;
    public ServerSelectionItem InUse = null!;
    public UserGuide UserGuide = null!;
    public LoginNoticePanel Notice = null!;
    public ServerList Servers = null!;
    public RoleList Roles = null!;

    /// <summary>Goes on with the login once the player has started.</summary>
    public Action? OnSelectServerFinish { get; set; }

    /// <summary>Goes on with the login once the player has chosen a role.</summary>
    public Action? OnSelectPlayerFinish { get; set; }

    private static OnlineManager Online => OnlineManager.ShareManager();

    /// <summary>Lets the player choose among the roles of his account.</summary>
    public void CreatePlayerList(JsonArray roleList)
    {
        Show(Roles.Node);
        Roles.Fill(roleList, Online.PlayerId);
    }

    protected override void OnStarted()
    {
        LastServer.Restore();
        ShowServers(Online.UsingServer!);
        InUse.Node.Active = SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.ShowServerChoose);
        OnCloseSelectionPanel();
    }

    private void OnCloseSelectionPanel()
    {
        Show(LoginMark);
        Notice.LoadNotice();
    }

    private void OnSelectServerButtonClick() => Show(Servers.Node);

    private void OnStartButtonClick()
    {
        if (UserGuide.Insist())
            WhenOpen(InUse.ServerData, _ => Start());
    }

    private void OnServerChosen(Server chosen) =>
        WhenOpen(
            chosen,
            server =>
            {
                LastServer.Keep(server);
                Use(server);
                if (UserGuide.Insist())
                    Start();
                else
                    OnCloseSelectionPanel();
            }
        );

    private void OnSelectPlayerFinishClicked()
    {
        Online.PlayerId = Roles.CurrentPlayerId;
        OnSelectPlayerFinish?.Invoke();
    }

    private void Start()
    {
        if (OnSelectServerFinish is not { } finish)
            return;
        Use(InUse.ServerData);
        Show(null);
        finish();
    }

    /// <summary>A server that was closed may have opened since the list came, so the gate is asked again.</summary>
    private void WhenOpen(Server server, Action<Server> open)
    {
        if (server.Status != Server.Closed)
        {
            open(server);
            return;
        }
        OnlineManager online = Online;
        List<Server> known = [.. online.UsableServers];
        LoadingScreen.Instance.Show(LoadingType.Indicator);
        online.InitServer(() =>
        {
            LoadingScreen.Instance.Hide();
            if (!this.Exists())
                return;
            // A gate that did not answer takes no server away, and a new list does not change the player's choice.
            if (online.UsableServers.Count == 0)
                online.UsableServers.AddRange(known);
            ShowServers(Listed(InUse.ServerData) ?? online.UsingServer!);
            // Without a list the player could only choose the gate, which stands for the first server that it names.
            Server now = Listed(server) ?? (known.Count == 0 ? InUse.ServerData : server);
            if (now.Status == Server.Open)
                open(now);
            else
                GameUtil.Infor(now.Notice.Length > 0 ? now.Notice : "start_server_closed");
        });

        Server? Listed(Server old) => online.UsableServers.Find(listed => listed.ServerId == old.ServerId);
    }

    private void ShowServers(Server inUse)
    {
        Servers.Fill(Online.UsableServers.Count > 0 ? Online.UsableServers : [inUse]);
        Use(inUse);
    }

    private void Use(Server server)
    {
        Online.Use(server);
        InUse.SetData(server);
        Servers.Recent.SetData(server);
    }

    private void Show(Node? screen)
    {
        (LoginMark.Active, Servers.Node.Active, Roles.Node.Active) = (screen == LoginMark, screen == Servers.Node, screen == Roles.Node);
        if (screen != LoginMark)
            Notice.Hide();
        if (LoadingScene.instance is not { } scene)
            return;
        scene.OfferNotice(screen == LoginMark);
        scene.LogoIcon.Active = !Servers.Node.Active && !Roles.Node.Active;
    }
}
