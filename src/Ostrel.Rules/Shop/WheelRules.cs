using System.Text.Json.Nodes;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Shop;

/// <summary>A place of a prize wheel can hold a choice crate: the player picks beforehand what he would get out of it.</summary>
public static class WheelRules
{
    public static bool NeedsChoice(Item crate) => crate.Attributes.ContainsKey("need_select_and_open");

    /// <summary>All choices that the player has made for a wheel.</summary>
    public static List<OptionalPackageSelectItem> ChoicesIn(OpenPackageInfo? record)
    {
        if (record?.OptionalInfo is not { Length: > 0 } text)
            return [];
        try
        {
            return Protobuf.DeserializeFromHexString<List<OptionalPackageSelectItem>>(text);
        }
        catch (Exception error) when (error is FormatException or ProtoException)
        {
            Log.Default.Error("the choices for a wheel can't be read");
            return [];
        }
    }

    /// <param name="order">The number of the place on the wheel.</param>
    public static OptionalPackageSelectItem? ChoiceAt(OpenPackageInfo? record, long order) =>
        ChoicesIn(record).Find(choice => choice.OptionalPackage?.Order == order);

    /// <summary>What the next change of a choice costs; null where it is free. The last price holds for all further ones.</summary>
    public static PlayerItem? CostOfChange(Item crate, long changes)
    {
        if (!NeedsChoice(crate) || changes < 0)
            return null;
        if (crate.Attributes["change_select_costs"] is not JsonValue value || !value.TryGetValue(out string? text))
            return null;
        List<PlayerItem> costs = Util.DeserializeItems(text);
        return costs.Count == 0 ? null : costs[(int)Math.Min(changes, costs.Count - 1)];
    }
}
