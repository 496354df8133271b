namespace Orvanta.Common;

public static class GameConstants
{
    public const string Version = "";
    public const string ProtocolVersion = "122";
    public const string Revision = "";
    public const float FIXED_SCREEN_HEIGHT = 768;
    public const int SWALLOW_MASK_DEPTH = 2048;

    private static readonly ProgramValue<string> s_channel = new("Apple");
    private static readonly ProgramValue<Func<(int Width, int Height)>> s_screen = new(static () => (0, 0));

    /// <summary>The server tag of the build: the server list and analytics use it.</summary>
    public static string Channel
    {
        get => s_channel.Value;
        set => s_channel.Value = value;
    }

    /// <summary>Returns the window's size in pixels; the window sets it.</summary>
    public static Func<(int Width, int Height)> Screen
    {
        get => s_screen.Value;
        set => s_screen.Value = value;
    }

    public static int PHYSICS_SCREEN_HEIGHT => GetPhysicalScreenHeight(Screen().Height);

    public static int PHYSICS_SCREEN_WIDTH
    {
        get
        {
            (int width, int height) = Screen();
            return height == 0 ? 0 : width * GetPhysicalScreenHeight(height) / height;
        }
    }

    /// <summary>The height used for layout: halved until it lies between 630 and 780, else 768.</summary>
    public static int GetPhysicalScreenHeight(int height)
    {
        while (height > 780)
            height /= 2;
        return height < 630 ? 768 : height;
    }
}
