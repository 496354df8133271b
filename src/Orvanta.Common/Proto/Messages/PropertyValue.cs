using System.Text.Json.Serialization;

namespace Orvanta.Common.proto;

public sealed partial class PropertyValue
{
    /// <summary>The <see cref="PropertyType"/> of an accessory's main property.</summary>
    public const int Main = 1;

    [JsonIgnore]
    public bool IsMain => PropertyType == Main;
}
