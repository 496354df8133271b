using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>
/// The chips that narrow any list of ships. Choices of one kind widen each other, those of different kinds narrow. The name
/// of a toggle says what it chooses: "tgl", the letter of its kind, and a value.
/// </summary>
public sealed class ShipChoices : Component
{
    private const char Nation = 'F',
        Grade = 'L',
        FirstWin = 'E',
        Class = 'T',
        Premium = 'G';
    private const int KindAt = 3;

    /// <summary>The player switched a chip, or all were reset.</summary>
    public Signal Changed { get; } = new();

    public IReadOnlyList<Toggle> Toggles => field ??= [.. Node.AllBelow<Toggle>()];

    public bool IsInUse => Toggles.Any(toggle => toggle.IsOn);

    public static string ValueOf(Toggle toggle) => toggle.Node.Name[(KindAt + 1)..];

    /// <param name="ship">The player's ship of that type, if there is one.</param>
    public bool Passes(ShipProto type, PlayerShip? ship = null) =>
        Toggles
            .Where(toggle => toggle.IsOn)
            .GroupBy(toggle => toggle.Node.Name[KindAt], ValueOf)
            .All(kind => kind.Any(value => Matches(type, ship, kind.Key, value)));

    public void Reset()
    {
        foreach (Toggle toggle in Toggles)
            toggle.SetSilently(false);
        Changed.Raise();
    }

    protected override void OnCreated()
    {
        foreach (Toggle toggle in Toggles)
            toggle.Changed.Add(_ => Changed.Raise());
    }

    private static bool Matches(ShipProto type, PlayerShip? ship, char kind, string value) =>
        kind switch
        {
            Nation => type.ShipNation.KeyName == value,
            Grade => $"{type.Stars}" == value,
            Class => type.ShipType == value,
            FirstWin => !FirstWins.AreOn || FirstWins.IsOpenTo(ship),
            Premium => type.CanBuyByDiamond,
            _ => false,
        };
}
