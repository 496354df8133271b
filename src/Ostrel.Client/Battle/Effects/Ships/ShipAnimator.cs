/*
 * Keeps a switch for each lasting effect of a ship and brings the scene in line with them once a
 * frame. OnCreated finds the fire points and prepares the effects without making their nodes, and
 * must run before the other methods. Those mostly just set a switch or an end time; OnFrame then
 * updates the three groups, fires, smoke above water and effects at any depth, according to the
 * hull's height and whether she is seen.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Shows a ship's state: fires, smoke from breakdowns, buffs, bubbles and flag, sparks, and her end.</summary>
public sealed partial class ShipAnimator : ShipComponent
{
    /// <summary>The hull counts as above water while its origin is higher than this.</summary>
    public const float SurfaceLevel = -0.5f;

    /// <summary>
    /// For a ship still alive. A wreck's fires last until a third of her length is under: for a
    /// length of 30, down to -10.
    /// </summary>
    private const float FiresOutLevel = -2;

    /// <summary>
    /// A status names its fire by index in this list, so the order of the children under "Dummy"
    /// matters.
    /// </summary>
    private readonly List<(Node Point, ShipEffect Effect)> _fires = [];
    /// <summary>
    /// The first group stops while the hull is under water; the second runs at any depth.
    /// </summary>
    private readonly List<ShipEffect> _aboveWater = [],
        _anywhere = [];
    private ShipEffect _damageSmoke = null!,
        _engineSmoke = null!,
        _magazineSmoke = null!,
        _bubbles = null!,
        _speedUp = null!,
        _durabilityUp = null!,
        _attackUp = null!;
    private Node? _flag;

    public bool OnFire => GetFireNum() > 0;

    /// <summary>Larger ships burn and smoke more: 1 for a cruiser.</summary>
    private float Size => MathF.Sqrt(Ship.ShipLength / 19);

    /// <summary>
    /// Counts fires that are switched on, even if hidden or under water. One whose time has run out
    /// still counts until the next OnFrame.
    /// </summary>
    public int GetFireNum()
    {
        int count = 0;
        foreach ((_, ShipEffect fire) in _fires)
            count += fire.IsOn ? 1 : 0;
        return count;
    }

    /// <summary>Lights or puts out all fire points.</summary>
    public void OnShipFire(bool on)
    {
        // Lit this way, a fire has no end time and burns until something puts it out.
        foreach ((_, ShipEffect fire) in _fires)
            fire.Set(on);
    }

    public void ShowShipFireFx((float Seconds, double FirePoint) fire)
    {
        // A point outside the list is ignored, and a fraction is cut off. A new call replaces the
        // old end time, even with an earlier one.
        if (fire.FirePoint >= 0 && fire.FirePoint < _fires.Count)
            _fires[(int)fire.FirePoint].Effect.RunUntil(Engine.Time.Now + fire.Seconds);
    }

    public void OnShipPowerSmoke(bool on) => SetBreakdown(_engineSmoke, on);

    public void OnShipTurretSmoke(bool on) => SetBreakdown(_magazineSmoke, on);

    public void OnShipHeal(bool on) => _durabilityUp.Set(on);

    /// <summary>
    /// Shares its effect with ShowShipSpeedUpFx, so whichever is called last decides; this one sets
    /// no end time.
    /// </summary>
    public void OnShipHaste(bool on) => _speedUp.Set(on);

    public void ShowShipSpeedUpFx(float seconds) => _speedUp.RunUntil(Engine.Time.Now + seconds);

    public void HideShipSpeedUpFx() => _speedUp.Set(false);

    public void ShowShipDurabilityUpFx(float seconds) => _durabilityUp.RunUntil(Engine.Time.Now + seconds);

    public void HideShipDurabilityUpFx() => _durabilityUp.Set(false);

    public void ShowShipAttackUpFx(bool on) => _attackUp.Set(on);

    /// <summary>Makes an effect of <c>content/FX/prefabs</c>, which are drawn for a hull 2 wide and 10 long, and fits it to this one.</summary>
    public Node? CreatePropertyUpFxManually(string name)
    {
        // If the template is missing this gives null, and the ShipEffect asks again at each update
        // in which it should run.
        Node? effect = Engine.Assets.Template("FX/prefabs/" + name)?.Spawn(Node);
        Vector3 box = Ship.Model.Box.Size;
        float height = name == "fx_blood_up" && Ship.ShipType == GameShip.GameShipType.Submarine ? 0.7f : 1;
        // A hull 4 wide and 40 long gives scales of 2 and 4. Height does not follow the hull.
        effect?.LocalScale = new Vector3(box.X / 2, height, box.Z / 10);
        return effect;
    }

    protected override void OnCreated()
    {
        Node? dummy = Node.Descendant("Dummy");
        // Without a "Dummy" node the ship has no fire points and never shows fire. The random
        // size, 0.75 to 1.35 times Size, is drawn once, when the fire is first made.
        foreach (Node point in dummy?.Children.Where(static child => child.Name.Contains("fire")) ?? [])
            _fires.Add(
                (point, new ShipEffect(() => Attach(Effect.Fire, point, Vector3.Zero, Size * (0.75f + Random.Shared.NextSingle() * 0.6f))))
            );
        _flag = dummy?.Descendant("Dummy_flag");

        Bounds box = Ship.Model.Box;
        Node model = Ship.View.Node;
        _damageSmoke = OnDeck(Effect.DamageSmoke, 0);
        _engineSmoke = OnDeck(Effect.EngineSmoke, -0.12f);
        _magazineSmoke = OnDeck(Effect.MagazineSmoke, 0.25f);
        _anywhere.Add(
            _bubbles = new ShipEffect(() => Attach(Effect.Bubbles, model, new Vector3(0, box.Center.Y, box.Min.Z * 0.85f), Size))
        );
        _anywhere.Add(_speedUp = new ShipEffect(() => CreatePropertyUpFxManually("fx_speed_up")));
        _anywhere.Add(_durabilityUp = new ShipEffect(() => CreatePropertyUpFxManually("fx_blood_up")));
        _anywhere.Add(_attackUp = new ShipEffect(() => CreatePropertyUpFxManually("fx_attack_up")));

        // Places smoke just above the top of the model's box, at a fraction of its length from the
        // origin: for a length of 40, -0.12 is 4.8 towards the stern and 0.25 is 10 towards the
        // bow.
        ShipEffect OnDeck(Effect effect, float along)
        {
            _aboveWater.Add(new ShipEffect(() => Attach(effect, model, new Vector3(0, box.Max.Y + 0.2f, box.Size.Z * along), Size)));
            return _aboveWater[^1];
        }
    }

    protected override void OnFrame()
    {
        double now = Engine.Time.Now;
        float height = Ship.View.Node.Position.Y;
        bool isOnWater = height > SurfaceLevel,
            isSeen = Engine.Graphics.IsDrawn && !Ship.View.IsHidden;
        _flag?.Active = isOnWater;
        // Set before the updates below, so that bubbles change in the same frame as the hull
        // crosses the surface.
        _bubbles.Set(!isOnWater);
        // On a wreck each fire burns until the sea reaches it.
        if (height < (Ship.isSunk ? -Ship.ShipLength / 3 : FiresOutLevel))
            OnShipFire(false);
        // A fire whose point dips under water stays switched on, and burns again if the point
        // rises before its time is up.
        foreach ((Node point, ShipEffect fire) in _fires)
            fire.Update(now, isPossible: fire.IsOn && point.Position.Y > -0.1f, isSeen);
        foreach (ShipEffect effect in _aboveWater)
            effect.Update(now, isOnWater, isSeen);
        foreach (ShipEffect effect in _anywhere)
            effect.Update(now, isPossible: true, isSeen);
    }

    /// <summary>
    /// The thinning for the local player happens once, when the node is made. Effects first made
    /// after she has sunk keep their full smoke.
    /// </summary>
    private Node Attach(Effect effect, Node to, Vector3 at, float size)
    {
        Node node = BattleEffects.Attach(effect, to, size);
        node.LocalPosition = at;
        // The player aims through the smoke of his own ship.
        if (Ship is { IsLocalPlayer: true, isSunk: false })
            foreach (Particles smoke in node.AllBelow<Particles>().Where(static p => p.Shape is ParticleShape.Puff or ParticleShape.Mist))
                (smoke.StartColor, smoke.Life) = (smoke.StartColor.WithAlpha(smoke.StartColor.A * 0.5f), smoke.Life * 0.5f);
        return node;
    }

    private void SetBreakdown(ShipEffect smoke, bool on)
    {
        smoke.Set(on);
        // The general damage smoke belongs to both breakdowns: repairing one leaves it on while
        // the other lasts. It must come after the switch above, whose new state it reads.
        _damageSmoke.Set(_engineSmoke.IsOn || _magazineSmoke.IsOn);
    }
}
