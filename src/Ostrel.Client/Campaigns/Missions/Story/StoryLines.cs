namespace Ostrel.Client.Campaigns;

/// <summary>The moments at which a battle tells its story. The names stand in the table of lines.</summary>
public enum StoryDialogType
{
    start,
    complete,
    fail,
    wave_start,
    wave_end,
}

/// <summary>One line of a story.</summary>
/// <param name="NpcName">Names the speaker's text and portrait.</param>
/// <param name="Text">A text key.</param>
public sealed record DialogData(long Id, long BattleId, StoryDialogType Type, long Wave, string NpcName, string Text)
{
    /// <summary>The next line of the same moment.</summary>
    public DialogData? NextDialogData { get; set; }
}

/// <summary>The lines of all campaign battles.</summary>
internal static class StoryLines
{
    private static readonly FromTables<List<DialogData>> s_lines = new(Read);

    /// <summary>Logs an error for an unknown id.</summary>
    public static DialogData? GetDialogDataById(long id)
    {
        DialogData? line = s_lines.Value.FindLast(line => line.Id == id);
        if (line is null)
            Log.Default.ErrorFormat("no dialog {0}", id);
        return line;
    }

    /// <summary>The first line of a moment; null if the battle has none for it.</summary>
    public static DialogData? GetStoryDialog(long battleId, StoryDialogType type, long wave) =>
        s_lines.Value.Find(line => (line.BattleId, line.Type, line.Wave) == (battleId, type, wave));

    private static List<DialogData> Read()
    {
        List<DialogData> lines =
        [
            .. DB.Get()
                .Rows(Sql.Client["GetAllPveDialog"])
                .Select(static row => new DialogData(
                    row.GetInt("Id"),
                    row.GetInt("BattleId"),
                    Enum.Parse<StoryDialogType>(row.GetString("Type")!),
                    row.GetInt("Wave"),
                    row.GetString("NpcName") ?? "",
                    row.GetString("Text") ?? ""
                )),
        ];
        foreach (
            IGrouping<(long BattleId, StoryDialogType Type, long Wave), DialogData> chain in lines.GroupBy(static line =>
                (line.BattleId, line.Type, line.Wave)
            )
        )
        foreach ((DialogData line, DialogData next) in chain.Zip(chain.Skip(1)))
            line.NextDialogData = next;
        return lines;
    }
}
