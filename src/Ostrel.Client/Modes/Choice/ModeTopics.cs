namespace Ostrel.Client.Modes;

/// <summary>Topics of the mode cards and their screen.</summary>
public static class ModeTopics
{
    /// <summary>With the mode of the card that was clicked.</summary>
    public const string Clicked = "ClickModeItemChangeFouceItem";

    public const string Battle = "ComfirmSelectMode";
    public const string Team = "NeedFriendToBattle";

    /// <summary>With the mode whose rules are wanted.</summary>
    public const string Rules = "CheckBattleDetailInfo";

    /// <summary>With "new.old": the mode that gets the focus and the one that loses it.</summary>
    public const string FocusMoved = "PlayTween";
}
