/*
 * Lays the sprites of an atlas out in a grid under the given screen node. Each sprite gets a
 * square box holding its picture, with its name as a label. Box, picture and letter sizes all
 * follow from one cell size, which depends on the number of sprites.
 */
using System.Numerics;
using Keel;

/// <summary>All pictures of an atlas with their names, for looking them over.</summary>
internal static class AtlasSheet
{
    public static void Show(SpriteAtlas atlas, Node screen)
    {
        Widget sheet = Add<Widget>(screen, "Sheet", Vector2.Zero);
        sheet.Stretch = new Vector2(40);
        // With 100 sprites the root of 190 is 13.8, so 14 columns; whole-number division then
        // gives 3184 / 14 = 227 for a cell. Ten sprites make 5 columns, and their 636 is cut to
        // 260.
        int columns = (int)MathF.Ceiling(MathF.Sqrt(atlas.Sprites.Count * 1.9f));
        float cell = Math.Min(260, (3264 - 80) / columns);
        sheet.Node.Add<Grid>(g => (g.Cell, g.Columns, g.Align) = (new Vector2(cell, cell), columns, Pivot.Center));
        foreach (AtlasSprite sprite in atlas.Sprites)
        {
            // The longer side of a picture takes at most 62 % of the cell, and small sprites grow
            // no more than 1.5 times.
            Widget box = Add<Widget>(sheet.Node, sprite.Name, new Vector2(cell));
            Sprite picture = Add<Sprite>(
                box.Node,
                "Picture",
                sprite.Size * Math.Min(1.5f, cell * 0.62f / Math.Max(sprite.Size.X, sprite.Size.Y))
            );
            picture.Name = sprite.Name;
            picture.Atlas = atlas.Name;
            picture.Node.LocalPosition = new Vector3(0, cell * 0.1f, 0);
            Label name = Add<Label>(box.Node, "Name", new Vector2(cell - 12, cell * 0.2f));
            name.Text = sprite.Name;
            name.FontSize = cell * 0.1f;
            name.Color = new Color(0.66f, 0.74f, 0.81f);
            name.Node.LocalPosition = new Vector3(0, -cell * 0.37f, 0);
        }
    }

    private static T Add<T>(Node parent, string name, Vector2 size)
        where T : Widget, new() => new Node(name, parent).Add<T>(w => w.Size = size);
}
