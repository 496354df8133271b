/*
 * Fights one battle between robots and records how each ship did. Fight starts an Arena, puts a
 * ShipWatch on each ship, books damage as the game reports it, and steps the engine until the
 * skirmish is over. Events fill in damage and sinkings, while what has no event here, such as
 * being stuck or off the map, is sampled between the steps. Times inside the battle are engine
 * times and become seconds since the start at the end. The record outlives the arena, so what it
 * needs is copied out before that is disposed.
 */
using System.Numerics;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle.Bench;

/// <summary>What happened in one battle.</summary>
internal sealed record BattleRecord(SkirmishSetup Setup, int Grade, int Seed)
{
    /// <summary>
    /// One sample covers five frames: 0.2 / 0.04.
    /// </summary>
    private const double FrameLength = 0.04,
        SamplePeriod = 0.2;

    /// <summary>Changes each ship before the battle.</summary>
    public Action<GameShip>? Prepare { get; init; }

    /// <summary>The player's own is the first.</summary>
    public List<ShipRecord> Ships { get; } = [];

    /// <summary>
    /// Stays infinite if nobody fires a main gun.
    /// </summary>
    public double FirstShot { get; private set; } = double.PositiveInfinity;

    public double Seconds { get; private set; }

    /// <summary>
    /// Holds the side that won, in the same numbers as ShipRecord.Side; Balance reads zero as a
    /// draw.
    /// </summary>
    public long Winner { get; private set; }

    /// <summary>
    /// Allows one second of slack: with a limit of 600 s, a battle of 598 s ended early and one of
    /// 599.5 s ran its full time.
    /// </summary>
    public bool EndedEarly => Seconds < Setup.Seconds - 1;

    public string[] Errors { get; private set; } = [];

    /// <summary>In a game of its own, so that earlier battles have no effect on it.</summary>
    public BattleRecord Fight()
    {
        using var arena = new Arena();
        arena.Start(Setup, Seed);
        (BattleManager battle, Skirmish skirmish, EngineTime time) = (arena.Battle, arena.Skirmish, arena.Engine.Time);
        // The clock has already run while the map loaded, so it does not stand at zero here.
        double start = time.Now;
        // Must come before the records are made, because they take the ship's durability as the
        // whole. A change made later would distort each share.
        battle.GetAllShips().ToList().ForEach(ship => Prepare?.Invoke(ship));
        var watches = battle.GetAllShips().ToDictionary(ship => ship.playerId, ship => ship.Node.Add<ShipWatch>());
        // Reading Record creates it, which fixes durability and side before the first hit.
        Ships.AddRange(watches.Values.Select(watch => watch.Record));
        // An exploding magazine takes precedence over the kind of attack that set it off.
        battle.DamageApplied.Add(hit =>
            Book(hit.AttackPlayerId, hit.UnderAttackPlayerId, hit.IsMagazineBoomed ? "magazines" : WeaponOf(hit.AttackType), hit.Value)
        );
        foreach (GameShip ship in battle.GetAllShips())
        {
            ship.StatusDamaged.Add(harm => Book(harm.AttackerId, ship.playerId, "fire, leak", harm.Amount));
            // The event names who sank her. Sinking a ship of one's own side adds nothing.
            ship.Sunk.Add(by => watches[by].Record.Sinks += watches[by].Record.Side == ship.Alliance ? 0 : 1);
        }
        while (!skirmish.IsOver)
        {
            arena.Engine.Play(SamplePeriod, FrameLength);
            foreach (ShipWatch watch in watches.Values)
                watch.Sample(SamplePeriod);
        }
        // Taken after the last step, while the referee and the ships still exist.
        foreach ((long id, ShipWatch watch) in watches)
            (watch.Record.Captures, watch.Record.DurabilityLost) = (skirmish.Referee!.Captures(id), watch.DurabilityLost);
        // The earliest main gun shot of any ship; infinity less the start stays infinity.
        FirstShot = watches.Values.Min(watch => watch.FirstShotAt) - start;
        (Seconds, Winner, Errors) = (time.Now - start, skirmish.Winner, [.. arena.Errors]);
        return this;

        // Books a hit on both sides: 5,000 points on an enemy of 20,000 give the attacker 0.25
        // hulls and the victim a hurt of 0.25. Between friends the weapon becomes "friendly", and
        // the attacker's hulls do not grow.
        void Book(long attacker, long victim, string weapon, double damage)
        {
            (ShipRecord from, ShipRecord to) = (watches[attacker].Record, watches[victim].Record);
            weapon = from.Side == to.Side ? "friendly" : weapon;
            from.Damage[weapon] = from.Damage.GetValueOrDefault(weapon) + damage;
            from.Hulls += from.Side == to.Side ? 0 : damage / to.Durability;
            watches[victim].Hurt(weapon, damage / to.Durability);
        }
    }

    /// <summary>
    /// Weapons dropped by planes count as planes, torpedoes included, and kinds that are not listed
    /// count as guns.
    /// </summary>
    private static string WeaponOf(BattleAttackType type) =>
        type switch
        {
            BattleAttackType.torpedo => "torpedoes",
            BattleAttackType.plane_torpedo or BattleAttackType.plane_bomb => "planes",
            BattleAttackType.mine or BattleAttackType.depth_charge => "charges",
            BattleAttackType.collision => "ramming",
            _ => "guns",
        };
}

internal sealed record ShipRecord(string Name, GameShip.GameShipType Class, long Side, float Durability)
{
    /// <summary>
    /// In points of durability, by weapon, with hits on friends under their own key.
    /// </summary>
    public Dictionary<string, double> Damage { get; } = [];

    /// <summary>Damage to enemies, in whole ships.</summary>
    public double Hulls { get; set; }

    /// <summary>The share of her own durability, 0 to 1.</summary>
    public double DurabilityLost { get; set; }

    public int Captures { get; set; }

    public int Sinks { get; set; }

    /// <summary>
    /// Set by the sampling, so up to one sample period after the sinking.
    /// </summary>
    public bool IsSunk { get; set; }

    public double SecondsAfloat { get; set; }

    /// <summary>From the first damage to her sinking; null for a survivor.</summary>
    public double? SecondsToSink { get; set; }

    /// <summary>The largest share of her durability that she lost within ten seconds.</summary>
    public double WorstLoss { get; set; }

    /// <summary>Which weapons took it, as shares of her durability.</summary>
    public Dictionary<string, double> WorstWeapons { get; set; } = [];

    public int Groundings { get; set; }

    public int Collisions { get; set; }

    /// <summary>The longest time against a shore or a hull, or under power without getting anywhere.</summary>
    public double LongestStuck { get; set; }

    public bool LeftMap { get; set; }
}

/// <summary>Fills a ship's record.</summary>
internal sealed class ShipWatch : ShipComponent, IContactListener
{
    /// <summary>
    /// How far she must get from her anchor point to count as moving.
    /// </summary>
    private const float Headway = 1;
    private const double WorstSeconds = 10;

    /// <summary>Her durability in the last seconds, the newest last.</summary>
    private readonly Queue<float> _durability = [];

    /// <summary>What hurt her in the last seconds.</summary>
    private readonly Queue<(double Time, string Weapon, double Share)> _hurts = [];

    /// <summary>
    /// Where she was when she last got somewhere; height is left out.
    /// </summary>
    private Vector3 _anchor;
    private int _contacts;
    private double? _firstHurtAt;
    private double _touching,
        _still;

    /// <summary>
    /// Made on first use and then kept, so Durability stays what it was at that moment.
    /// </summary>
    public ShipRecord Record => field ??= new(Node.Name, Ship.ShipType, Ship.Alliance, Ship.durability);

    public double DurabilityLost => Record.IsSunk ? 1 : 1 - Ship.CurDurability / Record.Durability;

    public double FirstShotAt { get; private set; } = double.PositiveInfinity;

    /// <summary>
    /// Sees the sinking once: the sample that finds her sunk still enters the final loss and then
    /// stops, and later samples return at once.
    /// </summary>
    public void Sample(double seconds)
    {
        if (Record.IsSunk)
            return;
        Record.IsSunk = Ship.isSunk;
        WatchDurability(seconds);
        if (Ship.isSunk)
            return;
        Vector3 at = Node.Position with { Y = 0 };
        // She is not held to be stuck if she is stopped, has no stall, or is more than Headway
        // from the anchor. The anchor then moves to her, and the count starts again, so slow
        // progress counts as long as it adds up.
        if (Ship.stopMove || Ship.Physics.Stall == 0 || Vector3.Distance(at, _anchor) > Headway)
            (_anchor, _still) = (at, 0);
        _still += seconds;
        // Counts unbroken contact; one sample without a contact sets it back to zero.
        _touching = _contacts > 0 ? _touching + seconds : 0;
        Record.SecondsAfloat += seconds;
        Record.LongestStuck = Math.Max(Record.LongestStuck, Math.Max(_still, _touching));
        // The map reaches from 0 to MapSize, whose Y is measured along Z. Once set, the mark
        // stays.
        Record.LeftMap |= at.X <= 0 || at.Z <= 0 || at.X >= Ship.Battle.MapSize.X || at.Z >= Ship.Battle.MapSize.Y;
    }

    public void Hurt(string weapon, double share) => _hurts.Enqueue((Engine.Time.Now, weapon, share));

    private void WatchDurability(double seconds)
    {
        // A sunk ship counts as having nothing left, whatever her durability still says.
        float left = Ship.isSunk ? 0 : Ship.CurDurability;
        if (left < Record.Durability)
            _firstHurtAt ??= Engine.Time.Now;
        // The lines above have set the first hurt by now, so a ship sunk before an earlier sample
        // saw damage gets 0 s and not null.
        if (Ship.isSunk)
            Record.SecondsToSink = Engine.Time.Now - _firstHurtAt;
        _durability.Enqueue(left);
        // At a period of 0.2 s the queue keeps 10 / 0.2 = 50 samples, and the first of them is the
        // start of the window.
        if (_durability.Count > WorstSeconds / seconds)
            _durability.Dequeue();
        while (_hurts.TryPeek(out (double Time, string Weapon, double Share) oldest) && oldest.Time < Engine.Time.Now - WorstSeconds)
            _hurts.Dequeue();
        // From 16,000 ten seconds ago to 4,000 now, out of 20,000, the loss is 0.6. Repairs within
        // the window make it smaller.
        double loss = (_durability.Peek() - left) / Record.Durability;
        if (loss <= Record.WorstLoss)
            return;
        Record.WorstLoss = loss;
        // Replaced together with the loss, so that the weapons belong to the same ten seconds.
        Record.WorstWeapons = _hurts.GroupBy(hurt => hurt.Weapon).ToDictionary(g => g.Key, g => g.Sum(hurt => hurt.Share));
    }

    void IContactListener.OnContactBegin(in Contact contact)
    {
        // Counted even for a sunk ship, since the end of the contact is subtracted in any case and
        // the number must balance.
        _contacts++;
        if (Ship.isSunk)
            return;
        if (Ship.Physics.IsShore(contact.Other))
            Record.Groundings++;
        else
            Record.Collisions++;
    }

    void IContactListener.OnContactEnd(in Contact contact) => _contacts--;

    /// <summary>A mount reports this for a shot of its main guns.</summary>
    private void FireBulletFinished() => FirstShotAt = Math.Min(FirstShotAt, Engine.Time.Now);
}
