using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>Keeps the model below its node in step with the hull, guns, tubes and planes that are fitted on the ship.</summary>
public sealed class ShipBodyGradeController : Component
{
    private const long BodyType = 5,
        GunType = 7,
        TorpedoType = 8,
        TorpedoBomberType = 28,
        DiveBomberType = 30;

    private ShipView? _view;
    private ShipFit _fit = ShipFit.New;
    private Task<ShipModel>? _building;

    private ShipView View => _view ??= Node.GetBelow<ShipView>()!;

    public static ShipFit FitOf(PlayerShipComponents? components)
    {
        return new ShipFit(Of(BodyType), Of(GunType), Of(TorpedoType), Of(DiveBomberType), Of(TorpedoBomberType));

        int Of(long type) => VersionOf(components?.GetInuseComponent(type) ?? 0);
    }

    /// <summary>The ship changes as soon as her new model is built.</summary>
    public void EquipComponents(PlayerShipComponents? components) => _fit = FitOf(components);

    public void EquipBody(long id) => _fit = _fit with { Body = VersionOf(id) };

    public void EquipTorpdoTurrets(long id) => _fit = _fit with { Torpedo = VersionOf(id) };

    public void EquipGunTurrets(long id) => _fit = _fit with { Gun = VersionOf(id) };

    protected override void OnFrame()
    {
        if (_building is { IsCompleted: true } built)
        {
            _building = null;
            View.Show(built.Result);
        }
        if (_building is null && View.Model is { } model && model.Plan.Fit != _fit)
        {
            (Shipyard yard, ShipPlan plan) = (Shipyard.Of(Engine), model.Plan with { Fit = _fit });
            _building = Task.Run(() => yard.Model(plan));
        }
    }

    /// <summary>The last digit of a component's id. Ids of season ships have a 9 before them, which changes nothing here.</summary>
    private static int VersionOf(long id) => id > 0 ? (int)(id % 10) : 1;
}
