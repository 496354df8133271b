using System.Text.Json.Nodes;

namespace Orvanta.Common.Battle;

/// <summary>A sailor of the catalogue: what he is when he joins a player.</summary>
public sealed record SailorInfoPrototype
{
    public int SailorTemplateId { get; init; }

    public NewbieSailorType Type { get; init; }

    /// <summary>From 0 to 4. The tables count from 1.</summary>
    public int Quality { get; init; }

    public string SailorName { get; init; } = "";

    public string sailorDetail { get; init; } = "";

    public string SailorIcon { get; init; } = "";

    /// <summary>The id of his first job.</summary>
    public int PrefessinId { get; init; }

    /// <summary>0 if the nation is chosen when he joins.</summary>
    public long NationId { get; init; }

    public int Exp { get; init; }

    public IReadOnlyList<long> BornSkills { get; init; } = [];

    public int TalentId { get; init; }

    public string Attributes { get; init; } = "";

    internal static SailorInfoPrototype Read(IRow row) =>
        new()
        {
            SailorTemplateId = (int)row.GetInt("id"),
            Type = (NewbieSailorType)row.GetInt("type"),
            Quality = (int)row.GetInt("quality") - 1,
            SailorName = row.GetString("i18n_name") ?? "",
            sailorDetail = row.GetString("i18n_detail") ?? "",
            SailorIcon = row.GetString("born_icon") ?? "",
            PrefessinId = (int)row.GetInt("born_title"),
            NationId = row.GetInt("born_nation"),
            Exp = (int)row.GetInt("born_exp"),
            BornSkills = [.. (Json.Parse(row.GetString("skills")!) as JsonArray ?? []).Select(id => id!.GetValue<long>())],
            TalentId = (int)row.GetInt("talent"),
            Attributes = row.GetString("attributes") ?? "",
        };

    /// <summary>A new sailor of this kind, without an id and without a station.</summary>
    /// <param name="nation">For kinds that have none of their own.</param>
    public PlayerSailor ToSailor(long nation = 0)
    {
        var sailor = new PlayerSailor
        {
            I18nName = SailorName,
            SailorTitleId = PrefessinId,
            Experience = Exp,
            Talent = new SailorTalent { Id = TalentId, Level = TalentId == 0 ? 0 : 1 },
            EquippedPos = -1,
            Nation = NationId != 0 ? NationId : nation,
            SailorTemplateId = SailorTemplateId,
            Avatar = SailorIcon,
            Type = Type,
            Attributes = Attributes,
        };
        sailor.BornSkills.AddRange(BornSkills);
        return sailor;
    }
}
