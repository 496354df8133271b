/*
 * Fills one chat row from a message: ChatLines calls SetChatData for every row it shows, and the
 * row keeps the line so that a later click can open the writer's profile.
 */
using Keel;
using Ostrel.Client.Gear;

namespace Ostrel.Client.Social;

/// <summary>One line of a chat, with who wrote it and when.</summary>
public sealed class ChatItem : Component
{
    public Sprite Flag = null!,
        Plate = null!;
    public Label Player = null!,
        Vip = null!,
        Time = null!,
        Text = null!;
    public ItemHead Shared = null!;

    private ChatMsg_t? _line;

    public void SetChatData(ChatMsg_t line)
    {
        _line = line;
        Player.Text = line.PlayerName;
        (Text.Text, Text.Node.Active) = (line.Message, line.Message.Length > 0);
        Shared.Node.Active = line.Shared is not null;
        if (line.Shared is { } accessory)
            Shared.Show(accessory);
        Time.Text = Dates.Recent(line.CreateAt);
        Flag.Node.Active = line.PlayerNation.Length > 0;
        if (Flag.Node.Active)
            GameUtil.SetNationIconTexture(Flag, line.PlayerNation, makePixelPerfect: false);
        // With the switch closed the level counts as 0, which hides the plate just as for a writer
        // without a level.
        long vip = SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.ShowVip)
            ? UserData.Instance.GetCurrentPlayerVipLevel(line.VIPExp)
            : 0;
        Plate.Node.Active = vip > 0;
        VipBadge.Show(vip, Plate, Vip, Player);
        if (line.IsOwn)
            Player.Color = Engine.Assets.Style.Color("info");
        // Own lines can't be pressed, so a click leads only to another player's profile.
        Node.Need<Button>().Enabled = !line.IsOwn;
    }

    /// <summary>
    /// Needs a filled row: _line is null until SetChatData has run.
    /// </summary>
    private void OnClick() => ProfilePanel.Open(_line!.PlayerId);
}
