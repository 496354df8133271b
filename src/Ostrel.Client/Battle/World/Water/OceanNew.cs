using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Tells the water material beside it where the sun stands and how water mirrors.</summary>
/// <remarks>No scene uses it: the sea that players see is <see cref="Sea"/>.</remarks>
public sealed class OceanNew : Component
{
    private Material? _material;

    public Node? m_sun { get; set; }

    public Texture? m_fresnelLookUp { get; private set; }

    protected override void OnStarted()
    {
        _material = Node.Get<Drawable>()?.Material;
        if (_material is null)
            return;
        m_fresnelLookUp = FresnelLookUp.Texture;
        _material.Set("_FresnelLookUp", m_fresnelLookUp);
        Engine.Log.Info("fresnel !");
    }

    protected override void OnFrame()
    {
        if (_material is not null && m_sun.Exists())
            SunValues.Set(_material, m_sun, m_sun.Forward);
    }
}
