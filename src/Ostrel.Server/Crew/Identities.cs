using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Crew;

/// <summary>Gives ordinary sailors a name and a face by which their captain tells them apart.</summary>
public sealed class Identities(GameWorld world)
{
    private readonly ILookup<long, string> _names = ByNation(world, "SelectSailorNames");
    private readonly ILookup<long, string> _faces = ByNation(world, "SelectSailorFaces");

    /// <summary>No name or face is given twice while the nation has an unused one.</summary>
    public void Give(PlayerSailor sailor, IReadOnlyList<PlayerSailor> others)
    {
        sailor.I18nName = Rarest(_names[sailor.Nation], others.Select(other => other.I18nName)) ?? sailor.I18nName;
        sailor.Avatar = Rarest(_faces[sailor.Nation], others.Select(other => other.Avatar)) ?? sailor.Avatar;
    }

    private static ILookup<long, string> ByNation(GameWorld world, string statement) =>
        world
            .Tables.Read(statement, row => (Nation: row.GetInt("nation"), Text: row.GetString("text")!))
            .ToLookup(row => row.Nation, row => row.Text);

    private string? Rarest(IEnumerable<string> choices, IEnumerable<string?> taken)
    {
        var uses = taken.OfType<string>().CountBy(text => text).ToDictionary();
        string[]? rarest = choices.GroupBy(uses.GetValueOrDefault).MinBy(group => group.Key)?.ToArray();
        return rarest?[world.Random.Next(rarest.Length)];
    }
}
