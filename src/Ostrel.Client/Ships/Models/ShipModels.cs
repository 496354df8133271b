using System.Collections.Concurrent;

namespace Ostrel.Client.Ships.Models;

/// <summary>Keeps each model that was made. May be asked from any thread, so that a battle's ships can be made ahead.</summary>
public sealed class ShipModels(ShipModelBuilder builder)
{
    private readonly ConcurrentDictionary<ShipPlan, Lazy<ShipModel>> _models = new();

    public ShipModel Get(ShipPlan plan) => _models.GetOrAdd(plan, p => new Lazy<ShipModel>(() => builder.Build(p))).Value;
}
