using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The sun as the shaders of water know it.</summary>
/// <remarks>No scene uses it: the sea that players see is <see cref="Sea"/>.</remarks>
internal static class SunValues
{
    public static void Set(Material material, Node sun, Vector3 direction)
    {
        material.Set("_SunDir", new Vector4(direction, 0));
        if (sun.Get<Light>() is { } light)
            material.Set("_SunColor", light.Color);
    }
}
