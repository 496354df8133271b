/*
 * Paints one server and keeps it, so that a click sends the same server up the node tree under the
 * name of ServerSelectionPanel's handler, OnServerChosen.
 */
using Keel;

namespace Ostrel.Client.App;

/// <summary>A server's row: its name, and whether it is closed.</summary>
public sealed class ServerSelectionItem : Component
{
    public Label ServernameLabel = null!;
    public Sprite Lamp = null!;
    public Node ClosedMark = null!;

    public OnlineManager.Server ServerData { get; private set; } = new();

    public void SetData(OnlineManager.Server server)
    {
        ServerData = server;
        ServernameLabel.Text = server.Name;
        ClosedMark.Active = server.Status == OnlineManager.Server.Closed;
        // Reads the mark set just above, so the order matters.
        Lamp.Name = ClosedMark.Active ? "offline" : "online";
    }

    private void OnButtonClick() => Node.SendUp("OnServerChosen", ServerData);
}
