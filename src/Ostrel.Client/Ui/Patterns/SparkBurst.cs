/*
 * Play spawns a ring of sparks under its own node, and Throw sends each one outward with a random
 * reach and tint.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Throws sparks in all directions.</summary>
public sealed class SparkBurst : Component
{
    private const int Count = 28;

    public Template Spark = null!;
    public float Seconds = 0.45f;

    /// <param name="color">The sparks lie between it and white.</param>
    public void Play(Color color)
    {
        Node.Active = true;
        // Angles step evenly round the circle: of 28 sparks, number 7 gets a quarter turn and
        // flies along Y.
        for (int i = 0; i < Count; i++)
            Throw(Spark.Spawn(Node), MathF.Tau * i / Count, color);
    }

    private void Throw(Node spark, float angle, Color color)
    {
        float distance = 600 + (700 * Random.Shared.NextSingle());
        spark.Need<Widget>().Color = Color.Mix(color, Color.White, Random.Shared.NextSingle());
        spark.Need<TweenPosition>().Go(Vector3.Zero, new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0) * distance, Seconds);
    }
}
