/*
 * Builds the border of a battle area as four child nodes, each with a box collider that blocks and
 * a thin mesh that is seen. Enclose turns each wall by a further quarter, moves it outward along
 * its own forward direction and gives it a mesh from Curtain. Each call adds four more walls, and
 * Color is read during the call, so it has to be set before.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Four walls that keep ships within a part of the map, and a low curtain of light that shows them.</summary>
public sealed class BattleRange : Component
{
    private const float WallThickness = 10,
        WallHeight = 60,
        CurtainHeight = 2.5f,
        DashPeriod = 400;

    public Color Color = Color.White;

    /// <param name="size">Along x and z, around the node.</param>
    public void Enclose(Vector2 size)
    {
        // For a size of 800 by 600, sides 0 and 2 are 800 long and 300 away, sides 1 and 3 are 600
        // long and 400 away.
        for (int side = 0; side < 4; side++)
        {
            (float length, float distance) = side % 2 == 0 ? (size.X, size.Y / 2) : (size.Y, size.X / 2);
            var wall = new Node("Wall", Node) { Layer = Node.Layer, LocalAngles = new Vector3(0, side * 90, 0) };
            // Forward depends on the angles set in the line above, so the turn has to come first.
            wall.LocalPosition = wall.Forward * distance;
            // The box reaches from 0 to 10 along the wall's z, with one face in the plane of the
            // curtain. The extra thickness at both ends makes neighbouring walls overlap, which
            // closes the corners.
            wall.Add(
                new BoxCollider
                {
                    Center = Vector3.UnitZ * (WallThickness / 2),
                    Size = new Vector3(length + 2 * WallThickness, WallHeight, WallThickness),
                }
            );
            MeshView view = wall.Add<MeshView>();
            view.Mesh = Curtain(length);
            view.Material = new Material("circle")
            {
                Transparent = true,
                TwoSided = true,
                CastsShadow = false,
                IsMirrored = false,
                Color = Color,
            };
        }
    }

    /// <summary>
    /// An upright rectangle standing on the node's height. The u coordinate grows by 1 per
    /// DashPeriod, so a length of 800 spans two periods and the pattern keeps its scale on walls of
    /// different length.
    /// </summary>
    private static Mesh Curtain(float length) =>
        new Mesh
        {
            Name = "Battle range",
            Positions =
            [
                new(-length / 2, 0, 0),
                new(length / 2, 0, 0),
                new(length / 2, CurtainHeight, 0),
                new(-length / 2, CurtainHeight, 0),
            ],
            Uvs = [new(0, 1), new(length / DashPeriod, 1), new(length / DashPeriod, 0), new(0, 0)],
            Triangles = [0, 1, 2, 0, 2, 3],
        }.Changed();
}
