using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>A house on deck from one place along the ship to another.</summary>
public readonly record struct House(float From, float To, float Width, float Foot, float Top)
{
    public float Middle => (From + To) / 2;

    public float Length => To - From;
}

/// <summary>
/// Finds room for everything that stands on the deck of a destroyer, cruiser or battleship: guns from both ends inwards, and
/// between them bridge, funnels, torpedo tubes and the after control, in the order in which ships have them.
/// </summary>
public sealed partial class GunShipLayout
{
    private enum Part
    {
        Bridge,
        Funnel,
        Tubes,
        Gun,
        Planes,
        After,
    }

    private record struct Slot(Part Part, float Length, Place Place = default, float At = 0)
    {
        /// <summary>Stands on the main deck and not on a house.</summary>
        public readonly bool Low => Part is Part.Tubes or Part.Gun;
    }

    private readonly ShipPlan _plan;
    private readonly ShipStyle _style;
    private readonly HullLines _lines;
    private readonly Dictionary<(int Barrels, bool IsRoofFree), GunShape> _mains = [];
    private readonly Place[] _turrets;
    private readonly float _pitch;

    public GunShipLayout(ShipPlan plan, ShipStyle style, HullLines lines)
    {
        (_plan, _style, _lines) = (plan, style, lines);
        _turrets = Place.Parse(plan.Turrets);
        GunShape gun = Main(_turrets.Length == 0 ? 1 : _turrets.Max(t => t.Barrels));
        _pitch = gun.Length * (plan.Calibre <= style.Guns.OpenUpTo ? 1.75f : 1.32f);
        Storey = MathF.Max(2.3f, gun.Height + 0.35f);
        Bridge = style.Bridge is null ? null : new Tower(style.Bridge, style.Paint, plan);
        After = style.After is null ? null : new Tower(style.After, style.Paint, plan);
        Arrange(gun);
        Block();
        Racks();
        LightGuns = LightGun.Arm(plan, lines, [.. Houses, .. UpperHouses], Mounts, Space);
    }

    /// <summary>What is taken on all decks.</summary>
    public DeckSpace Space { get; } = new();

    public List<LightGun> LightGuns { get; }

    /// <summary>Where boats lie, on both sides of the funnels.</summary>
    public List<Vector3> Boats { get; } = [];

    public List<Mount> Mounts { get; } = [];

    public List<House> Houses { get; } = [];

    /// <summary>Large ships carry bridge and funnels on a second, narrower house.</summary>
    public List<House> UpperHouses { get; } = [];

    public List<float> Funnels { get; } = [];

    public Tower? Bridge { get; }

    public Tower? After { get; }

    public float BridgeAt { get; private set; }

    public float AfterAt { get; private set; }

    /// <summary>Middle of the deck kept free for seaplanes, if there is one.</summary>
    public float? PlanesAt { get; private set; }

    /// <summary>The seaplanes' crane to starboard; its twin is on the other side.</summary>
    public Vector3? CraneAt { get; private set; }

    public float FunnelLength => FunnelWidth * _style.Funnel.Oval;

    /// <summary>Height of the deckhouses: guns that fire over others stand on them.</summary>
    public float Storey { get; }

    public float FunnelWidth => _lines.Beam * _style.Funnel.Width * (_plan.Funnels > 2 ? 0.8f : 1);

    /// <summary>Height of whatever one stands on at a place on the middle line.</summary>
    public float FloorAt(float z) => TopAt(UpperHouses, z) ?? GunDeckAt(z);

    /// <summary>Height of the lower house, or of the deck where there is none.</summary>
    public float GunDeckAt(float z) => TopAt(Houses, z) ?? _lines.DeckAt(z);

    private static float? TopAt(List<House> houses, float z)
    {
        foreach (House house in houses)
            if (z >= house.From && z <= house.To)
                return house.Top;
        return null;
    }

    private GunShape Main(int barrels, bool isRoofFree = false)
    {
        if (!_mains.TryGetValue((barrels, isRoofFree), out GunShape? gun))
            _mains[(barrels, isRoofFree)] = gun = new GunShape(_style.Guns, _style.Paint, _plan.Calibre, barrels, isRoofFree: isRoofFree);
        return gun;
    }

    private void Arrange(GunShape gun)
    {
        float half = _lines.Length / 2;
        bool light = _plan.Calibre < 160;
        Place[] fore = [.. _turrets.Where(t => t.Letter is 'A' or 'B' or 'C').OrderBy(t => t.Letter)];
        Place[] aft = [.. _turrets.Where(t => t.Letter is 'Y' or 'X' or 'W').OrderByDescending(t => t.Letter)];
        float bow = half - _lines.Length * _style.Number("bowGap", _plan.Class == ShipClass.Destroyer ? 0.19f : 0.245f);
        float stern = -half + _lines.Length * _style.Number("sternGap", _plan.Class == ShipClass.Destroyer ? 0.13f : 0.19f);
        var ends = new List<(Place Place, float At, int Level, float Yaw, float Side)>();
        float front = End(fore, bow, -1, "ABC"),
            back = End(aft, stern, 1, "YXW");

        List<Slot> slots = Slots(gun);
        Spread(slots, front, back);
        BuildHouses(slots, front, back, ends.Where(e => e.Level > 0).Select(e => e.At), gun);
        foreach (Slot slot in slots)
            Take(slot);
        foreach ((Place place, float at, int level, float yaw, float side) in ends)
        {
            float y = level == 0 ? _lines.DeckAt(at) : GunDeckAt(at) + (level - 1) * Storey;
            bool isRoofFree = !ends.Exists(other => other.Level > level && MathF.Abs(other.At - at) < _pitch * 1.5f);
            Add(place, new Vector3(side, y, at), yaw, isRoofFree);
        }
        Wings(front, back, gun);
        SideTubes(front, back);
        Secondaries(front, back);

        // Returns where the room between the guns begins: behind the last gun of this end.
        float End(Place[] places, float start, int way, string order)
        {
            float edge = start + way * gun.Length * 0.2f;
            for (int i = 0; i < places.Length; i++)
            {
                char letter = places[i].Letter;
                int index = order.IndexOf(letter);
                int twins = places.Count(p => p.Letter == letter),
                    twin = places.Take(i).Count(p => p.Letter == letter);
                int level =
                    index == 0 ? 0
                    : index == 1 ? 1
                    : light ? (letter == 'W' && !_turrets.Any(t => t.Letter == 'C') ? 1 : 2)
                    : 0;
                if (index == 1 && !places.Any(p => p.Letter == order[0]))
                    level = 0;
                float at = start + way * _pitch * index;
                float side = twins > 1 ? (twin - 0.5f) * gun.Width * 1.5f : 0;
                ends.Add((places[i], at, level, way < 0 ? 0 : 180, side));
                edge = at + way * gun.Length * 0.62f;
            }
            return edge;
        }
    }

    private List<Slot> Slots(GunShape gun)
    {
        var slots = new List<Slot>();
        var middle = new Queue<Place>(_turrets.Where(t => t.Letter is 'Q' or 'R').OrderBy(t => t.Letter));
        var tubes = new Queue<Place>(Place.Parse(_plan.Tubes).Where(t => t.Letter == 'C'));
        float funnel = FunnelLength,
            bank = tubes.Count > 3 ? 0.7f : 0.95f;
        if (Bridge is not null)
            slots.Add(new Slot(Part.Bridge, Bridge.Length));
        if (_plan.Funnels == 1 && middle.Count == 2)
            Gun();
        for (int i = 0; i < _plan.Funnels; i++)
        {
            slots.Add(new Slot(Part.Funnel, funnel));
            if (i == 0 && _style.Text("planes") == "funnels")
                Planes();
            if (i + 1 < _plan.Funnels && tubes.Count > 0 && _plan.Funnels < 4)
                Tubes();
            else if (i == 0 && middle.Count > 1 && _plan.Funnels > 1)
                Gun();
        }
        while (tubes.Count > 0 || middle.Count > 0)
        {
            if (tubes.Count > 0)
                Tubes();
            if (middle.Count > 0)
                Gun();
        }
        if (_style.Text("planes") == "middle")
            Planes();
        if (After is not null)
            slots.Add(new Slot(Part.After, After.Length));
        return slots;

        void Gun() => slots.Add(new Slot(Part.Gun, gun.Length * 1.45f, middle.Dequeue()));
        void Planes() => slots.Add(new Slot(Part.Planes, 9));
        void Tubes() => slots.Add(new Slot(Part.Tubes, TorpedoShape.Length * bank, tubes.Dequeue()));
    }

    /// <summary>Shares out what room is left over; when there is too little, all move closer together.</summary>
    private void Spread(List<Slot> slots, float front, float back)
    {
        float room = front - back,
            used = slots.Sum(s => s.Length);
        float squeeze = MathF.Min(1, room / used);
        float[] gaps = Gaps(slots);
        float gap = MathF.Max(0, room - used) / gaps.Sum(),
            z = front;
        for (int i = 0; i < slots.Count; i++)
        {
            z -= gap * gaps[i];
            float length = slots[i].Length * squeeze;
            slots[i] = slots[i] with { At = z - length / 2 };
            z -= length;
        }
    }

    /// <summary>
    /// How wide the gaps are beside each other: before the first slot, between all, behind the last. Ships that one knows by where
    /// their funnels stand have their own.
    /// </summary>
    private float[] Gaps(List<Slot> slots)
    {
        float[] gaps = _style.Numbers("gaps", slots.Count + 1);
        if (gaps.Length > 0)
            return gaps;
        gaps = [0.25f, .. slots.Select(static s => s.Part == Part.Bridge ? 0.7f : 1)];
        // The after control stands well apart, close to the guns behind it.
        gaps[^2] += 1.1f;
        gaps[^1] = 0.25f;
        return gaps;
    }

    private void Take(Slot slot)
    {
        switch (slot.Part)
        {
            case Part.Bridge:
                BridgeAt = slot.At;
                break;
            case Part.After:
                AfterAt = slot.At;
                break;
            case Part.Funnel:
                Funnels.Add(slot.At);
                break;
            case Part.Planes:
                PlanesAt = slot.At;
                break;
            case Part.Gun:
                Add(slot.Place, new Vector3(0, _lines.DeckAt(slot.At), slot.At), slot.At > 0 ? 0 : 180);
                break;
            case Part.Tubes:
                AddTubes(slot.Place, new Vector3(0, _lines.DeckAt(slot.At), slot.At));
                break;
        }
    }

    private void Add(Place place, Vector3 at, float yaw, bool isRoofFree = false) =>
        Mounts.Add(
            new Mount
            {
                Name = Named("Turret_" + place.Letter),
                Kind = MountKind.Gun,
                At = at,
                Yaw = yaw,
                Gun = Main(place.Barrels, isRoofFree),
            }
        );

    private void AddTubes(Place place, Vector3 at) =>
        Mounts.Add(
            new Mount
            {
                Name = Named("Tubes_" + place.Letter),
                Kind = MountKind.Torpedo,
                At = at,
                MinYaw = place.Letter == 'S' ? 0 : -170,
                MaxYaw = place.Letter == 'P' ? 0 : 170,
                Sector = (30, 150),
                Torpedo = new TorpedoShape(_style.Paint, place.Barrels, _plan.Fit.Torpedo > 1),
            }
        );

    /// <summary>What is in the way of smaller things.</summary>
    private void Block()
    {
        foreach (Mount m in Mounts)
            Space.Block(m.At, m.Gun is not null ? m.Gun.Length * 0.72f : TorpedoShape.Length * 0.55f);
        foreach (float z in Funnels)
        {
            Space.Block(new Vector3(0, GunDeckAt(z), z), FunnelLength * 0.6f);
            Space.Block(new Vector3(0, FloorAt(z), z), FunnelLength * 0.6f);
        }
        foreach ((Tower? tower, float z) in ((Tower?, float)[])[(Bridge, BridgeAt), (After, AfterAt)])
        {
            if (tower is null)
                continue;
            for (int i = -1; i <= 1; i++)
                Space.Block(new Vector3(0, FloorAt(z), z + i * tower.Length * 0.3f), tower.Width * 0.55f);
        }
        foreach (House upper in UpperHouses)
            Space.Block(upper, GunDeckAt(upper.Middle));
        foreach (House house in Houses)
            Space.Block(house, _lines.DeckAt(house.Middle));
        if (PlanesAt is { } planes)
        {
            AddCranes(planes);
            Space.Block(new Vector3(0, GunDeckAt(planes), planes), 9);
        }
        // A refit lands boats to make room for light guns.
        foreach (float z in Funnels.Take(_plan.Class == ShipClass.Destroyer ? 1 : 3 - _plan.Fit.Body))
            AddBoats(z);
    }

    /// <summary>Before or behind the catapult, wherever no gun stands.</summary>
    private void AddCranes(float planes)
    {
        foreach (float z in (ReadOnlySpan<float>)[planes + 5, planes - 5, planes + 8, planes - 8])
        {
            var at = new Vector3(_lines.Beam * 0.3f, FloorAt(z), z);
            if (!Space.Take(at, 0.6f) || !Space.Take(at with { X = -at.X }, 0.6f))
                continue;
            CraneAt = at;
            return;
        }
    }

    /// <summary>Beside a funnel, or a little before or behind it where guns leave no room.</summary>
    private void AddBoats(float funnel)
    {
        bool davits = _plan.Class == ShipClass.Destroyer;
        foreach (float z in (ReadOnlySpan<float>)[funnel, funnel - 6, funnel + 6, funnel - 11])
        {
            float x = davits ? _lines.DeckHalfAt(z) - 0.9f : MathF.Max(FunnelWidth * 0.5f + 2.2f, _lines.Beam * 0.2f);
            var at = new Vector3(x, davits ? _lines.DeckAt(z) : GunDeckAt(z), z);
            if (!Space.Take(at + new Vector3(1.4f, 0, 0), davits ? 1.2f : 3.4f))
                continue;
            Boats.Add(at);
            for (int end = -1; end <= 1; end++)
            for (int side = -1; side <= 1; side += 2)
                Space.Block(new Vector3(side * (x + 1.2f), at.Y, z + end * 3.4f), davits ? 1.4f : 2.6f);
            return;
        }
    }

    /// <summary>Destroyers roll depth charges off their sterns.</summary>
    private void Racks()
    {
        if (_plan.Class != ShipClass.Destroyer)
            return;
        for (int side = -1; side <= 1; side += 2)
        {
            var at = new Vector3(side * _lines.Beam * 0.17f, _lines.Deck(-1), -_lines.Length * 0.492f);
            Mounts.Add(
                new Mount
                {
                    Name = Named("DepthCharge"),
                    Kind = MountKind.DepthCharge,
                    At = at,
                    Yaw = 180,
                    Hidden = [new Vector3(0, 1, 0)],
                }
            );
            Space.Block(at + new Vector3(0, 0, 2.5f), 2.4f);
        }
    }

    private string Named(string name)
    {
        int same = Mounts.Count(m => m.Name.StartsWith(name, StringComparison.Ordinal));
        return same == 0 ? name : name + (same + 1);
    }
}
