using Ostrel.Server.Store;

namespace Ostrel.Server.Battles;

/// <summary>
/// A player's battles that have begun and are not booked. Booking removes the entry in the same transaction, so nothing is paid twice;
/// an entry without a running match was cut short by the end of the server.
/// </summary>
[SavedAs("Sorties")]
public sealed class Sorties
{
    public List<Sortie> Open { get; set; } = [];

    /// <summary>The day that <see cref="Fought"/> is about.</summary>
    public DateOnly Day { get; set; }

    /// <summary>Battles begun, by the id of their mode.</summary>
    public Dictionary<long, int> Fought { get; set; } = [];

    public int FoughtOn(DateOnly day, MatchMode mode) => day == Day ? Fought.GetValueOrDefault(mode.Id) : 0;

    public void Begin(DateOnly day, MatchMode mode, long battle, long shipId)
    {
        if (day != Day)
            (Day, Fought) = (day, []);
        Fought[mode.Id] = FoughtOn(day, mode) + 1;
        Open.Add(new Sortie(battle, mode.Id, shipId, mode.Fuel));
    }

    /// <summary>Null when it is closed already.</summary>
    public Sortie? Close(long battle)
    {
        Sortie? sortie = Open.Find(open => open.Battle == battle);
        Open.RemoveAll(open => open.Battle == battle);
        return sortie;
    }

    /// <summary>The player has used up an item for a battle that he has just begun. If he is not in it, nothing is noted.</summary>
    public void Charge(long battle, long item)
    {
        if (Open.FindIndex(open => open.Battle == battle) is >= 0 and var index)
            Open[index] = Open[index] with { Item = item };
    }

    /// <param name="Item">Used up for the battle; 0 for none.</param>
    public sealed record Sortie(long Battle, long ModeId, long ShipId, long Fuel, long Item = 0);
}
