using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The sun as the shaders of water know it.</summary>
internal static class SunValues
{
    public static void Set(Material material, Node sun, Vector3 direction)
    {
        material.Set("_SunDir", new Vector4(direction, 0));
        if (sun.Get<Light>() is { } light)
            material.Set("_SunColor", light.Color);
    }
}
