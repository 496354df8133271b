/*
 * Turns the particles that a camera sees into textured quads and draws them over the solid
 * picture. The constructor records the vertex layout and fills an index buffer that never changes.
 * Draw lets a selection kept for each camera choose the particles, has SetQuad write four corners
 * for each, uploads these and issues the call. The corner array is shared by all cameras and
 * overwritten by each Draw, so draws must follow one another on the thread that owns the GL
 * context.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Keel.Desktop;

/// <summary>Draws all particles in one call. Their alpha is premultiplied, so smoke and light mix in any order of depth.</summary>
internal sealed unsafe class ParticlePass : IDisposable
{
    /// <summary>
    /// Sets the size of the corner array and the index buffer alike: 32768 corners and 49152
    /// indices.
    /// </summary>
    private const int MostQuads = 8192;

    private readonly ShaderLibrary _shaders;
    private readonly SharedTextures _shared;

    /// <summary>For the picture itself and for what the sea mirrors of it.</summary>
    private readonly ConditionalWeakTable<Camera, ParticleSelection[]> _selections = [];

    private readonly Corner[] _corners = new Corner[MostQuads * 4];
    private readonly uint _array = Gl.NewVertexArray(),
        _vertices = Gl.NewBuffer(),
        _indices = Gl.NewBuffer();
    /// <summary>
    /// Stays 0 until the first particles are drawn, since painting the atlas takes work.
    /// </summary>
    private uint _atlas;

    public ParticlePass(ShaderLibrary shaders, SharedTextures shared)
    {
        (_shaders, _shared) = (shaders, shared);
        Gl.BindVertexArray(_array);
        Gl.BindBuffer(Gl.ArrayBuffer, _vertices);
        // Each part is a Vector4 of 16 bytes, so part 3 starts at byte 48. The order of Corner's
        // fields has to match the shader's inputs.
        for (uint part = 0; part < 5; part++)
        {
            Gl.EnableVertexAttribArray(part);
            Gl.VertexAttribPointer(part, 4, Gl.Float, 0, sizeof(Corner), (void*)(part * 16));
        }
        ReadOnlySpan<int> quad = [0, 1, 2, 0, 2, 3];
        int[] indices = new int[MostQuads * 6];
        // Quad 1 gets the indices 4, 5, 6, 4, 6, 7: for i = 7 that is 7 / 6 * 4 + quad[1] = 5.
        for (int i = 0; i < indices.Length; i++)
            indices[i] = i / 6 * 4 + quad[i % 6];
        // The vertex array remembers this binding, so it must be bound here; Draw then needs only
        // the array.
        Gl.BindBuffer(Gl.ElementArrayBuffer, _indices);
        fixed (int* first = indices)
            Gl.BufferData(Gl.ElementArrayBuffer, indices.Length * sizeof(int), first, Gl.StaticDraw);
        Gl.BindVertexArray(0);
    }

    /// <summary>The inputs of particle.vert.</summary>
    private readonly record struct Corner(Vector4 Place, Vector4 Picture, Vector4 Color, Vector4 Across, Vector4 Look);

    /// <param name="share">How much of the quality level's budget this picture gets.</param>
    public void Draw(GraphicsWorld world, Camera camera, in PictureView view, float pixelsHigh, float share = 1)
    {
        if (world.Particles.Count == 0)
            return;
        // The table holds its cameras weakly, so a selection doesn't keep a camera alive.
        ParticleSelection[] selections = _selections.GetValue(camera, static _ => [new ParticleSelection(), new ParticleSelection()]);
        ReadOnlySpan<SeenParticle> seen = selections[share < 1 ? 1 : 0]
            .Choose(
                world.Particles,
                camera.Engine.Time.Now,
                view.ViewProjection,
                camera.Projection,
                pixelsHigh,
                view.Layers,
                Budget(world.Quality) * share
            );
        if (seen.IsEmpty)
            return;
        // What is too much is dropped from the front: of 10000 particles the first 1808 go.
        seen = seen[Math.Max(seen.Length - MostQuads, 0)..];
        Pose eye = camera.Node.WorldPose;
        Vector3 right = camera.Node.Right,
            up = camera.Node.Up;
        for (int i = 0; i < seen.Length; i++)
            SetQuad(_corners.AsSpan(i * 4, 4), seen[i], world.Particles.Items[seen[i].Index], eye.Position, right, up);

        if (_atlas == 0)
            _atlas = ParticleAtlas.NewTexture();
        ShaderProgram program = _shaders.Get("particle");
        program.Use();
        _shared.Bind(program);
        program.SetTexture("atlas", _atlas);
        Gl.Enable(Gl.DepthTest);
        // Solid things still hide particles, but particles don't hide one another by depth.
        Gl.DepthMask(0);
        Gl.Disable(Gl.CullFaceCap);
        Gl.Enable(Gl.Blend);
        // The colour is added as it is and alpha says how much of the background goes: alpha 0
        // only adds light, alpha 1 covers.
        Gl.BlendFunc(Gl.One, Gl.OneMinusSrcAlpha);
        Gl.BindVertexArray(_array);
        Gl.BindBuffer(Gl.ArrayBuffer, _vertices);
        fixed (Corner* first = _corners)
            Gl.BufferData(Gl.ArrayBuffer, seen.Length * 4 * sizeof(Corner), first, Gl.StreamDraw);
        Gl.DrawElementsInstanced(Gl.Triangles, seen.Length * 6, Gl.UnsignedInt, null, 1);
        // Blending, culling and depth writes go back to what solid drawing needs; the depth test
        // stays on.
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.CullFaceCap);
        Gl.DepthMask(1);
    }

    public void Dispose()
    {
        Gl.DeleteVertexArray(_array);
        Gl.DeleteBuffer(_vertices);
        Gl.DeleteBuffer(_indices);
        Gl.DeleteTexture(_atlas);
    }

    private static float Budget(QualityLevel quality) =>
        quality switch
        {
            QualityLevel.Low => 3,
            QualityLevel.Medium => 8,
            _ => 24,
        };

    private static void SetQuad(Span<Corner> corners, in SeenParticle seen, in Particle particle, Vector3 eye, Vector3 right, Vector3 up)
    {
        Particles emitter = particle.Emitter;
        // Rests on the order of the enum: Foam and the shapes after it lie flat in the world's XZ
        // plane, the others face the camera.
        bool isFlat = emitter.Shape >= ParticleShape.Foam;
        if (isFlat)
            (right, up) = (Vector3.UnitX, Vector3.UnitZ);
        (float sin, float cos) = MathF.SinCos(particle.Turn + particle.Spin * seen.Age);
        float length = 1;
        if (emitter.Stretch > 0)
        {
            // Sparks point along their flight; jets and flames keep pointing the way they were thrown.
            Vector3 way =
                emitter.Shape == ParticleShape.Spot && particle.Speed > 0
                    ? Vector3.Normalize(particle.PositionAt(seen.Age + 0.02f) - seen.Position + particle.Direction * 1e-4f)
                    : particle.Direction;
            // The small addend keeps the division below defined when the way points straight at
            // the eye; the quad then stands upright and unstretched.
            var onScreen = new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, up) + 1e-4f);
            float visible = onScreen.Length();
            (sin, cos) = (-onScreen.X / visible, onScreen.Y / visible);
            // Stretch counts only as far as the way is seen from the side: with a stretch of 3 and
            // half of it visible, the length is 2.
            length = float.Lerp(1, emitter.Stretch, visible);
        }
        // For stretched particles sin is -x and cos is y of the way on screen, so along becomes
        // right * x + up * y and follows it.
        Vector3 across = right * cos + up * sin,
            along = up * cos - right * sin;
        // A rank of 0 burns for 1.25 times Burns, a rank of 1 for half of it. Without Burns the
        // test fails before the division, and heat is 0. Heat falls from 1.55 at the start to 0.38
        // when half is left.
        float part = seen.Age / particle.Life,
            // Some go out sooner, so that soot hangs between the flames.
            burnt = emitter.Burns * (1.25f - particle.Rank * 0.75f),
            left = part < burnt ? 1 - part / burnt : 0,
            // White for a moment, dull red for long.
            heat = left * (0.65f + left * left * left * 0.9f);
        // Drawn nearer than it is, so that waves don't cut what lies on them, nor a deck the fire that burns on it.
        float nearer = isFlat
            ? MathF.Min(0.18f / (MathF.Abs(eye.Y) + 0.01f), 0.2f)
            : MathF.Min(seen.Radius * 0.6f / Vector3.Distance(eye, seen.Position), 0.5f);
        // What is in the air thins out towards the water, where the sea would cut it off in a line.
        float softness =
            isFlat || particle.Start.Y + (emitter.Follows ? emitter.Node.Position.Y : 0) < -0.4f ? 0 : 4 / MathF.Min(seen.Radius, 2.5f);
        // The sign carries a second fact to the shader in the same number; the size stays as it
        // was.
        if (emitter.Shape is ParticleShape.Spray or ParticleShape.Flame)
            softness = -softness;
        ParticleAtlas.Cell cell = ParticleAtlas.CellOf(emitter.Shape, particle.Variant);
        var look = new Vector4(along, softness);
        float bright = isFlat || emitter.Glow > 0 ? 1 : 1 + particle.Sunlit * 0.3f;
        Vector4 color = seen.Color.ToVector() * new Vector4(bright, bright, bright, 1);
        for (int i = 0; i < 4; i++)
        {
            // Runs round the quad: (-1, -1), (1, -1), (1, 1), (-1, 1). The index buffer counts on
            // this order, with corners 0 and 2 shared by both triangles.
            var corner = new Vector2(i is 1 or 2 ? 1 : -1, i < 2 ? -1 : 1);
            corners[i] = new Corner(
                new Vector4(seen.Position + (across * corner.X + along * (corner.Y * length)) * seen.Radius, nearer),
                new Vector4(cell.Middle + corner * ParticleAtlas.Reach, cell.Erosion * part * part, heat),
                color,
                new Vector4(across, emitter.Glow),
                look
            );
        }
    }
}
