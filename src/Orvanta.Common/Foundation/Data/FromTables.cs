using System.Diagnostics.CodeAnalysis;
using Orvanta.Db;

namespace Orvanta.Common;

/// <summary>
/// Something read from the configuration database: on first use, kept only when it could be read whole, and read anew
/// once an update has put another database in its place. Each game has its own value.
/// </summary>
public sealed class FromTables<T>(Func<T> read)
    where T : class
{
    private readonly ProgramValue<(T? Value, int? Generation)> _kept = new();

    /// <summary>A value that is set stays, whatever happens to the database; null lets it be read again.</summary>
    [AllowNull]
    public T Value
    {
        get
        {
            if (!IsRead)
                Keep(read());
            return _kept.Value.Value!;
        }
        set => _kept.Value = (value, null);
    }

    /// <summary>The value is there, and no other database has taken the place of the one it comes from.</summary>
    public bool IsRead => _kept.Value is (not null, var generation) && (generation is null || generation == DB.Generation);

    /// <summary>Takes the value from somebody who has read it just now, for example in steps.</summary>
    public void Keep(T value) => _kept.Value = (value, DB.Generation);
}
