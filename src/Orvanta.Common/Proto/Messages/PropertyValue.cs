namespace Orvanta.Common.proto;

public sealed partial class PropertyValue
{
    /// <summary>The <see cref="PropertyType"/> of an accessory's main property.</summary>
    public const int Main = 1;

    [System.Text.Json.Serialization.JsonIgnore]
    public bool IsMain => PropertyType == Main;
}
