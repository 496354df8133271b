/*
 * Gathers one language's column from the tab-separated tables in texts into a single dictionary
 * and hands it to the engine. It also tells the engine's assets which text names count as known.
 */
using Keel;

/// <summary>Reads the texts of one language straight from content/texts, without a game around it.</summary>
internal static class TextFiles
{
    public static void Load(Engine engine, string language)
    {
        var texts = new Dictionary<string, string>();
        foreach (ContentFile file in engine.Assets.Files.All.Where(f => Path.GetDirectoryName(f.Path) == "texts"))
        {
            string[][] lines = [.. file.ReadText().Split('\n').Where(l => l.Length > 0 && l[0] != '#').Select(l => l.Split('\t'))];
            // The first line that is neither empty nor a # comment names the columns.
            int column = Array.IndexOf(lines[0], language);
            if (column < 0)
                throw new ArgumentException($"{file.Path} has no language '{language}'");
            // If a key occurs twice, the first one read stays.
            foreach (string[] cells in lines.Skip(1))
                texts.TryAdd(cells[0], cells[column].Replace("\\n", "\n"));
        }
        engine.Texts.Replace(language, texts, tag: language == "tw" ? "zh-TW" : language);
        // Text without letters, such as "12/30", passes without being a key.
        engine.Assets.KnownNames["text"] = text => texts.ContainsKey(text) || !text.Any(char.IsLetter);
    }
}
