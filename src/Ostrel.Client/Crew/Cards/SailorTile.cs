using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>A sailor in a list: his card with his name and one more line. Resting the mouse on it tells his skills.</summary>
public sealed class SailorTile : Component
{
    private const float Dimmed = 0.3f;

    public SailorItem Card = null!;
    public Label Name = null!,
        Detail = null!;
    public Node Selected = null!,
        Tick = null!,
        Target = null!,
        Dot = null!;

    public PlayerSailor? Sailor { get; private set; }

    public Action? Clicked { get; set; }

    /// <summary>Shows a sailor, or a vacancy, with all marks cleared.</summary>
    /// <param name="detail">In place of the job.</param>
    public void Show(PlayerSailor? sailor, string? detail = null)
    {
        Sailor = sailor;
        Card.SetData(sailor);
        Name.Text = sailor?.Name() ?? Localized.Text("crew_vacant");
        Name.Color = sailor is null ? CrewTexts.Style("dim") : CrewTexts.ColorOf(sailor.Quality());
        Detail.Text = detail ?? sailor?.Job().Name() ?? "";
        Selected.Active = Tick.Active = Target.Active = Dot.Active = false;
        Dim(false);
    }

    public void Dim(bool isDimmed) => Node.Need<Widget>().Alpha = isDimmed ? Dimmed : 1;

    public void SetTicked(bool isTicked) => Selected.Active = Tick.Active = isTicked;

    protected override void OnCreated() => Node.GetOrAdd<HoverTip>().Tell = Tell;

    private void Tell()
    {
        if (Sailor is not null)
            SailorTips.ShowSailorInfoTips(Sailor);
    }

    private void OnClicked() => Clicked?.Invoke();
}
