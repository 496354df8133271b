using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>The books or sailors that are chosen to give their experience to one sailor.</summary>
public sealed class Lesson(PlayerSailor pupil)
{
    private readonly Dictionary<PlayerSailor, int> _counts = new(ReferenceEqualityComparer.Instance);

    public int Pieces => _counts.Values.Sum();

    public long Gold => _counts.Sum(source => (long)source.Value * Careers.AbsorbCost(source.Key));

    /// <summary>The experience that the pupil keeps.</summary>
    public long Gain => Math.Min(Offered, Room);

    /// <summary>The experience beyond the pupil's level cap.</summary>
    public long Waste => Offered - Gain;

    public bool IsFull => Offered >= Room;

    public IEnumerable<SailorAbsorb> Sources =>
        _counts.Select(source => new SailorAbsorb { PlayerSailorId = source.Key.PlayerSailorId, Count = source.Value });

    private static SailorCareers Careers => SailorManager.Careers;

    private long Offered => _counts.Sum(source => (long)source.Value * Careers.ExperienceOf(source.Key));

    private long Room => Careers.RoomToLearn(pupil);

    public int this[PlayerSailor source]
    {
        get => _counts.GetValueOrDefault(source);
        set
        {
            if (value > 0)
                _counts[source] = value;
            else
                _counts.Remove(source);
        }
    }

    /// <summary>How many books of a pile are of use beside the other chosen ones; never fewer than are chosen now.</summary>
    public int MostOf(PlayerSailor books)
    {
        long each = Careers.ExperienceOf(books),
            lacking = Math.Max(0, Room - Offered);
        return each > 0 ? (int)Math.Min(books.Count, this[books] + ((lacking + each - 1) / each)) : 0;
    }
}
