namespace Ostrel.Client.App;

/// <summary>
/// Which files of the content folder the game opens. Packages leave the others out, and so does a game in the source tree: thus
/// its tests would miss a file that a packaged game lacks.
/// </summary>
public static class GameContent
{
    /// <param name="path">Below the folder, with slashes.</param>
    public static bool IsOpened(string path) =>
        path.Split('/') switch
        {
            ["tables", "ships.tsv" or "battle_fields.tsv" or "battle_starts.tsv"] or ["sounds", "music.txt"] => true,
            // These are compiled into tables, clips and the program.
            ["shaders" or "sounds" or "tables" or "texts", ..] => false,
            // The game's own scenes lie at the top; pictures are taken from the others.
            ["scenes", _, _, ..] => false,
            _ => true,
        };
}
