/*
 * Turns the lines of an atlas file into sprites in three steps: style names are put into the
 * settings, the settings are spread into one set per picture, and each set fills in its own name
 * and values before the sprite is made. What goes wrong is added to the caller's problem list and
 * reading goes on, so one bad line doesn't cost the others. The local functions share that list,
 * the file and the assets.
 */
namespace Keel;

/// <summary>
/// Reads atlas files. A line is a picture: its name, its drawing (a path to an .svg, or "frame"), and settings, which are put
/// into the drawing. <c>sign=@glyphs/fire</c> puts in another drawing as a whole. <c>n=1..10</c> or <c>n=red|blue</c> makes a
/// picture for each value, with <c>{n}</c> in its name and its other settings.
/// </summary>
internal static class AtlasReader
{
    public static SpriteAtlas Read(ContentFile file, Assets assets, List<ContentProblem> problems)
    {
        var sprites = new List<AtlasSprite>();
        var names = new HashSet<string>(StringComparer.Ordinal);
        foreach (TreeLine line in TreeReader.Read(file, problems).Roots)
        {
            var settings = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
            // Style names are replaced before the spreading, so a style's value can itself be a
            // list. Of two settings with the same name, ignoring case, the later one counts.
            foreach (Setting setting in line.Settings)
                settings[setting.Name] = Resolve(TreeReader.Unquote(setting.Value), '$', assets.Style.Find, line.Place);
            foreach (Dictionary<string, string> values in Spread(settings))
            {
                string name = Resolve(line.Name, '{', values.GetValueOrDefault, line.Place);
                // Values are resolved one after another in the same dictionary, so a later one
                // sees the earlier ones already filled in. The name above was made from the values
                // as they were before this.
                foreach (string key in values.Keys.ToArray())
                    values[key] = Resolve(values[key], '{', values.GetValueOrDefault, line.Place);
                // A name is taken even if its picture then can't be made, so a second use is still
                // reported.
                if (!names.Add(name))
                    Report(line.Place, $"'{name}' is there twice");
                else if (Make(name, line, values) is { } sprite)
                    sprites.Add(sprite);
            }
        }
        return new SpriteAtlas(file.Key, sprites);

        AtlasSprite? Make(string name, TreeLine line, Dictionary<string, string> values)
        {
            string kind = Resolve(line.Kind ?? "", '{', values.GetValueOrDefault, line.Place);
            if (kind == "frame")
            {
                // Reading stops at the first setting a frame doesn't accept, so one problem is
                // reported and the line gives no sprite.
                var style = FrameStyle.Read(values, out string? problem);
                if (style is null)
                    Report(line.Place, problem!);
                return style is null ? null : new AtlasSprite(name, file.Key, style);
            }
            if (FindDrawing(kind, line.Place) is not { } drawing)
                return null;
            var inner = new Dictionary<string, ContentFile>(StringComparer.OrdinalIgnoreCase);
            // A missing part is reported, but the sprite is still made without it.
            foreach ((string key, string value) in values)
                if (value.StartsWith('@') && FindDrawing(value[1..], line.Place) is { } part)
                    inner.Add(key, part);
            var sprite = new AtlasSprite(name, file.Key, drawing, values, inner);
            // Pixels give no size of their own here: without a readable shape the size stays zero.
            // The sprite is returned all the same.
            if (sprite.IsPhoto && sprite.Size == default)
                Report(line.Place, $"'{name}' needs its size, as in shape=512,256: it is no vector drawing");
            return sprite;
        }

        ContentFile? FindDrawing(string path, Place place)
        {
            // With the same path in several formats, .svg wins over .webp, and .webp over .png.
            ContentFile? found =
                assets.Files.Find(path, ".svg", file) ?? assets.Files.Find(path, ".webp", file) ?? assets.Files.Find(path, ".png", file);
            if (found is null)
                Report(place, $"there is no drawing '{path}'");
            return found;
        }

        string Resolve(string text, char mark, Func<string, string?> find, Place place)
        {
            string resolved = Substitution.Replace(text, mark, find, out string? unknown);
            if (unknown is not null)
                Report(place, $"nothing is named '{unknown}'");
            return resolved;
        }

        void Report(Place place, string text) => problems.Add(new ContentProblem(place.File, place.Line, text));
    }

    /// <summary>One set of settings for each combination of values.</summary>
    private static IEnumerable<Dictionary<string, string>> Spread(Dictionary<string, string> settings)
    {
        // Spreads the first setting that has several values and leaves the others to the
        // recursion: n=1..2 with c=red|blue gives four sets.
        foreach ((string name, string value) in settings)
        {
            if (Values(value) is not { } each)
                continue;
            foreach (string one in each)
            foreach (Dictionary<string, string> rest in Spread(new(settings, StringComparer.OrdinalIgnoreCase) { [name] = one }))
                yield return rest;
            yield break;
        }
        // A copy, because the caller writes resolved values into the set it gets.
        yield return new(settings, StringComparer.OrdinalIgnoreCase);
    }

    /// <summary>
    /// Null means a plain value. Bars are tried first, and the recursion spreads the pieces again,
    /// so 1..3|5 gives 1, 2, 3 and 5. A range that runs backwards, such as 3..1, is empty and makes
    /// no picture.
    /// </summary>
    private static IEnumerable<string>? Values(string value)
    {
        if (value.Contains('|'))
            return value.Split('|');
        int dots = value.IndexOf("..", StringComparison.Ordinal);
        if (dots <= 0 || !int.TryParse(value[..dots], out int first) || !int.TryParse(value[(dots + 2)..], out int last))
            return null;
        return Enumerable.Range(first, Math.Max(0, last - first + 1)).Select(static n => n.ToString());
    }
}
