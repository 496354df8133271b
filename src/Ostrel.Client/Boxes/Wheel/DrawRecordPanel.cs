/*
 * Opens a panel and fills it with one row for each stored draw, newest first as the record yields
 * them; where the panel does not open, the record is not read at all.
 */
using Keel;

namespace Ostrel.Client.Boxes;

/// <summary>Lists what the player won last at a wheel.</summary>
public sealed class DrawRecordPanel : Component
{
    public Node Rows = null!;
    public Template Row = null!;
    public Node Empty = null!;

    public static void Show(DrawRecord record) => UiRoot.Open<DrawRecordPanel>("DrawRecordPanel")?.Fill(record);

    private void Fill(DrawRecord record) =>
        Rows.FillRows(
            Row,
            record.Draws,
            static (row, draw) =>
            {
                row.Part<Label>("Time").Text = Dates.Recent(draw.At);
                row.Part<RewardShelf>("Items").Show(draw.Items);
            },
            Empty
        );
}
