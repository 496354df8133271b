/*
 * Shows a condition as a text with a check or a warning sign, where the flag picks both the icon
 * and the colours.
 */
using Keel;

namespace Ostrel.Client.Crew;

/// <summary>A condition, and whether it is met.</summary>
public sealed class NeedRow : Component
{
    public Sprite Sign = null!;
    public Label Text = null!;

    /// <summary>
    /// Makes one row from the template for each need, in the order given.
    /// </summary>
    public static void Fill(Node list, Template row, params (string Text, bool IsMet)[] needs) =>
        list.FillRows(row, needs, static (node, need) => node.Need<NeedRow>().Show(need.Text, need.IsMet));

    public void Show(string text, bool isMet)
    {
        Text.Text = text;
        Sign.Name = isMet ? "icon-check" : "icon-warning";
        Sign.Color = CrewTexts.Style(isMet ? "good" : "accent");
        Text.Color = CrewTexts.Style(isMet ? "soft" : "text");
    }
}
