/*
 * Offers a menu of preset phrases and sends the clicked one to TeamMateId. OnCreated builds one
 * row per key in the "chat_shortcut" setting, and each row's button leads to Send. A message
 * passes through _isSending while it is under way and starts the cooldown in OnSent, which also
 * closes the menu.
 */
using System.Text.Json.Nodes;
using Keel;
using Ostrel.Client.Social;

namespace Ostrel.Client.Battle;

/// <summary>Short fixed messages for the team mate, one every few seconds.</summary>
public sealed class QuickPanel : Component
{
    /// <summary>Topic: with true to open the panel, with false to close it.</summary>
    public const string OnBtnQuick = "OnBtnQuick";

    private const double CooldownSeconds = 5;

    public Node Menu = null!,
        Grid = null!;
    public Template Phrase = null!;

    private double _readyAt;
    private bool _isSending;

    /// <summary>Who gets the messages; null outside a team.</summary>
    public long? TeamMateId { get; set; }

    public void ShowOrHidePanel(bool show)
    {
        // A menu without rows is not opened, only logged; closing works in any case.
        if (show && Grid.Children.Count == 0)
            Log.Default.Info("未配置快捷聊天内容！！！");
        else
            Menu.Active = show;
    }

    public void OnBtnClose() => ShowOrHidePanel(false);

    protected override void OnCreated()
    {
        // Anything but a single true closes the panel.
        this.Observe(OnBtnQuick, args => ShowOrHidePanel(args is [true]));
        JsonArray keys = ClientConfig.GetValue("chat_shortcut") is { Length: > 0 } option ? Json.Parse(option)!.AsArray() : [];
        Grid.FillRows(
            Phrase,
            keys,
            (row, key) =>
            {
                Label message = row.Part<Label>("Text");
                message.Key = (string?)key;
                // The text is read at the click, so what is sent is what the row shows at that
                // moment.
                row.Need<Button>().Clicked.Add(() => Send(message.Text));
            }
        );
    }

    private void Send(string text)
    {
        // With 3.2 seconds left the player is told 4; rounding up never announces 0 while sending
        // is still barred.
        double left = _readyAt - Engine.Time.RealNow;
        if (left > 0)
            GameUtil.Infor(Localized.Text("TeamSendTime", Math.Ceiling(left)));
        else if (!_isSending && TeamMateId is { } mate && !string.IsNullOrWhiteSpace(text))
        {
            // _readyAt moves only on success, so this flag is what stops a second click before the
            // answer. A refusal clears it without a cooldown, and the player may try again at
            // once.
            _isSending = true;
            FriendManager.Instance.SendMessage(mate, text, OnSent, refused: () => _isSending = false);
        }
    }

    private void OnSent()
    {
        _isSending = false;
        // The answer can come after the panel is gone, and its menu must not be touched then.
        if (IsDestroyed)
            return;
        _readyAt = Engine.Time.RealNow + CooldownSeconds;
        OnBtnClose();
    }
}
