/*
 * Checks what the player sees behind the hub: the ship in his harbour and the camera that circles
 * it. The tests steer the camera through its fields, raised gestures, menus or notifications, play
 * on until it has settled, and then compare its place with the ship, the land or the window. The
 * port, its camera and its ship are real and shared within a test, so each step starts from where
 * the last one left the view.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Tests.Hub;

public sealed class HarbourViewTests : IDisposable
{
    private readonly PlayedPort _port = new();

    private Engine Engine => _port.Game.Engine;

    private static CameraSwipe View => UIBackgroundScene.Instance!.CS;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void Small_ships_and_large_ones_fill_the_middle_of_every_window()
    {
        (View.CameraAutoRotate, View.mouseX) = (false, -125);
        Camera camera = View.Node.Need<Camera>();
        foreach (string name in new[] { "UB-48", "Midway" })
        {
            _port.Give(name);
            foreach (float width in new[] { 1200, 1600, 2100 })
            {
                // Screen and window change together, since the projection and the layout of the
                // hub must agree on the size.
                Engine.Graphics.ScreenSize = Engine.Ui.WindowSize = new Vector2(width, 900);
                Engine.Play(seconds: 2);
                DisplayShip ship = _port.InHarbour!;
                float stern = Across(ship.Hull.Min.Z),
                    bow = Across(ship.Hull.Max.Z);

                // The ship's length on screen has a limit that grows with the window until it
                // reaches 1100: 620 at a width of 1200, 1020 at 1600, and 1100 at 2100.
                Assert.InRange(bow - stern, 500, Math.Min(width - 580, 1100));
                // Half of bow plus stern minus width is how far the ship's middle lies from the
                // window's. With 300 and 900 in a window of 1200 it is 0.
                Assert.InRange((bow + stern - width) / 2, -30, 30);

                float Across(float along) => camera.WorldToScreen(ship.Node.WorldPose.ToOutside(new Vector3(0, 0, along))).X;
            }
        }
    }

    [Fact]
    public void However_the_player_drags_and_zooms_the_camera_stays_out_of_land_water_and_ship()
    {
        var land = new LandForm();
        // The fixed seed repeats the same drags in each run, so a failure can be played again.
        var random = new Random(1);
        foreach (string name in new[] { "UB-48", "Yamato", "Midway" })
        {
            _port.Give(name);
            Engine.Play(seconds: 3);
            DisplayShip ship = _port.InHarbour!;
            for (int i = 0; i < 300; i++)
            {
                Engine.Input.Gestures.Swiped.Raise(new Swipe(default, default, new Vector2(random.Next(-300, 300), random.Next(-60, 90))));
                // Turns the wheel at every twentieth drag, by turns one way and the other: 30 at
                // 0, -30 at 20, 30 at 40.
                if (i % 20 == 0)
                    Engine.Input.Gestures.WheelTurned.Raise(i % 40 == 0 ? 30 : -30);
                Engine.Play(seconds: 0.05, frameLength: 0.05);

                Vector3 at = View.Node.Position,
                    aboard = ship.ToOwn(at);
                Assert.True(at.Y > 0.3f && land.HeightAt(at.X, at.Z) < 0, $"{at} is not over the water");
                // Clamp gives back a point within the hull's box unchanged. A different result
                // therefore means that the camera is outside the ship.
                Assert.NotEqual(aboard, Vector3.Clamp(aboard, ship.Hull.Min, ship.Hull.Max));
            }
        }
    }

    [Fact]
    public void A_cleared_screen_shows_the_blurred_harbour_and_then_only_what_showed_before()
    {
        BlurEffect blur = View.Node.Need<BlurEffect>();
        // Opens a menu before the screen is cleared, so that there is something hidden already.
        // Face must stay hidden when the rest comes back.
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.BuySeatPanel);

        MainScene.Instance!.SetingSomeUIStatus(false);
        Assert.True(blur.Enabled);
        Assert.DoesNotContain(_port.Hub.AllBelow<Label>(), label => label.IsShown);

        MainScene.Instance.SetingSomeUIStatus(true);
        Assert.Equal((false, true, false), (blur.Enabled, _port.Shows("GameTopBar"), _port.Shows("Face")));
    }

    [Fact]
    public void The_harbour_makes_way_for_a_battle_behind_a_picture_of_itself()
    {
        // The scene needs a file of its own, or there would be nothing to load under this name.
        Engine.Assets.Files.AddText("scenes/Strait.tree", "Strait");
        Picture picture = MainScene.Instance!.BgScreenShot;

        MainScene.Instance.ShowBgScreenShot("Strait");

        // The picture is checked once the harbour is gone and before the battle scene is awaited,
        // the time in which it has to stand in for the view.
        _port.Game.PlayUntil(() => UIBackgroundScene.Instance is null);
        Assert.Equal((int)Engine.Graphics.ScreenSize.X, picture.Texture!.Width);
        _port.Game.PlayUntil(() => Engine.Scenes.Main.Name == "Strait");
    }

    [Fact]
    public void The_view_swings_the_short_way_to_a_weapon_and_back_to_the_ship_when_there_is_none()
    {
        // Adds three full turns, 1080 degrees, to the yaw. A turn that ignored them would swing
        // the view round several times, and the range of 180 degrees below would catch it.
        View.mouseX += 3 * 360;
        Engine.Play(seconds: 2);
        (float yaw, float whole) = (View.mouseX, View.Distance);

        NotificationCenter.DefaultCenter.PostNotification("ChangeLookAtShipComponentNotify", "gun");
        Engine.Play(seconds: 3);
        Assert.InRange(View.mouseX - yaw, -180, 180);
        Assert.InRange(Vector3.Distance(View.ShipPosition, _port.InHarbour!.PlaceOf("gun")!.Value), 0, 0.05);

        // There is no such part to look at, so the distance must return to near that for the whole
        // ship, measured before the gun was chosen.
        NotificationCenter.DefaultCenter.PostNotification("ChangeLookAtShipComponentNotify", "mine");
        Engine.Play(seconds: 2);
        Assert.InRange(View.Distance / whole, 0.8, 1.4);
    }
}
