using System.Text.Json.Nodes;
using Keel;

namespace Ostrel.Client.App;

/// <summary>The way into the game: one click starts with the server in use.</summary>
public sealed class ServerSelectionPanel : Component
{
    public Label CurrentServerName = null!;

    /// <summary>Goes on with the login once the player has started.</summary>
    public Action? OnSelectServerFinish { get; set; }

    /// <summary>Goes on with the login once the player has chosen a role.</summary>
    public Action? OnSelectPlayerFinish { get; set; }

    /// <summary>Lets the player choose among the roles of his account.</summary>
    public void CreatePlayerList(JsonArray roleList) => OnSelectPlayerFinish?.Invoke();

    protected override void OnStarted() => CurrentServerName.Text = OnlineManager.ShareManager().UsingServer?.Name ?? "";

    private void OnStartButtonClick() => OnSelectServerFinish?.Invoke();
}
