using SDL;
using static SDL.SDL3;

namespace Keel.Desktop;

/// <summary>SDL's sound system runs for as long as somebody uses it. SDL doesn't guard its start against other threads.</summary>
internal static class SdlAudio
{
    private static readonly Lock s_lock = new();

    /// <summary>False if there is none; else <see cref="Leave"/> must follow.</summary>
    public static bool Enter()
    {
        lock (s_lock)
            return SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    public static void Leave()
    {
        lock (s_lock)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
