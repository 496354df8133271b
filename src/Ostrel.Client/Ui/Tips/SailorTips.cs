/*
 * Fills the tip for a sailor item from a lookup of recruits, built from a game table and keyed by
 * item id. Tells reports whether an item is in that lookup; SetSailor indexes it directly and
 * throws for an unknown item, so ask Tells first. Nation, talent and skills each hide when they
 * have no text.
 */
using System.Text.Json.Nodes;
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ui;

/// <summary>Shows a sailor that the player may get: his job, his nation and what he can do.</summary>
public sealed class SailorTips : PictureTip
{
    /// <summary>Books of experience are listed among the sailors.</summary>
    private const long Book = 3;

    /// <summary>
    /// Adding FirstSailor turns row ids into item ids; a repeated id would make ToDictionary throw.
    /// </summary>
    private static readonly FromTables<Dictionary<long, Recruit>> s_byItem = new(() =>
        GameTables
            .Rows("LoadSailorNewBieProtoTypes")
            .Where(row => row.GetInt("type") != Book)
            .ToDictionary(
                row => row.GetInt("id") + ItemIds.FirstSailor,
                row => new Recruit(
                    (int)row.GetInt("born_title"),
                    row.GetInt("born_nation"),
                    row.GetString("skills") ?? "",
                    (int)row.GetInt("talent")
                )
            )
    );

    public Label Nation = null!;
    public Label Skills = null!;
    public Label Talent = null!;

    public static bool Tells(Item item) => s_byItem.Value.ContainsKey(item.Id);

    public void SetSailor(Item item)
    {
        Recruit sailor = s_byItem.Value[item.Id];
        ShowHead(item);
        InfoLabel.Text = item.GetItemInfo();
        // Must follow ShowHead, which writes the item's own kind here; an unknown job leaves that
        // in place.
        if (GameTables.Rules.Sailors.Templates.GetValueOrDefault(sailor.Job) is { } job)
            KindLabel.Key = job.I18NTitle;
        Show(Nation, ItemManager.ShipNationDictionary.GetValueOrDefault(sailor.Nation)?.Name);
        Show(Talent, GameTables.Rules.Sailors.Talents.GetValueOrDefault(sailor.Talent)?.I18NName);
        // The text is a JSON array of numbers, such as [3, 7]; ids without a known skill drop out.
        IEnumerable<string> skills = ((sailor.Skills.Length > 0 ? Json.Parse(sailor.Skills) as JsonArray : null) ?? [])
            .Select(id => GameTables.Rules.Sailors.Skills.GetValueOrDefault((int)(double)id!)?.I18NSkillName)
            .OfType<string>();
        // Cuts the end of each name: "Aim +" becomes "Aim".
        Show(Skills, string.Join('\n', skills.Select(name => Localized.Text(name).TrimEnd(' ', '+', '-'))));
    }

    /// <summary>A line without a value is left out.</summary>
    private static void Show(Label value, string? text)
    {
        // Switches the parent, so that whatever shares the line with the value hides too.
        value.Node.Parent!.Active = !string.IsNullOrEmpty(text);
        value.Text = Localized.Text(text ?? "");
    }

    private sealed record Recruit(int Job, long Nation, string Skills, int Talent);
}
