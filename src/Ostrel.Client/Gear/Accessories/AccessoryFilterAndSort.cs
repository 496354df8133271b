/*
 * Filters and sorts accessories by a choice made in two steps. The choices form a tree of
 * FilterNode, built anew for each use, so that it follows the accessories now in store. The
 * buttons store just the chosen names and raise Changed; the result comes when GetFiltResult is
 * called, which looks the names up in the tree, updates both labels and runs the deeper node
 * found.
 */
using Keel;
using Orvanta.Common.proto;
using ShipProperty = Ostrel.Rules.Catalogue.ShipProperty;

namespace Ostrel.Client.Gear;

/// <summary>Two buttons that narrow and order the bag: the first picks what to go by, the second how.</summary>
public sealed class AccessoryFilterAndSort : Component
{
    public Label SecondLabel = null!,
        ThirdLabel = null!;

    /// <summary>The choices by name, so that one survives when another parent offers it too.</summary>
    private string _second = "",
        _third = "";

    public Signal Changed { get; } = new();

    public List<PlayerAccessory> GetFiltResult(IEnumerable<PlayerAccessory> accessories)
    {
        FilterNode second = Resolve(Tree(), _second)!;
        // A node without further choices gives null here, which hides the second button and lets
        // the first node do the work. The same happens when its list is empty, as with properties
        // when nothing is spare; that node then keeps everything in the given order.
        FilterNode? third = Resolve(second.Nexts?.Invoke() ?? [], _third);
        SecondLabel.Text = second.Name;
        ThirdLabel.Text = third?.Name ?? "";
        ThirdLabel.Node.Parent!.Active = third is not null;
        return [.. (third ?? second).Run(accessories)];
    }

    private void OnClickedSelect1() =>
        ChoiceSelector.Show(
            Localized.Text("gear_sort"),
            Tree().Select(node => node.Name),
            name =>
            {
                _second = name;
                // Raised before the second question, so the first choice takes effect even if the
                // player leaves that one unanswered.
                Changed.Raise();
                OnClickedSelect2();
            }
        );

    private void OnClickedSelect2()
    {
        FilterNode second = Resolve(Tree(), _second)!;
        if (second.Nexts?.Invoke() is not { Count: > 0 } nexts)
            return;
        ChoiceSelector.Show(
            second.Name,
            nexts.Select(node => node.Name),
            name =>
            {
                _third = name;
                Changed.Raise();
            }
        );
    }

    /// <summary>
    /// A name that no node bears falls back to the first node, and an empty list gives null. Tree
    /// is never empty, so its callers may rely on a node.
    /// </summary>
    private static FilterNode? Resolve(List<FilterNode> nodes, string name) =>
        nodes.Find(node => node.Name == name) ?? nodes.FirstOrDefault();

    /// <summary>
    /// The default order packs quality and level into one number, quality first: quality 4 at level
    /// 3 gives 40003, quality 3 at level 9 gives 30009. This holds while levels stay below 10000.
    /// </summary>
    private static List<FilterNode> Tree() =>
        [
            new(Localized.Text("默认")) { Rank = one => Quality(one) * 10000 + Level(one) },
            new(Localized.Text("等级")) { Nexts = () => Orders(Level) },
            new(Localized.Text("品质")) { Nexts = () => [.. Orders(Quality), .. Qualities()] },
            new(Localized.Text("入手顺序")) { Rank = one => one.CreatedAt },
            new(Localized.Text("属性")) { Nexts = Properties },
            new(Localized.Text("国籍")) { Nexts = Nations },
        ];

    /// <summary>
    /// Run sorts downwards, so the rising order negates the value: levels 0 and 3 become 0 and -3,
    /// and 0 comes first.
    /// </summary>
    private static List<FilterNode> Orders(Func<PlayerAccessory, double> by) =>
        [new(Localized.Text("从高到低")) { Rank = by }, new(Localized.Text("从低到高")) { Rank = one => -by(one) }];

    /// <summary>Only the qualities that some spare accessory has.</summary>
    private static IEnumerable<FilterNode> Qualities() =>
        AccessoryManager
            .Spare.Select(one => one.Kind.QualityId)
            .Distinct()
            .Order()
            .Select(id => new FilterNode(Localized.Text(ItemManager.QualitieDictionary[id].Name))
            {
                Keeps = one => one.Kind.QualityId == id,
            });

    /// <summary>
    /// Unlike qualities and properties, nations are offered whether or not a spare accessory suits
    /// them. There is no rank, so the given order stays.
    /// </summary>
    private static List<FilterNode> Nations() =>
        [
            .. ItemManager.ShipNationDictionary.Values.Select(nation => new FilterNode(nation.Name)
            {
                Keeps = one => one.Kind.LimitShipNationList.Contains(nation.Id),
            }),
        ];

    /// <summary>Only the properties that some spare accessory has.</summary>
    private static List<FilterNode> Properties() =>
        [
            .. AccessoryManager
                .Spare.SelectMany(AccessoryTexts.AllOf)
                .Select(one => one.Property)
                .Distinct()
                .Select(property => new FilterNode(property.Name)
                {
                    Keeps = one => Strength(one, property) > 0,
                    Rank = one => Strength(one, property),
                }),
        ];

    /// <summary>
    /// Sums the entries of one property before dropping the sign, so that reductions rank by size:
    /// -3 and -2 give 5. Entries that cancel out give 0, which the property filter leaves out.
    /// </summary>
    private static double Strength(PlayerAccessory accessory, ShipProperty property) =>
        Math.Abs(AccessoryTexts.AllOf(accessory).Where(one => one.Property == property).Sum(one => one.Value));

    private static double Quality(PlayerAccessory accessory) => accessory.Kind.QualityId;

    /// <summary>What cannot be upgraded ranks below level 0.</summary>
    private static double Level(PlayerAccessory accessory) => accessory.Values.Count > 0 ? accessory.Level : -1;

    private sealed record FilterNode(string Name)
    {
        public Func<List<FilterNode>>? Nexts { get; init; }

        public Func<PlayerAccessory, bool> Keeps { get; init; } = static _ => true;

        /// <summary>The highest comes first, and of equal ones the better quality.</summary>
        public Func<PlayerAccessory, double>? Rank { get; init; }

        /// <summary>
        /// With a rank, accessories equal in both rank and quality keep their given order, because
        /// LINQ's ordering is stable.
        /// </summary>
        public IEnumerable<PlayerAccessory> Run(IEnumerable<PlayerAccessory> all) =>
            Rank is null ? all.Where(Keeps) : all.Where(Keeps).OrderByDescending(Rank).ThenByDescending(Quality);
    }
}
