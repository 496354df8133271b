using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// The layer of everything that floats over the world. It keeps ship titles apart: the locked ship gets her place first, then
/// foes, then friends, each from near to far. A title that would cover another moves up, aside, or shows less. None covers a widget
/// with <see cref="KeepsTitlesOff"/>.
/// </summary>
[Single]
public sealed class HUDRoot : Component
{
    /// <summary>A title with details shows less rather than move farther than this from its ship.</summary>
    private const float HighestLift = 90;

    /// <summary>A friend's marker is left out rather than added to a tower this high.</summary>
    private const float HighestAllyLift = 220;

    private const float Gap = 4;

    private const int LongestRow = 12;

    private readonly List<HUDTitle> _titles = [];
    private readonly List<Rect> _taken = [];

    /// <summary>The upper edge and the displays there: titles stay below them.</summary>
    private readonly List<Rect> _ceilings = [];
    private bool _isInMovie;

    /// <summary>Half the width in which titles stay whole.</summary>
    private float _edge;

    /// <summary>The parent of all titles; null outside a battle.</summary>
    public static Node? go => Engine.Current.Singles.Get<HUDRoot>()?.Node;

    /// <summary>While a tutorial's film runs, titles show only their markers and torpedoes none.</summary>
    public static bool IsInTutorialMovie
    {
        get => Engine.Current.Singles.Get<HUDRoot>()?._isInMovie == true;
        set => Engine.Current.Singles.Need<HUDRoot>()._isInMovie = value;
    }

    internal List<Widget> Displays { get; } = [];

    internal void Add(HUDTitle title) => _titles.Add(title);

    protected override void OnLateFrame()
    {
        _titles.RemoveAll(static title => title.Node.IsDestroyed);
        SortByRank();
        ReserveDisplays();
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

    private static Rect Move(Rect place, Vector2 by) => new(place.Min + by, place.Max + by);

    private void ReserveDisplays()
    {
        _taken.Clear();
        _ceilings.Clear();
        Vector2 corner = GameScene.Instance!.Screen.Size / 2;
        _edge = corner.X - Gap;
        _ceilings.Add(new Rect(-corner.X, corner.Y, corner.X, 2 * corner.Y));
        foreach (Widget display in Displays)
        {
            Rect place = display.RectIn(null);
            (place.Center.Y > 0 ? _ceilings : _taken).Add(place.Grow(Gap));
        }
    }

    private void Place(HUDTitle title)
    {
        Vector2 foot = title.Follow.Point.Position + title.Follow.ScreenOffset;
        HudStatus status = title.Allowed;
        Rect place = FreePlace(foot, title.SizeOf(status));
        while (status > HudStatus.ship && (place.Min.Y - foot.Y > HighestLift || IsTooHigh(place)))
            place = FreePlace(foot, title.SizeOf(--status));
        place = BelowCeilings(place);
        Vector2 shift = new(place.Center.X - foot.X, place.Min.Y - foot.Y);
        bool hasRoom = !title.IsAlly || shift.Y <= HighestAllyLift;
        if (hasRoom)
            _taken.Add(place.Grow(Gap));
        title.Fit(status, hasRoom ? shift : new Vector2(0, HighestAllyLift), hasRoom);
    }

    private bool IsTooHigh(Rect place) => BelowCeilings(place).Max.Y < place.Max.Y;

    /// <summary>What has to come down stands in a row below the display, so that it hides as little as it can.</summary>
    private Rect BelowCeilings(Rect place)
    {
        Rect lowered = place;
        foreach (Rect ceiling in _ceilings)
            if (lowered.Max.Y > ceiling.Min.Y && lowered.Min.X < ceiling.Max.X && lowered.Max.X > ceiling.Min.X)
                lowered = Move(lowered, new Vector2(0, ceiling.Min.Y - lowered.Max.Y));
        if (lowered == place)
            return place;
        Rect free = lowered;
        for (int step = 1; step <= LongestRow && IsTaken(free); step++)
            free = Move(lowered, new Vector2((step % 2 == 0 ? step : -step - 1) / 2 * (place.Width + Gap), 0));
        return free;
    }

    private bool IsTaken(Rect place)
    {
        foreach (Rect taken in _taken)
            if (taken.Overlaps(place))
                return true;
        return false;
    }

    /// <summary>Ships in one line would pile up a tower: a title that stands half beside its ship makes it half as high.</summary>
    private Rect FreePlace(Vector2 foot, Vector2 size)
    {
        float room = MathF.Max(_edge - size.X / 2, 0);
        foot.X = Math.Clamp(foot.X, -room, room);
        Rect place = Stack(foot, size);
        for (int side = -1; side <= 1 && place.Min.Y > foot.Y; side += 2)
            if (Stack(foot + new Vector2(side * size.X / 2, 0), size) is var aside && aside.Min.Y < place.Min.Y - size.Y / 2)
                place = aside;
        return place;
    }

    private Rect Stack(Vector2 foot, Vector2 size)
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
