using System.Numerics;
using System.Reflection;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Content.Tables;
using Ostrel.Content.Tables.Missions;

namespace Ostrel.Content.Maps;

/// <summary>Proves that on every map the largest ship can sail between all starts, circles, patrol points and scripted places.</summary>
public sealed class MapsStep : IContentStep
{
    /// <summary>Open water around each place of a mission, in which its ships may be scattered.</summary>
    private const float MissionRoom = 12;

    public string Name => "maps";

    public IEnumerable<string> Inputs => ["content/maps", "content/scenes", "content/tables", "src/Ostrel.Client/Battle/Maps"];

    /// <summary>Of the client only the folder among the inputs matters, so other changes to it don't build all maps again.</summary>
    public Assembly Code => typeof(NavMesh).Assembly;

    public IEnumerable<string> Outputs => [];

    public static Keel.ContentFiles Files(string root) => new Keel.ContentFiles().AddFolder(Path.Combine(root, "content"));

    public static BattleField[] Fields(Keel.ContentFiles content)
    {
        try
        {
            return [.. BattleField.ReadAll(content)];
        }
        catch (Exception e) when (e is FormatException or KeyNotFoundException or FileNotFoundException)
        {
            throw new ContentException(new Source("content/tables/battle_fields.tsv", 0), e.Message);
        }
    }

    public void Run(ContentBuild build, string output)
    {
        Keel.ContentFiles content = Files(build.Root);
        ILookup<string, (string, MapCircle)> campaigns = CampaignPlaces(build.Root).ToLookup(p => p.Field, p => p.Place);
        ParallelQuery<(string Key, List<string>)> problems = Fields(content)
            .AsParallel()
            .AsOrdered()
            .Select(field => (field.Key, Check(field, content, campaigns[field.Key])));
        foreach ((string key, List<string> found) in problems.ToArray())
        foreach (string problem in found)
            build.Report.Error(new Source($"content/maps/{key}.txt", 0), problem);
    }

    /// <summary>What is wrong with one map.</summary>
    /// <param name="scripted">Places from outside the map's own files, each with what to call it.</param>
    public static List<string> Check(BattleField field, Keel.ContentFiles content, IEnumerable<(string Name, MapCircle Area)> scripted)
    {
        try
        {
            var map = MapGeometry.Of(field, content);
            _ = Climate.Of(map.Sheet, content);
            NavMesh water = map.Navigation(MapGeometry.WideClearance);
            List<string> problems =
            [
                .. Places(field, map.Sheet)
                    .Concat(scripted)
                    .Where(place => !Samples(place.Area).All(water.Contains))
                    .Select(place => $"{place.Name} is not in the open water")
                    .Distinct(),
            ];
            if (content.Find($"scenes/{field.Key}", ".tree") is null)
                problems.Add($"there is no scene {field.Key}");
            return problems;
        }
        catch (FormatException e)
        {
            return [e.Message];
        }
    }

    private static IEnumerable<(string Name, MapCircle Area)> Places(BattleField field, MapSheet sheet)
    {
        foreach (int side in (int[])[BattleField.South, BattleField.North])
        {
            yield return ($"the flag of side {side}", field.Flag(side));
            for (int grade = 1; grade <= field.Grades; grade++)
                foreach (StartPoint start in field.Starts(side, grade))
                    yield return ($"a start of side {side} at grade {grade}", new MapCircle(start.Position, 0));
        }
        // Land may reach into the outer half of a circle: that is its cover.
        foreach ((int i, MapCircle circle) in field.Circles.Index())
            yield return ($"circle {i + 1}", circle with { Radius = circle.Radius / 2 });
        foreach ((int i, Vector3 point) in field.PatrolPoints.Index())
            yield return ($"patrol point {i + 1}", new MapCircle(point, 0));
        foreach ((int i, MapCircle place) in sheet.ScriptedPlaces.Index())
            yield return ($"scripted place {i + 1}", place);
    }

    private static IEnumerable<Vector3> Samples(MapCircle area)
    {
        const int Steps = 4;
        int reach = area.Radius > 0 ? Steps : 0;
        for (int x = -reach; x <= reach; x++)
        for (int z = -reach; z <= reach; z++)
            if (x * x + z * z <= Steps * Steps)
                yield return area.Center + new Vector3(x, 0, z) * (area.Radius / Steps);
    }

    /// <remarks>The tables step reports what is wrong with the tables themselves.</remarks>
    private static IEnumerable<(string Field, (string, MapCircle) Place)> CampaignPlaces(string root) =>
        TableReader.Read(root, Path.Combine(root, "content", "tables", "pve_campaign_node.tsv"), new Report()) is { } nodes
            ? MissionBuilder
                .Places(root, nodes)
                .Select(found => (found.Field, ($"a place of {found.At}", new MapCircle(found.Place, MissionRoom))))
            : [];
}
