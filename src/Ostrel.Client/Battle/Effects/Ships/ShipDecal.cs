using Keel;
using Ostrel.Client.Models;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Battle;

/// <summary>Paints a ship in battle: in her pattern, scorched once she is below half her durability, burnt out when she sinks.</summary>
public sealed class ShipDecal : ShipComponent
{
    private const string Destroyed = "Default_Destroyed";

    private string _scorched = "Default_Damaged";
    private bool _isDamaged;

    /// <summary>The name of the paint that she wears now.</summary>
    public string PatternTextureName { get; private set; } = "";

    public void SetPatternOnShip(ShipPattern pattern)
    {
        string name = pattern.TextureName(Ship.shipProto?.KeyName);
        _scorched = pattern.Skin?.Postfix == "02" ? "Default_Damaged" : name + "_Damaged";
        SetPatternTexture(name);
        if (!Engine.Graphics.IsDrawn)
            return;
        // Drawing a pattern takes longer than a frame.
        (ShipPatterns patterns, string scorched) = (Shipyard.Of(Engine).Patterns, _scorched);
        Task.Run(() => (patterns.Texture(scorched), patterns.Texture(Destroyed)));
    }

    protected override void OnFrame()
    {
        if (_isDamaged || !Ship.IsLoaded || Ship.CurDurability >= Ship.durability / 2)
            return;
        _isDamaged = true;
        SetPatternTexture(_scorched);
    }

    private void OnShipSink()
    {
        _isDamaged = true;
        SetPatternTexture(Destroyed);
    }

    private void SetPatternTexture(string name)
    {
        PatternTextureName = name;
        if (Engine.Graphics.IsDrawn)
            Ship.View.SetMaterial(Shipyard.Of(Engine).Patterns.Paint(name, Ship.Model));
    }
}
