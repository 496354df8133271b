using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>A skin to put on a ship model; <c>SetPatternOnShip</c> carries it.</summary>
public sealed record ShipPattern
{
    /// <summary>The player's ship that the model shows; null for a ship that he doesn't have.</summary>
    public PlayerShip? ShipData { get; init; }

    /// <summary>Below 1: no skin.</summary>
    public long PatternId { get; init; } = -1;

    public Pattern? Skin => ItemManager.PatternDictionary.GetValueOrDefault(PatternId);

    /// <summary>
    /// The paint to show: the skin's, or without one, or if the player hides a common one, the default of the ship's type.
    /// </summary>
    public string TextureName(string? shipKeyName)
    {
        bool isHidden = ShipData is { DecorationHide: true } && Skin is { Type: DecorationType.CommonDecoration, Postfix: "" };
        if (Skin is { } skin && !isHidden)
            return skin.KeyName;
        JsonNode? defaults = ClientConfig.GetValue("ship_default_pattern") is { Length: > 0 } option ? JsonNode.Parse(option) : null;
        return defaults?[shipKeyName ?? ""]?.ToString() ?? "Default";
    }
}
