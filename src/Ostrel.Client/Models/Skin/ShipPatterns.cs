using System.Collections.Concurrent;
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// The paint patterns of ships by name. "_Damaged" behind a name is the same paint after fires, "_Destroyed" a burnt-out wreck;
/// a name without a sheet, as "Default", is the plain paint.
/// </summary>
public sealed class ShipPatterns(ModelSheets sheets)
{
    private const string Damaged = "_Damaged",
        Destroyed = "_Destroyed";

    private readonly ConcurrentDictionary<string, Texture> _textures = new();
    private readonly ConcurrentDictionary<(string Name, float Length), Material> _materials = new();

    /// <summary>The paint of one ship. Equal ships in equal paint share it.</summary>
    public Material Paint(string name, ShipModel model) =>
        _materials.GetOrAdd(
            (name, model.Box.Size.Z),
            key =>
            {
                Material paint = ShipSkin.Plain.Copy();
                if (!HasPaint(name))
                    return paint;
                float height = model.Hull[0].Bounds.Max.Y + 0.4f;
                return paint
                    .Set("pattern", Texture(name))
                    .Set("patternCover", 1)
                    .Set("charring", name.EndsWith(Destroyed, StringComparison.Ordinal) ? 0.7f : 0)
                    .Set("patternArea", new Vector4(0.97f / key.Length, 0.9f / height, 0.5f, 0.9f));
            }
        );

    public Texture Texture(string name) => _textures.GetOrAdd(name, Draw);

    public bool Knows(string name) => sheets.Find("pattern", name) is not null;

    private bool HasPaint(string name) =>
        Knows(name) || name.EndsWith(Damaged, StringComparison.Ordinal) || name.EndsWith(Destroyed, StringComparison.Ordinal);

    private Texture Draw(string name)
    {
        float damage =
            name.EndsWith(Destroyed, StringComparison.Ordinal) ? 1
            : name.EndsWith(Damaged, StringComparison.Ordinal) ? 0.4f
            : 0;
        string plain = damage > 0 ? name[..name.LastIndexOf('_')] : name;
        return PatternTexture.Draw(sheets.Find("pattern", plain), name, damage);
    }
}
