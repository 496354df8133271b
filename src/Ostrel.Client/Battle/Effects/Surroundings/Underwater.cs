using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Adapts the main camera while it is under water: it sees less far, and less sharply. The water's colour and light are the
/// renderer's, which knows the surface wave by wave.
/// </summary>
public sealed class Underwater : Component
{
    private Camera? _dived;
    private MurkEffect? _murk;
    private float _farAbove;

    public int underwaterLevel;

    /// <summary>Where the water has swallowed everything.</summary>
    public float fogEndDistance = 170;

    public bool isUnderWater => _dived is not null;

    protected override void OnLateFrame()
    {
        Camera? camera = Engine.Graphics.MainCamera is { } main && main.Node.Position.Y < underwaterLevel ? main : null;
        if (camera == _dived)
            return;
        _dived?.Far = _farAbove;
        _murk?.Destroy();
        (_dived, _murk) = (camera, null);
        if (camera is null)
            return;
        (_farAbove, camera.Far) = (camera.Far, fogEndDistance * 1.2f);
        if (Engine.Graphics.Quality > QualityLevel.Low)
            _murk = camera.Node.Add<MurkEffect>(static murk => murk.Strength = 0.22f);
    }
}
