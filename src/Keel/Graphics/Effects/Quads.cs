using System.Numerics;

namespace Keel;

/// <summary>Meshes of small squares that face the camera: their shader moves each corner aside from the square's middle.</summary>
internal static class Quads
{
    public static void Resize(Mesh mesh, int count)
    {
        mesh.Positions = new Vector3[count * 4];
        mesh.Normals = new Vector3[count * 4];
        mesh.Uvs = new Vector2[count * 4];
        mesh.Colors = new uint[count * 4];
        mesh.Triangles = new int[count * 6];
        for (int i = 0; i < count; i++)
        {
            (mesh.Uvs[i * 4], mesh.Uvs[i * 4 + 1], mesh.Uvs[i * 4 + 2], mesh.Uvs[i * 4 + 3]) = (new(0, 0), new(1, 0), new(1, 1), new(0, 1));
            ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
            for (int c = 0; c < 6; c++)
                mesh.Triangles[i * 6 + c] = i * 4 + corners[c];
        }
    }

    /// <param name="across">From the middle to the right edge, on the screen.</param>
    /// <param name="extra">Handed to the shader with each corner.</param>
    public static void Set(Mesh mesh, int index, Vector3 middle, Vector2 across, float extra, uint color)
    {
        int at = index * 4;
        var up = new Vector2(-across.Y, across.X);
        mesh.Normals[at] = new Vector3(-across + up, extra);
        mesh.Normals[at + 1] = new Vector3(across + up, extra);
        mesh.Normals[at + 2] = new Vector3(across - up, extra);
        mesh.Normals[at + 3] = new Vector3(-across - up, extra);
        for (int i = at; i < at + 4; i++)
        {
            mesh.Positions[i] = middle;
            mesh.Colors[i] = color;
        }
    }
}
