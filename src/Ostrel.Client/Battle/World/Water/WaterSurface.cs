using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// The one source of the water's height for ships and whatever floats, and the sea's settings for the quality level. In a battle
/// ships sail on flat water, whatever waves are seen: only so all players have them at the same place.
/// </summary>
public sealed class WaterSurface : Component
{
    private const float NarrowView = 60;

    /// <summary>Kilograms a cubic metre.</summary>
    public float mDensity { get; set; } = 1000;

    public float density => mDensity;

    /// <summary>The quality level applied last.</summary>
    public int quality { get; private set; } = -1;

    /// <summary>The height of the water above or below a point.</summary>
    public float GetHeightAtPoint(Vector3 worldPoint)
    {
        bool moves = BattleManager.Instance is not { } battle || battle.IsBattleEnd && BattleManager.Mode == BattleManager.BattleMode.PVP;
        return moves && Engine.Graphics.Sea is { } sea ? sea.HeightAt(worldPoint) : 0;
    }

    protected override void OnLateFrame()
    {
        if (Engine.Graphics.Sea is not { } sea)
            return;
        int level = (int)Engine.Graphics.Quality;
        if (level != quality)
        {
            quality = level;
            Apply(sea, level);
        }
        if (level < 2 || Engine.Graphics.MainCamera is not { } camera)
            return;
        // Through binoculars a small piece of the sea fills the view: half the triangles do.
        bool isNarrow = camera.FieldOfView < NarrowView;
        sea.GridResolution = isNarrow ? 128 : 254;
        sea.HasShortWaves = !isNarrow;
    }

    private void Apply(Sea sea, int level)
    {
        bool isRich = level >= 2;
        sea.HasShadows = level >= 3;
        sea.HasFoam = isRich;
        sea.GridResolution = isRich ? 254 : 128;
        sea.IsClear = isRich && Engine.Scenes.Loaded.Any(s => s.Name == SceneLoader.Harbour);
        sea.HasSunRays = isRich;
        sea.HasShortWaves = isRich;
        sea.DivesSoftly = level > 0;
        sea.Reflection = level > 0 ? SeaReflection.Scene : SeaReflection.Sky;
    }
}
