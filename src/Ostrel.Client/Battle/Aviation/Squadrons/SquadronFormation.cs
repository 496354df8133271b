using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>
/// The planes of a squadron as they are drawn. The body flies level and may jump; these bank and pitch, ease over its jumps, rise over
/// hills, and close into a line astern over the deck.
/// </summary>
public sealed class SquadronFormation : Component
{
    public const float Spacing = 1.4f;

    // At their true size, as on deck, planes in the air would be specks, and all the more from the top view.
    private const float FlyingSize = 1.6f,
        TopViewSize = 2.6f;
    private const float DeckApproach = 40,
        EaseRate = 4,
        FullBank = 45,
        HillClearance = 4,
        CrashChance = 0.4f,
        NearDetail = 45;

    public Template Plane = null!;

    private readonly List<MeshView> _models = [];
    private GamePlane _plane = null!;
    private Mesh[] _meshes = [];
    private SeaMap? _map;
    private Vector3 _slip,
        _angles;
    private float _lift;
    private int _alive;

    /// <summary>Bombers fly in a vee, the others abreast.</summary>
    public static Vector3 PlaceOf(int index, int count, PlaneType type)
    {
        float fromMiddle = index - (count - 1) / 2f;
        return new Vector3(fromMiddle, 0, type == PlaneType.Bomber ? -MathF.Abs(fromMiddle) : 0) * Spacing;
    }

    protected override void OnCreated()
    {
        _plane = Node.GetAbove<GamePlane>()!;
        _map = Engine.Singles.Get<SeaMap>();
        PlaneKind kind = _plane.PlaneType switch
        {
            PlaneType.Torpedo => PlaneKind.TorpedoBomber,
            PlaneType.Bomber => PlaneKind.DiveBomber,
            _ => PlaneKind.Fighter,
        };
        GameShip carrier = _plane.Carrier;
        _meshes = Shipyard.Of(Engine).Plane(carrier.shipProto!.ShipNation.KeyName, kind, carrier.Model.Plan.Fit.Of(kind));
        _alive = _plane.Data.TeamAlivePlanes;
        for (int i = 0; i < _alive; i++)
            _models.Add(Plane.Spawn(Node).Add<MeshView>(view => (view.Mesh, view.Material) = (_meshes[0], ShipSkin.Plain)));
        BattleEffects.Attach(Effect.PlaneEngine, Node);
        _plane.VisibleChanged.Add(Show);
        _plane.DurabilityChanged.Add(RefreshPlaneModelsCount);
        _plane.StateChanged.Add(PlayDeckSound);
        _plane.Corrected.Add(jump => _slip -= jump);
        Show(false);
    }

    protected override void OnLateFrame()
    {
        float ease = 1 - MathF.Exp(-EaseRate * Engine.Time.Delta),
            away = DistanceFromDeck();
        Vector3 body = _plane.Node.Position,
            velocity = _plane.Body.Velocity;
        float turn = Angles.Difference(_angles.Y, Angles.YawOf(_plane.Node.Forward)),
            pitch = -MathF.Atan2(velocity.Y, _plane.Speed) * Angles.ToDegrees,
            bank = -FullBank * Math.Clamp(turn * EaseRate / _plane.turnSpeed, -1, 1);
        _angles += new Vector3(pitch - _angles.X, turn, bank - _angles.Z) * ease;
        _slip *= 1 - ease;
        float ground = _map is null ? 0 : MathF.Max(_map.HeightAt(body), _map.HeightAt(body + velocity / 2));
        _lift = float.Lerp(_lift, MathF.Max(ground + HillClearance - body.Y, 0), ease);
        float toDeck = (_plane.LandingHeight - _plane.DeckPoint.Position.Y) * (1 - away);
        Node.Position = body + _slip + Vector3.UnitY * (_lift - toDeck);
        Node.Rotation = Angles.ToRotation(_angles.X, _angles.Y, _angles.Z / 4);
        Node.LocalScale = new Vector3(GameCameraController.Instance is { IsCarrierView: true } ? float.Lerp(1, TopViewSize, away) : 1);
        PlacePlanes(away);
    }

    private void PlacePlanes(float away)
    {
        bool isNear = Engine.Graphics.MainCamera is { } camera && Vector3.Distance(camera.Node.Position, Node.Position) < NearDetail;
        for (int i = 0; i < _models.Count; i++)
        {
            float sway = MathF.Sin((float)Engine.Time.Now * 1.7f + i * 2.1f);
            Vector3 inFormation = PlaceOf(i, _models.Count, _plane.PlaneType) + Vector3.UnitY * (sway * 0.12f);
            Node model = _models[i].Node;
            model.LocalPosition = Vector3.Lerp(Vector3.UnitZ * (-i * Spacing), inFormation, away);
            model.LocalAngles = new Vector3(0, 0, _angles.Z * 0.75f + sway * 4 * away);
            model.LocalScale = new Vector3(float.Lerp(1, FlyingSize, away));
            _models[i].Mesh = _meshes[isNear ? 0 : 1];
        }
    }

    /// <summary>From 0 over the deck to 1 in free flight.</summary>
    private float DistanceFromDeck()
    {
        if (_plane.State is not (PlaneState.TakeOff or PlaneState.Returning))
            return 1;
        float part = MathF.Min(PlaneSteering.Flat(_plane.Node.Position - _plane.DeckPoint.Position).Length() / DeckApproach, 1);
        return Smoothing.SmoothStep(part);
    }

    private void Show(bool visible)
    {
        // Planes whose carrier sinks come down too.
        if (_plane.State == PlaneState.Destroy)
            _models.Take(_alive).ToList().ForEach(ShowLoss);
        (_slip, _lift, _angles) = (Vector3.Zero, 0, new Vector3(0, Angles.YawOf(_plane.Body.Forward), 0));
        Node.Active = visible;
    }

    private void PlayDeckSound(GamePlane plane)
    {
        if (plane.Carrier.Visible && plane.State is PlaneState.TakeOff or PlaneState.Landing)
            BattleEffects.Play(plane.State == PlaneState.TakeOff ? Effect.PlaneTakeOff : Effect.PlaneLanding, plane.DeckPoint.Position);
    }

    private void RefreshPlaneModelsCount()
    {
        int alive = Math.Clamp(_plane.Data.TeamAlivePlanes, 0, _models.Count);
        for (int i = alive; i < _alive && _plane.Visible; i++)
            ShowLoss(_models[i]);
        _alive = alive;
        for (int i = 0; i < _models.Count; i++)
            _models[i].Node.Active = i < alive;
    }

    /// <summary>Does not draw from the engine's random source: what is seen must not change the battle.</summary>
    private void ShowLoss(MeshView model)
    {
        if (Random.Shared.NextSingle() < CrashChance)
            Engine.Assets.Template("FX/AircraftcCrash")!.Spawn().Need<AircraftCrash>().SetPlane(model);
        else
            BattleEffects.Play(Effect.AircraftBoom, model.Node.Position);
    }
}
