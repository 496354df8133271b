using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

/// <summary>Looks around in a test battle as a player does: with the mouse.</summary>
internal static class Lookout
{
    extension(TestBattle battle)
    {
        public GameCameraController Rig => battle.Engine.Singles.Need<GameCameraController>();

        public Camera Eye => battle.Engine.Graphics.MainCamera!;

        public float ViewYaw => Angles.Difference(0, Angles.FromRotation(battle.Eye.Node.Rotation).Y);

        /// <summary>Moves the mouse by so many pixels, y up, in one frame.</summary>
        public void MoveMouse(float x, float y = 0)
        {
            battle.Engine.Input.Update([], motion: new Vector2(x, -y));
            battle.Play(1.0 / 60);
            battle.Engine.Input.Update([]);
        }

        /// <summary>Outside the sniper view.</summary>
        public void TurnViewTo(float yaw)
        {
            float before = battle.ViewYaw;
            battle.MoveMouse(1);
            battle.MoveMouse(Angles.Difference(battle.ViewYaw, yaw) / Angles.Difference(before, battle.ViewYaw));
        }

        /// <summary>Waits until the zoom has settled.</summary>
        public void ToggleSniper()
        {
            SniperViewController.Instance!.OnSniperButtonClicked();
            battle.Play(2);
        }
    }

    public static Vector3 At(float bearing, float distance) => Vector3.Transform(Vector3.UnitZ * distance, Angles.ToRotation(0, bearing));
}
