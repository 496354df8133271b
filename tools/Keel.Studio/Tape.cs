namespace Keel.Studio;

/// <summary>What is recorded: two channels of equal length.</summary>
public sealed class Tape(int length)
{
    /// <summary>Samples a second.</summary>
    public const int Rate = 44100;

    public float[] Left { get; } = new float[length];

    public float[] Right { get; } = new float[length];

    public int Length => Left.Length;

    /// <summary>The largest swing on either channel.</summary>
    public float Peak => MathF.Max(Left.Max(MathF.Abs), Right.Max(MathF.Abs));

    public static int Samples(double seconds) => (int)Math.Ceiling(seconds * Rate);

    /// <summary>Adds one channel at a place between left (-1) and right (1).</summary>
    public void Mix(ReadOnlySpan<float> samples, float volume, float pan, int start = 0)
    {
        (float right, float left) = MathF.SinCos((pan + 1) * MathF.PI / 4);
        for (int i = 0; i < samples.Length && start + i < Length; i++)
        {
            Left[start + i] += samples[i] * volume * left;
            Right[start + i] += samples[i] * volume * right;
        }
    }

    public void Amplify(float gain)
    {
        for (int i = 0; i < Length; i++)
            (Left[i], Right[i]) = (Left[i] * gain, Right[i] * gain);
    }

    /// <summary>Makes the loudest moment as loud as it may be. What sticks out of the rest is pressed down, not cut.</summary>
    public void Master(float loudness)
    {
        double power = 0;
        for (int i = 0; i < Length; i++)
            power += Left[i] * Left[i] + Right[i] * Right[i];
        float gain = loudness / MathF.Max((float)Math.Sqrt(power / Length / 2), 1e-6f);
        for (int i = 0; i < Length; i++)
        {
            Left[i] = MathF.Tanh(Left[i] * gain) * 0.97f;
            Right[i] = MathF.Tanh(Right[i] * gain) * 0.97f;
        }
    }
}
