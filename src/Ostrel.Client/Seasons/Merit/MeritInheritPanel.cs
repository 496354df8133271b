/*
 * Opens only while RankManager.Inheritance has something to tell, which it does until this
 * season's id is stored in the preferences. RankManager.CheckMeritInherit queues Open, and the
 * confirm button stores the id through ForgetInheritance and destroys the panel. Until that button
 * is pressed, the same inheritance can be offered again.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Seasons;

/// <summary>Shows in which league the player begins the new season, and what the last one has earned him.</summary>
public sealed class MeritInheritPanel : Component
{
    public Sprite MeritIcon = null!;
    public Label Season = null!,
        Name = null!,
        Number = null!;
    public RewardShelf Rewards = null!;

    /// <summary>Null when he knows already.</summary>
    public static MeritInheritPanel? Open()
    {
        // Inheritance is tested first, so no panel is created when there is nothing to show.
        if (RankManager.Instance.Inheritance is not { } inheritance || UiRoot.Open<MeritInheritPanel>("MeritInheritPanel") is not { } panel)
            return null;
        panel.SetData(inheritance);
        return panel;
    }

    private void SetData(InheritInfo inheritance)
    {
        MeritLevel level = GameDataManager.ShareManager.GetMeritLevel(inheritance.InheritMerit);
        GameUtil.SetPlayerRankSprite(MeritIcon, level.level);
        Season.Text = RankManager.Instance.CurrentSeason.Name;
        Name.Key = level.nameKey;
        Number.Text = Localized.Text("merit_inherited", GameUtil.ConvertToString(inheritance.InheritMerit));
        Rewards.Show(inheritance.Items?.Items ?? []);
    }

    private void OnConfirmBtnClick()
    {
        RankManager.Instance.ForgetInheritance();
        Node.Destroy();
    }
}
