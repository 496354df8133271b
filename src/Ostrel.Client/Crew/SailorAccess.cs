using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>The hub's way to the crew: the face of the current ship's first sailor, or a plain sign while nobody is on board.</summary>
public sealed class SailorAccess : HubPart
{
    public Sprite Item = null!,
        Portrait = null!;
    public Node Background = null!;

    public override void OnHubReady()
    {
        this.Observe(PlayerTopics.SailorsChanged, OnChangeSailorAccessIcon);
        OnChangeSailorAccessIcon();
    }

    public override void OnHubShownAgain() => OnChangeSailorAccessIcon();

    private void OnShipChange() => OnChangeSailorAccessIcon();

    private void OnChangeSailorAccessIcon()
    {
        PlayerSailor? sailor = SailorManager.Instance.GetPlayerShipFirstSailor();
        (Item.Node.Active, Background.Active) = (sailor is not null, sailor is null);
        if (sailor is null)
            return;
        Item.Name = $"Grade{sailor.Quality() + 1}Frame";
        Portrait.Name = sailor.Avatar ?? "";
    }
}
