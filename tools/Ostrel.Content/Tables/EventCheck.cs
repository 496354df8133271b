/*
 * Checks that the page named by each activity row exists as a .tree file among the event screens,
 * and reports the rows where it does not.
 */
namespace Ostrel.Content.Tables;

/// <summary>Refuses events whose page the game does not have.</summary>
public static class EventCheck
{
    /// <summary>
    /// An event with this template needs no file.
    /// </summary>
    public const string NoPage = "BlankTemplate";

    public static void Run(string root, Dataset data, Report report)
    {
        Table events = data["activity"];
        foreach (Row row in events.Rows)
        {
            string page = events.Get(row, "template");
            if (page != NoPage && !File.Exists(Path.Combine(root, "content", "screens", "events", $"{page}.tree")))
                report.Error(row.At, $"{events.Get(row, "keyname")} needs the page {page}, which there is not");
        }
    }
}
