using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// The layer of everything that floats over the world. It keeps ship titles apart: the locked ship gets her place first, then
/// foes, then friends, each from near to far. A title that would cover another moves up or shows less.
/// </summary>
[Single]
public sealed class HUDRoot : Component
{
    /// <summary>A title with details shows less rather than move farther than this from its ship.</summary>
    private const float HighestLift = 90;

    /// <summary>A friend's marker is left out rather than added to a tower this high.</summary>
    private const float HighestAllyLift = 220;

    private const float Gap = 4;

    private readonly List<HUDTitle> _titles = [];
    private readonly List<Rect> _taken = [];
    private bool _isInMovie;

    /// <summary>The parent of all titles; null outside a battle.</summary>
    public static Node? go => Engine.Current.Singles.Get<HUDRoot>()?.Node;

    /// <summary>While a tutorial's film runs, titles show only their markers and torpedoes none.</summary>
    public static bool IsInTutorialMovie
    {
        get => Engine.Current.Singles.Get<HUDRoot>()?._isInMovie == true;
        set => Engine.Current.Singles.Need<HUDRoot>()._isInMovie = value;
    }

    internal void Add(HUDTitle title) => _titles.Add(title);

    protected override void OnLateFrame()
    {
        _titles.RemoveAll(static title => title.Node.IsDestroyed);
        SortByRank();
        _taken.Clear();
        foreach (HUDTitle title in _titles)
        {
            title.Follow.Place();
            if (title.IsVisible)
                Place(title);
        }
    }

    /// <summary>One pass a frame is enough, and the margin keeps two ships at the same distance from trading places all the time.</summary>
    private void SortByRank()
    {
        for (int i = _titles.Count - 1; i > 0; i--)
            if (_titles[i].Rank < _titles[i - 1].Rank * 0.95f)
                (_titles[i], _titles[i - 1]) = (_titles[i - 1], _titles[i]);
    }

    private void Place(HUDTitle title)
    {
        Vector2 foot = title.Follow.Point.Position;
        HudStatus status = title.Allowed;
        Rect place = FreePlace(foot, title.SizeOf(status));
        while (status > HudStatus.ship && place.Min.Y - foot.Y > HighestLift)
            place = FreePlace(foot, title.SizeOf(--status));
        float lift = place.Min.Y - foot.Y;
        bool hasRoom = !title.IsAlly || lift <= HighestAllyLift;
        if (hasRoom)
            _taken.Add(place.Grow(Gap));
        title.Fit(status, hasRoom ? lift : HighestAllyLift, hasRoom);
    }

    private Rect FreePlace(Vector2 foot, Vector2 size)
    {
        var place = new Rect(foot.X - size.X / 2, foot.Y, foot.X + size.X / 2, foot.Y + size.Y);
        for (int i = 0; i < _taken.Count; i++)
        {
            if (!place.Overlaps(_taken[i]))
                continue;
            place = new Rect(place.Min.X, _taken[i].Max.Y, place.Max.X, _taken[i].Max.Y + size.Y);
            i = -1;
        }
        return place;
    }
}
