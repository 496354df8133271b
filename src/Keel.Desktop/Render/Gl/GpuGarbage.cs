using System.Collections.Concurrent;

namespace Keel.Desktop;

/// <summary>
/// Meshes and textures end when nobody holds them any more; what they had on the card is freed here, on the window's thread.
/// </summary>
internal static class GpuGarbage
{
    private static readonly ConcurrentQueue<Action> s_waiting = new();

    public static void Add(Action free) => s_waiting.Enqueue(free);

    public static void Free()
    {
        while (s_waiting.TryDequeue(out Action? free))
            free();
    }
}
