namespace Keel;

/// <summary>Effects are trees of nodes: these reach all particles of one.</summary>
public static class EffectControl
{
    public static void PlayEffects(this Node node)
    {
        foreach (Particles p in node.AllBelow<Particles>())
            p.Play();
    }

    public static void StopEffects(this Node node)
    {
        foreach (Particles p in node.AllBelow<Particles>())
            p.Stop();
    }

    public static void ClearEffects(this Node node)
    {
        foreach (Particles p in node.AllBelow<Particles>())
            p.Clear();
    }

    /// <summary>True while any of them still shows something.</summary>
    public static bool HasLiveEffects(this Node node)
    {
        foreach (Particles p in node.AllBelow<Particles>())
            if (p.IsAlive)
                return true;
        return false;
    }
}
