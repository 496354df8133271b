namespace Orvanta.Common.Battle;

/// <summary>Gives the rows of a named statement.</summary>
public delegate IEnumerable<IRow> TableSource(string statement);

/// <summary>Gives the items of a list as the tables write it, with the catalogue's key names.</summary>
public delegate IReadOnlyList<PlayerItem> ItemListReader(string text);

/// <summary>The game's tables as far as battles need them. They never change, so that any number of battles can share them.</summary>
public sealed record RuleTables(BattleCalculateConfig Damage, ItemUseManager Items, SailorSkillManager Sailors)
{
    /// <param name="option">Gives the text of a client option.</param>
    /// <param name="items">Reads what sailors' talents cost; battles do without.</param>
    /// <exception cref="FormatException">An option or an effect cannot be read; without it no battle may start.</exception>
    public static RuleTables Read(TableSource rows, Func<string, string?> option, ItemListReader? items = null) =>
        new(
            BattleCalculateConfig.Parse(option("BattleCalculateConfigs")),
            ItemUseManager.Read(rows),
            SailorSkillManager.Read(rows, option("sailors_config"), items)
        );
}
