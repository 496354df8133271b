using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Plays the effects of a battle with their sounds. One hidden copy of an effect emits all its runs, so playing makes no nodes,
/// and without a window it does next to nothing. A scene that has none gets one at first use.
/// </summary>
[Single]
public sealed class BattleEffects : Component
{
    /// <summary>The calibre whose effects have size 1, in millimetres.</summary>
    private const float StandardCalibre = 203;

    private readonly Template?[] _templates = new Template?[Enum.GetValues<Effect>().Length];
    private readonly Emitters?[] _emitters = new Emitters?[Enum.GetValues<Effect>().Length];

    private sealed record Emitters(Particles[] Particles, EffectSound[] Sounds, EffectFlash? Flash);

    private static BattleEffects Current => Engine.Current.Singles.Get<BattleEffects>() ?? new Node("BattleEffects").Add<BattleEffects>();

    private FlashLights Lights => field ??= Node.Add<FlashLights>();

    /// <summary>The size of the muzzle flash, tracer, splash and hit of a gun, from its calibre in millimetres.</summary>
    public static float SizeOf(float calibre) => MathF.Pow(Math.Clamp(calibre, 20, 520) / StandardCalibre, 0.8f);

    public static void Play(Effect effect, Vector3 position, float size = 1) => Play(effect, position, Quaternion.Identity, size);

    /// <summary>Plays an effect where a node is now, along its direction.</summary>
    public static void Play(Effect effect, Node at, float size = 1) => Play(effect, at.Position, at.Rotation, size);

    public static void Play(Effect effect, Vector3 position, Quaternion rotation, float size = 1)
    {
        Engine engine = Engine.Current;
        if (engine.Graphics.IsDrawn || engine.Sound.Output is not null)
            Current.Emit(effect, new Pose(position, rotation, new Vector3(size)));
    }

    /// <summary>Gives a node a child that shows an effect while it is active.</summary>
    public static Node Attach(Effect effect, Node to, float size = 1)
    {
        Node node = Current.TemplateOf(effect)?.Spawn(to) ?? new Node("", to);
        node.Name = effect.ToString();
        node.LocalScale = new Vector3(size);
        return node;
    }

    /// <summary>Loads all effects and draws some out of sight while the loading screen still shows, so that no first shot stalls.</summary>
    protected override void OnStarted()
    {
        if (!Engine.Graphics.IsDrawn)
            return;
        foreach (Effect effect in Enum.GetValues<Effect>())
        foreach (EffectSound sound in EmittersOf(effect).Sounds)
            Engine.Assets.Get<SoundClip>(sound.Clip);
        new Node("Warm-up", Node).Add<ShaderWarmUp>();
    }

    protected override void OnDestroyed() => Engine.Graphics.Particles.Clear();

    private void Emit(Effect effect, in Pose pose)
    {
        Emitters emitters = EmittersOf(effect);
        foreach (Particles particles in emitters.Particles)
            particles.Emit(pose);
        foreach (EffectSound sound in emitters.Sounds)
            sound.PlayAt(pose.Position, pose.Scale.Y);
        if (emitters.Flash is { } flash)
            Lights.Show(flash, flash.Node.WorldPose.Within(pose));
    }

    private Template? TemplateOf(Effect effect) => _templates[(int)effect] ??= Engine.Assets.Template($"FX/{effect}");

    private Emitters EmittersOf(Effect effect)
    {
        if (_emitters[(int)effect] is { } known)
            return known;
        var holder = new Node(effect.ToString(), Node, active: false);
        TemplateOf(effect)?.Spawn(holder);
        return _emitters[(int)effect] = new Emitters(
            [.. holder.AllBelow<Particles>()],
            [.. holder.AllBelow<EffectSound>()],
            holder.GetBelow<EffectFlash>()
        );
    }
}
