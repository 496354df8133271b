/*
 * Shows a list of rewards and closes after a fixed time. Show opens the panel and may return null;
 * SetData must then fill it and hand over the callback. The timer begins in OnStarted and ends in
 * OnBtnConfirm, which destroys the panel and reports back.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Prompts;

/// <summary>Lists rewards for a few seconds, then closes by itself.</summary>
public sealed class RewardItemPanel : Component
{
    private const float Seconds = 3;

    private Action? _callback;

    public RewardShelf Items = null!;
    public Label Title = null!;

    public enum TitleType
    {
        None = 0,
        Accessory = 1,
    }

    public static RewardItemPanel? Show() => UiRoot.Open<RewardItemPanel>("RewardItemPanel");

    /// <param name="callback">Runs once, after the panel is gone.</param>
    public void SetData(IReadOnlyList<PlayerItem> items, Action? callback, TitleType type = TitleType.None)
    {
        _callback = callback;
        Title.Key = type == TitleType.Accessory ? "reward_new_accessory" : "reward_received";
        Items.Show(items);
    }

    public void OnBtnConfirm()
    {
        // Destroyed before the callback runs, so an exception there cannot keep the panel from
        // closing.
        Node.Destroy();
        _callback?.Invoke();
    }

    protected override void OnStarted() => Run(CloseLater());

    private IEnumerable<Wait> CloseLater()
    {
        yield return Wait.Seconds(Seconds);
        OnBtnConfirm();
    }
}
