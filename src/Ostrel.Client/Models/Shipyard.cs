using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// Gives the models of the game's ships by key name, and their paint. Any thread may ask, so that the ships of a battle can be made
/// ahead.
/// </summary>
public sealed class Shipyard
{
    /// <summary>The ships of two large battles. Each takes about a megabyte.</summary>
    private const int KeptModels = 48;

    private static readonly ConditionalWeakTable<Engine, Shipyard> s_yards = [];

    private readonly Dictionary<string, ShipPlan> _plans;
    private readonly ShipModelBuilder _builder;
    private readonly RecentCache<ShipPlan, ShipModel> _models = new(KeptModels);
    private readonly ConcurrentDictionary<(string, PlaneKind, int), Mesh[]> _planes = new();

    public Shipyard(ContentFiles content)
    {
        var sheets = ModelSheets.Load(content);
        _plans = new[] { "tables/ships", "models/merchants" }
            .Select(table => content.Find(table, ".tsv"))
            .OfType<ContentFile>()
            .SelectMany(table => ShipTable.Read(table.ReadText()))
            .ToDictionary(StringComparer.OrdinalIgnoreCase);
        _builder = new ShipModelBuilder(sheets);
        Patterns = new ShipPatterns(sheets);
    }

    public ShipPatterns Patterns { get; }

    /// <summary>The yard that builds from the engine's content.</summary>
    public static Shipyard Of(Engine engine) => s_yards.GetValue(engine, static e => new Shipyard(e.Assets.Files));

    /// <summary>The ship of a key name, or null. Season ships have an at sign before the name of the ship that they look like.</summary>
    /// <param name="fit">Without it, as she is delivered.</param>
    /// <param name="hasSkinWorks">With the upper works that go with some skins.</param>
    public ShipModel? Model(string keyName, ShipFit? fit = null, bool hasSkinWorks = false) =>
        _plans.TryGetValue(keyName.TrimStart('@'), out ShipPlan? plan)
            ? Model(plan with { Fit = fit ?? ShipFit.New, HasSkinWorks = hasSkinWorks })
            : null;

    public bool Knows(string keyName) => _plans.ContainsKey(keyName.TrimStart('@'));

    public ShipModel Model(ShipPlan plan) => _models.Get(plan, _builder.Build);

    /// <summary>A flying plane: near, middle and far.</summary>
    public Mesh[] Plane(string nation, PlaneKind kind, int version = 1) =>
        _planes.GetOrAdd((nation, kind, version), key => _builder.PlaneMeshes(key.Item1, key.Item2, key.Item3));
}
