/*
 * Shows one campaign as a card that is either narrow or wide. SetData fills it and has to come
 * first, since isUnlock reads the Campaign that it stores. SetWide then only changes the size and
 * the extra content, and the panel calls it for each card together.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Modes;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The card of a campaign.</summary>
public sealed class SelectMapItem : Component
{
    public Picture MapPicture = null!;
    public Label Number = null!,
        Name = null!,
        Detail = null!;
    public Node Stars = null!,
        Lock = null!;

    /// <summary>All that only the wide card shows.</summary>
    public Node SelectBg = null!;
    public Button Choose = null!;

    public CampaignData_t Campaign { get; private set; } = null!;

    /// <summary>
    /// Asked anew at each read, so a click follows the present progress even if the card was drawn
    /// earlier. Only the normal degree counts.
    /// </summary>
    public bool isUnlock => PVEManager.Progress.IsUnlocked(Campaign, Degree.Normal);

    public void SetData(CampaignData_t campaign)
    {
        (Campaign, Node.Name) = (campaign, campaign.Keyname);
        MapPicture.Texture = CampaignLook.CardOf(campaign);
        (Number.Text, Name.Key, Detail.Key) = (campaign.Chapter(), campaign.Name, isUnlock ? campaign.Detail : "chart_locked");
        (Lock.Active, Stars.Active) = (!isUnlock, isUnlock);
        Number.Alpha = Name.Alpha = isUnlock ? 1 : 0.75f;
        Stars.Part<Label>("Count").Text = campaign.StarCount(Degree.Normal, Degree.Hard);
    }

    public void SetWide(bool isWide, float width)
    {
        SelectBg.Active = isWide;
        if (isWide)
            SelectBg.RestartTweens();
        // Only the width moves; the height is passed on as it is.
        Node.Need<TweenSize>().Go(new Vector2(width, Node.Need<Widget>().Height), ModeCard.GrowSeconds);
    }
}
