/*
 * Fills the panel that describes one premium ship. SetShipInfoCon writes the texts, then rebuilds
 * the property list: AddGain turns a rate into a share above the basic one, AddShare drops what
 * rounds to nothing, and Add spawns the line. Nothing but the child nodes holds the result, so a
 * second call replaces the first ship.
 */
using System.Text.Json.Nodes;
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>What is special about a premium ship, and in what she is better than an ordinary one of her grade.</summary>
public sealed class ShipInfoCon : Component
{
    public Label AttachedType = null!,
        Detail = null!,
        Content = null!;
    public Template Property = null!;
    public Node Properties = null!;

    public void SetShipInfoCon(ShipProto ship)
    {
        AttachedType.Text = Localized.Text("ShipSeries", ship.GetShipSeries());
        // Only a text that begins with a brace is parsed. Any other leaves features null, so the
        // title falls back to the abstract and the content stays empty.
        JsonObject? features = Localized.Text(ship.Features ?? "") is ['{', ..] text ? Json.Parse(text) as JsonObject : null;
        Detail.Text = (string?)features?["title"] ?? Localized.Text(ship.Abstract ?? "");
        Content.Text = string.Join('\n', features?["features"]?.AsArray().Select(feature => $"• {feature}") ?? []);

        Properties.DestroyChildren();
        if (ship.Stars < ShipProto.MaxStars && ship.Stars >= ship.MaxRoomLevel)
            Add("icon-shield", "ShipInfoRoom");
        AddGain("ShipExperience", "Experience", ship.GainRate, "ship_exp");
        AddGain("GoldIcon", "preview_gold", ship.GoldGainRate, "gold");
        AddShare("icon-wrench", "BattleDamageFee", -GameUtil.GetShipBasicGainRate("repair_rate", 0));
        AddGain("icon-sailor", "ShipInfoSailorExp", ship.SailorExpGainRate, "sailor_exp");
        AddGain("icon-medal", "ShipInfoSailorProf", ship.SailorProfGainRate, "sailor_prof");
        Add("icon-anchor", "ShipInfoSeat");

        // Rates come in thousandths: 1500 against a basic rate of 1.2 is 1.5 / 1.2 - 1 = 0.25,
        // shown as +25%.
        void AddGain([NameOf("sprite")] string icon, [NameOf("text")] string name, long thousandths, string gain) =>
            AddShare(icon, name, thousandths / 1000f / GameUtil.GetShipBasicGainRate(gain, (int)ship.Stars - 1) - 1);
    }

    /// <summary>What is the same for all ships is no advantage.</summary>
    private void AddShare([NameOf("sprite")] string icon, [NameOf("text")] string name, float share)
    {
        // A basic rate of 0 divides to infinity or NaN, which is skipped here, as is 0.004, which
        // rounds to 0%.
        if (float.IsFinite(share) && MathF.Round(share * 100) is not 0 and var percent)
            Add(icon, name, $"{percent:+0;-0}%");
    }

    private void Add([NameOf("sprite")] string icon, [NameOf("text")] string name, string value = "")
    {
        Node line = Property.Spawn(Properties);
        line.Part<Sprite>("Icon").Name = icon;
        line.Part<Label>("Name").Key = name;
        line.Part<Label>("Value").Text = value;
    }
}
