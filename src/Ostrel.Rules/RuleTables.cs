namespace Orvanta.Common.Battle;

/// <summary>Gives the rows of a named statement.</summary>
public delegate IEnumerable<IRow> TableSource(string statement);

/// <summary>The game's tables as far as battles need them. They never change, so that any number of battles can share them.</summary>
public sealed record RuleTables(BattleCalculateConfig Damage, ItemUseManager Items, SailorSkillManager Sailors)
{
    /// <param name="option">Gives the text of a client option.</param>
    /// <exception cref="FormatException">An option or an effect cannot be read; without it no battle may start.</exception>
    public static RuleTables Read(TableSource rows, Func<string, string?> option) => new(
        BattleCalculateConfig.Parse(option("BattleCalculateConfigs")),
        ItemUseManager.Read(rows),
        SailorSkillManager.Read(rows, option("sailors_config")));
}
