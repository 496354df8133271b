using System.Diagnostics.CodeAnalysis;
using Orvanta.Db;

namespace Orvanta.Common;

/// <summary>
/// Something read from the configuration database: on first use, kept only when it could be read whole, and read anew
/// once an update has put another database in its place.
/// </summary>
public sealed class FromTables<T>(Func<T> read)
    where T : class
{
    private T? _value;
    private int? _generation;

    /// <summary>A value that is set stays, whatever happens to the database; null lets it be read again.</summary>
    [AllowNull]
    public T Value
    {
        get
        {
            if (!IsRead)
                Keep(read());
            return _value!;
        }
        set => (_value, _generation) = (value, null);
    }

    /// <summary>The value is there, and no other database has taken the place of the one it comes from.</summary>
    public bool IsRead => _value is not null && (_generation is not { } known || known == DB.Generation);

    /// <summary>Takes the value from somebody who has read it just now, for example in steps.</summary>
    public void Keep(T value) => (_value, _generation) = (value, DB.Generation);
}
