/*
 * Picks from a world the drawables that belong in one picture, sorts them, and draws neighbours
 * with the same mesh and material in one call. Collect filters by kind, layer and frustum, gives
 * each model a sort key and uploads the poses in sorted order. Draw walks that same order, so it
 * shows what the last Collect left and must come after it. The arrays are kept and refilled from
 * one picture to the next.
 */
using System.Numerics;

namespace Keel.Desktop;

/// <summary>
/// The models that one picture shows, in the order in which they are drawn: equal ones together, so that one call draws them all.
/// </summary>
internal sealed unsafe class ModelList : IDisposable
{
    private readonly uint _poses = Gl.NewBuffer();
    private Drawable[] _models = new Drawable[256];
    private Mesh[] _meshes = new Mesh[256];
    private ulong[] _keys = new ulong[256];
    /// <summary>
    /// After the sort, _order[i] is the slot in _models and _meshes of the i-th model to draw;
    /// those two arrays stay in the order of collection.
    /// </summary>
    private int[] _order = new int[256];
    private ModelPlace[] _places = new ModelPlace[256];
    private int _count;

    /// <summary>Called for the first model of each run of equal materials.</summary>
    public delegate void UseMaterial(Material material);

    public enum Kind
    {
        Solid,
        Transparent,

        /// <summary>The transparent ones that the water shows.</summary>
        Mirrored,
        Shadow,
    }

    public int Count => _count;

    public void Collect(GraphicsWorld world, Kind kind, uint layers, in Matrix4x4 view, Vector3 eye)
    {
        var frustum = new Frustum(view);
        // What has left the picture must not be held: a whole battle hangs on it.
        Array.Clear(_models, 0, _count);
        Array.Clear(_meshes, 0, _count);
        _count = 0;
        foreach (Drawable model in world.Drawables.Items)
        {
            Material material = model.Material;
            bool isOfKind = kind switch
            {
                Kind.Solid => !material.Transparent,
                Kind.Shadow => !material.Transparent && material.CastsShadow,
                Kind.Mirrored => material.Transparent && material.IsMirrored,
                _ => material.Transparent,
            };
            if (!isOfKind)
                continue;
            if ((layers >> model.Node.Layer & 1) == 0 || model.IsDestroyed)
                continue;
            if (model.MeshToDraw is not { Used: not 0, Triangles.Length: > 0 } mesh)
                continue;
            model.Place(mesh);
            if (!frustum.Touches(model.Center, model.Radius))
                continue;
            if (kind != Kind.Shadow)
                model.MarkSeen();
            // Solid models sort by material first and mesh second: material 2 with mesh 5 gives
            // 0x2_0000_0005. The cast to uint keeps a negative mesh id from spilling into the
            // material's half.
            Add(
                model,
                mesh,
                kind is Kind.Transparent or Kind.Mirrored ? FarFirst(model.Center, eye) : (ulong)material.Id << 32 | (uint)mesh.Id
            );
        }
        Array.Sort(_keys, _order, 0, _count);
        Upload();
    }

    public void Draw(UseMaterial use)
    {
        Material? last = null;
        for (int first = 0, next; first < _count; first = next)
        {
            Material material = _models[_order[first]].Material;
            Mesh mesh = _meshes[_order[first]];
            next = first + 1;
            // Only neighbours join, so transparent models keep their order by distance. Meshes A,
            // A, B of one material give the draws (0, 2) and (2, 1).
            while (next < _count && _meshes[_order[next]] == mesh && _models[_order[next]].Material == material)
                next++;
            if (material != last)
                use(material);
            last = material;
            GpuMesh.Of(mesh).Draw(_poses, first, next - first);
        }
    }

    public void Dispose() => Gl.DeleteBuffer(_poses);

    private void Add(Drawable model, Mesh mesh, ulong key)
    {
        // The five arrays share their indices, so they have to grow together.
        if (_count == _models.Length)
        {
            int size = _count * 2;
            Array.Resize(ref _models, size);
            Array.Resize(ref _meshes, size);
            Array.Resize(ref _keys, size);
            Array.Resize(ref _order, size);
            Array.Resize(ref _places, size);
        }
        _models[_count] = model;
        _meshes[_count] = mesh;
        _keys[_count] = key;
        _order[_count] = _count;
        _count++;
    }

    private void Upload()
    {
        for (int i = 0; i < _count; i++)
            _places[i] = new ModelPlace(_models[_order[i]].World);
        // Room for at least one place is uploaded, even for an empty list; _places starts with 256
        // and only grows.
        Gl.BindBuffer(Gl.ArrayBuffer, _poses);
        fixed (ModelPlace* first = _places)
            Gl.BufferData(Gl.ArrayBuffer, Math.Max(_count, 1) * sizeof(ModelPlace), first, Gl.StreamDraw);
    }

    /// <summary>
    /// The bits of floats that aren't negative rise with their value, so subtracting them puts the
    /// far ones first: a squared distance of 4 gives 0xBF7FFFFF, one of 1 gives 0xC07FFFFF.
    /// </summary>
    private static ulong FarFirst(Vector3 center, Vector3 eye) =>
        uint.MaxValue - BitConverter.SingleToUInt32Bits(Vector3.DistanceSquared(center, eye));
}
