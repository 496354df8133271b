/*
 * Only draws; what a mode is and whether it is closed come from the callers. Show fills in the
 * look for a mode, Describe sets the text and lock, and SetWide switches between the two widths.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Modes;

/// <summary>The look of a mode's card: narrow, or wide with its buttons; dimmed while it is closed.</summary>
public sealed class ModeCard : Component
{
    /// <summary>
    /// AllBattleModeSelect waits just as long before it scrolls, so both must use this one value.
    /// </summary>
    public const float GrowSeconds = 0.22f;

    public float NarrowWidth = 520,
        WideWidth = 1040;
    public Picture Art = null!;
    public Sprite Sign = null!;
    public Label Title = null!,
        Detail = null!;
    public ModeItemTop Top = null!;
    public Button Team = null!,
        Battle = null!,
        Help = null!;
    public Node Lock = null!;

    /// <summary>All that only the wide card shows.</summary>
    public Node Frame = null!;

    public Signal Clicked => Node.Need<Button>().Clicked;

    public void Show(string mode)
    {
        // The mode's name is part of the asset names: "ladder" needs the texture "modes/ladder"
        // and the sprite "Mode_ladder".
        Art.Texture = Engine.Assets.Get<Texture>($"modes/{mode}");
        Sign.Name = $"Mode_{mode}";
        Title.Key = ModeManager.Instance.ModeInfoDic.GetValueOrDefault(mode)?.name;
        Top.SetData(mode);
    }

    public void Describe(string text, bool isLocked)
    {
        Lock.Active = isLocked;
        Detail.Text = text;
        Detail.Color = Engine.Assets.Style.Color(isLocked ? "accent" : "text");
    }

    /// <summary>
    /// Frame appears or vanishes at once while the width glides; the height is passed on unchanged.
    /// Its tweens are restarted on each widening, so they play again.
    /// </summary>
    public void SetWide(bool isWide)
    {
        Frame.Active = isWide;
        if (isWide)
            Frame.RestartTweens();
        Node.Need<TweenSize>().Go(new Vector2(isWide ? WideWidth : NarrowWidth, Node.Need<Widget>().Height), GrowSeconds);
    }
}
