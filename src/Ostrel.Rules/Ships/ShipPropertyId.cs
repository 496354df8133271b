/*
 * Numbers the ship's properties, so that component values, modifiers, skills and overrides meet
 * under one key in ShipCalculator and PropertyChanges. Those classes work id by id and know no
 * links between properties, so a change to one id leaves related ones as they were. The numbers
 * must match the data that carries them. As constants they are also compiled into the assemblies
 * that use them, so a changed value needs those rebuilt. The lists at the end pick ids for
 * temporary statuses and for breakdowns, and a new constant joins neither by itself.
 */
namespace Orvanta.Common.Battle;

/// <summary>The properties of a ship by name, as tables, messages and rules number them.</summary>
/// <remarks>Small anti-aircraft guns have no shell speed of their own: they share 316 with the median ones.</remarks>
public static class ShipPropertyId
{
    public const long Durability = 1;
    public const long MaxVelocity = 2;
    public const long ViceGunDamage = 3;
    /// <summary>
    /// A key apart from ApGunDamage (89) and HeGunDamage (92). A share of 0.1 on this id multiplies
    /// this value alone; the other two need modifiers of their own.
    /// </summary>
    public const long GunDamage = 4;
    public const long TorpedoDamage = 5;
    public const long DepthChargeDamage = 6;
    public const long OxygenCapability = 7;
    /// <summary>
    /// The maximum is 8 and its minimum 12, while the main guns have 38 and 39, so no fixed step
    /// leads from one bound to the other.
    /// </summary>
    public const long MaxViceGunAccuracy = 8;
    public const long GunFiringRate = 9;
    public const long GunPenetration = 10;
    public const long GunBulletVelocity = 11;
    public const long MinViceGunAccuracy = 12;
    public const long GunDamageDeviation = 13;
    public const long TorpedoDamageDeviation = 14;
    public const long TorpedoLongLoading = 15;
    public const long TorpedoVelocity = 16;
    public const long TorpedoProtectionDistance = 17;
    public const long TorpedoNavDeflection = 18;
    public const long DepthChargeDamageDeviation = 19;
    public const long DepthChargeDemissionRate = 20;
    public const long DepthChargeFlyingSpeed = 21;
    public const long MaxTurningVelocity = 22;
    public const long Armor = 23;
    public const long MaxAcceleration = 24;
    public const long ViceGunPenetration = 25;
    public const long OrSpeed = 26;
    public const long RadarScanRange = 27;
    public const long SonarScanRange = 28;
    public const long OxygenConsumption = 29;
    public const long OxygenRestoration = 30;
    /// <summary>
    /// For a chance, the kind of change matters: 0.1 as a ratio raises 0.2 to 0.22, but as an
    /// amount it raises it to 0.3.
    /// </summary>
    public const long FireProbability = 31;
    public const long FireTime = 32;
    /// <summary>
    /// One of the eight chances in BodyDamageProbIds. Each has its time under the next number: 33
    /// and 34, 35 and 36, the pairs from 68 to 75, 77 and 78, 327 and 328. The list holds the
    /// chances only.
    /// </summary>
    public const long PowerDamageProbability = 33;
    public const long PowerDamageTime = 34;
    public const long GunDamageProbability = 35;
    /// <summary>
    /// Of the times that belong to the chances in BodyDamageProbIds, this one alone is in
    /// MutableProperties.
    /// </summary>
    public const long GunDamageTime = 36;
    public const long MaxDepth = 37;
    public const long MaxGunAccuracy = 38;
    public const long MinGunAccuracy = 39;
    public const long MineDamage = 40;
    public const long MineAmmoCount = 41;
    public const long ViceGunDamageDeviation = 42;
    public const long MineDamageDeviation = 43;
    public const long TorpedoExplosionRadius = 44;
    public const long DepthExplosionRadius = 45;
    public const long MineExplosionRadius = 46;
    public const long TorpedoRange = 47;
    public const long GunMaxRange = 48;
    public const long DepthChargeMaxDepth = 49;
    public const long MineVelocity = 50;
    public const long MineColliderRadius = 51;
    public const long MineLongLoading = 52;
    public const long HideRate = 53;
    public const long SilenceRate = 54;
    /// <summary>
    /// Not in MutableProperties, unlike MaxVelocity (2) and MaxVelocityUnderWater (106).
    /// </summary>
    public const long MaxBackupVelocity = 55;
    /// <summary>
    /// A different key from GunNumber (408), just as TorpedoLauncherCount (58) differs from
    /// TorpedoLauncherNumber (410). A value stored under one is not found under the other.
    /// </summary>
    public const long GunCount = 56;
    public const long ViceGunCount = 57;
    public const long TorpedoLauncherCount = 58;
    public const long DepthChargeLauncherCount = 59;
    public const long DepthChargeCount = 60;
    public const long TurretSpeed = 61;
    public const long ViceGunFiringRate = 62;
    public const long ViceGunMaxRange = 63;
    /// <summary>
    /// Followed by its time, as FireProbability (31) is, yet neither chance is in
    /// BodyDamageProbIds.
    /// </summary>
    public const long WaterPenetrationProbability = 64;
    public const long WaterPenetrationTime = 65;
    public const long ViceGunBulletVelocity = 66;
    public const long ViceTurretSpeed = 67;
    public const long TorpedoDamageProbability = 68;
    public const long TorpedoDamageTime = 69;
    public const long DepthChargeDamageProbability = 70;
    public const long DepthChargeDamageTime = 71;
    public const long MineDamageProbability = 72;
    public const long MineDamageTime = 73;
    public const long RudderDamageProbability = 74;
    public const long RudderDamageTime = 75;
    /// <summary>
    /// Has no time beside it and is not in BodyDamageProbIds; the next number already belongs to
    /// the secondary guns.
    /// </summary>
    public const long MagazineDamageProbability = 76;
    public const long ViceGunDamageProbability = 77;
    public const long ViceGunDamageTime = 78;
    /// <summary>
    /// This depth and the two after it are in MutableProperties, while Armor (23) is not.
    /// </summary>
    public const long ArmorDepth = 79;
    public const long NoneArmorDepth = 80;
    public const long BridgeArmorDepth = 81;
    /// <summary>
    /// HullBox.FloatingMass sets the scale: a hull of 200 by 20 metres with a draft of 6 has a box
    /// of 20 by 2 by 1.2 units, so it floats half immersed at 48 * 1000 / 2 = 24000 and sinks at
    /// twice that.
    /// </summary>
    public const long Mass = 82;
    public const long MaxTurnTime = 83;
    public const long StoreWaterTime = 84;
    public const long ViceGunFireProbability = 85;
    public const long EnginePower = 86;
    public const long GunSpreadRadius = 87;
    public const long ViceGunSpreadRadius = 88;
    /// <summary>
    /// The Ap and He values run in the same order, three numbers apart: damage 89 and 92,
    /// penetration 90 and 93, fire chance 91 and 94.
    /// </summary>
    public const long ApGunDamage = 89;
    public const long ApGunPenetration = 90;
    public const long ApGunMakeFireProbability = 91;
    public const long HeGunDamage = 92;
    public const long HeGunPenetration = 93;
    public const long HeGunMakeFireProbability = 94;
    /// <summary>
    /// A separate key from ViceGunFireProbability (85), however close the names are.
    /// </summary>
    public const long ViceGunMakeFireProbability = 95;
    public const long FireDamagePerSecond = 96;
    public const long WaterDamagePerSecond = 97;
    public const long AiFireTorpedoProbability = 98;
    public const long MinePrepareTime = 99;
    public const long TorpedoScanRange = 100;
    public const long TorpedoHideRate = 101;
    public const long CaliberGuns = 102;
    public const long AuxiliaryGunsCaliber = 103;
    public const long TorpedoTurretSpeed = 104;
    public const long EnginePowerUnderWater = 105;
    public const long MaxVelocityUnderWater = 106;
    public const long GunMaxLaunchAngle = 107;
    public const long GunCorrectLaunchAngle = 108;
    public const long ViceGunMaxLaunchAngle = 109;
    public const long ViceGunCorrectLaunchAngle = 110;
    public const long AntigunCount = 111;
    public const long FplaneTeams = 112;
    public const long TplaneTeams = 113;
    public const long BplaneTeams = 114;
    public const long AirplaneTeamSize = 115;
    public const long AirplaneCount = 116;
    /// <summary>
    /// 117 has no name here. Each number is written out, so a gap shifts nothing that follows it.
    /// </summary>
    public const long AirplaneArrayTorpedo = 118;
    public const long AirplaneArrayBomber = 119;
    public const long AirplaneScanRange = 120;
    public const long FighterSupplyTime = 121;
    public const long BomberSupplyTime = 122;
    public const long TorpedoSupplyTime = 123;
    /// <summary>
    /// FcarryBulletCnt is not beside these two but at 143, among the other Fplane values.
    /// </summary>
    public const long BcarryBulletCnt = 124;
    public const long TcarryBulletCnt = 125;
    public const long TorpedoPlaneTurningVelocity = 126;
    public const long FighterPlaneTurningVelocity = 127;
    /// <summary>
    /// The Fplane, Tplane and Bplane blocks start with the same nine values in the same order, 13
    /// numbers apart. Velocity, for example, is 136, 149 and 162.
    /// </summary>
    public const long FplaneLevel = 133;
    public const long FplaneDurability = 134;
    public const long FplaneDodgeRate = 135;
    public const long FplaneVelocity = 136;
    public const long FplaneLaunchTime = 137;
    public const long FplaneLoading = 138;
    public const long FplaneDetectDistance = 139;
    public const long FplaneHideRate = 140;
    public const long FplaneAttackDistance = 141;
    /// <summary>
    /// From here the blocks differ: the tenth number is TplaneDamage in the second (155) and
    /// BplaneRange in the third (168), so adding 13 no longer finds the counterpart.
    /// </summary>
    public const long FplaneGunHit = 142;
    public const long FcarryBulletCnt = 143;
    public const long FplaneGunVelocity = 144;
    public const long FplaneGunDamage = 145;
    public const long TplaneLevel = 146;
    public const long TplaneDurability = 147;
    public const long TplaneDodgeRate = 148;
    public const long TplaneVelocity = 149;
    public const long TplaneLaunchTime = 150;
    public const long TplaneLoading = 151;
    public const long TplaneDetectDistance = 152;
    public const long TplaneHideRate = 153;
    public const long TplaneAttackDistance = 154;
    public const long TplaneDamage = 155;
    public const long TplaneDamageDeviation = 156;
    public const long TplaneTorpedoVelocity = 157;
    public const long TplaneRange = 158;
    public const long BplaneLevel = 159;
    public const long BplaneDurability = 160;
    public const long BplaneDodgeRate = 161;
    public const long BplaneVelocity = 162;
    public const long BplaneLaunchTime = 163;
    public const long BplaneLoading = 164;
    public const long BplaneDetectDistance = 165;
    public const long BplaneHideRate = 166;
    public const long BplaneAttackDistance = 167;
    public const long BplaneRange = 168;
    /// <summary>
    /// In MutableProperties together with TplaneDamage (155); FplaneGunDamage (145) is not.
    /// </summary>
    public const long BDamage = 169;
    public const long BDamageDeviation = 170;
    public const long BomberPlaneTurningVelocity = 171;
    public const long BomberFireProbability = 172;
    public const long TplaneDropDistance = 173;
    public const long TplaneLandTime = 174;
    public const long BplaneLandTime = 175;
    public const long TorpedoReductionDamageRatio = 180;
    public const long ShiftTime = 181;
    public const long TorpedoFloatVelocity = 182;
    public const long MineReduceDamageRatio = 183;
    /// <summary>
    /// The L, M and S blocks start at 300, 310 and 320 and keep one order for their first six
    /// values, so the ranges are 301, 311 and 321. Only the first two values of each block are in
    /// MutableProperties.
    /// </summary>
    public const long LAntigunRedius = 300;
    public const long LAntigunRange = 301;
    public const long LAntigunDamage = 302;
    public const long LAntigunFiringRrate = 303;
    public const long LAntigunColliderRadius = 304;
    public const long LAntigunBoomRadius = 305;
    public const long LAntigunBulletVelocity = 306;
    public const long MAntigunRedius = 310;
    public const long MAntigunRange = 311;
    public const long MAntigunDamage = 312;
    public const long MAntigunFiringRate = 313;
    public const long MAntigunColliderRadius = 314;
    public const long MAntigunBoomRadius = 315;
    public const long MLAntigunBulletVelocity = 316;
    /// <summary>
    /// Equal to the constant above, so a modifier for either name changes both, adding under both
    /// names counts twice, and one switch cannot have both as case labels.
    /// </summary>
    public const long SLAntigunBulletVelocity = 316;
    public const long SAntigunRedius = 320;
    public const long SAntigunRange = 321;
    public const long SAntigunDamage = 322;
    public const long SAntigunFiringRate = 323;
    public const long SAntiguncolliderRadius = 324;
    public const long SAntigunboomRadius = 325;
    /// <summary>
    /// Stands outside the three size blocks and has no size letter: one chance, with one time after
    /// it.
    /// </summary>
    public const long AntigunDamageProbability = 327;
    public const long AntigunDamageTime = 328;
    public const long BomberPenetration = 329;
    public const long UnderWaterDamage = 400;
    public const long UnderWaterDamageReduce = 401;
    /// <summary>
    /// The only number from 400 to 406 that is not in MutableProperties.
    /// </summary>
    public const long BaseRepair = 402;
    public const long AbnormalResistance = 403;
    /// <summary>
    /// A property id, not to be mixed up with BuffType.BuffType404, which ShipSailorData tests and
    /// which belongs to another enumeration.
    /// </summary>
    public const long AnomalyProbability = 404;
    public const long AbnormalResistanceDuration = 405;
    public const long AbnormalProbabilityDuration = 406;
    public const long GunNumber = 408;
    public const long TorpedoLauncherNumber = 410;

    // Shares that sailors and cards add to the rewards of a battle
    public const int MinSummarizePropertyId = 200;
    /// <summary>
    /// The reward shares are int, unlike the long ids above; they widen by themselves where a long
    /// key is asked for, but a boxed one does not equal a boxed long. ShipCalculator.AddCrew does
    /// not filter by id: a skill on such an id counts there too, and as a ratio it yields 0 if the
    /// ship has no value of her own under it.
    /// </summary>
    public const int GoldProfitRatio = 201;
    public const int ShipExperienceProfitRatio = 202;
    public const int BattleExperienceProfitRatio = 203;
    public const int ShipRepairRatio = 204;
    public const int SailorExperienceProfitRatio = 205;
    public const int SailorProficiencyProfitRatio = 206;
    public const int SailorSupplyGoldRaio = 207;
    /// <summary>
    /// The named shares take 201 to 207 of the range that the two marks enclose; a new one needs a
    /// free number between them.
    /// </summary>
    public const int MaxSummarizePropertyId = 249;

    /// <summary>Properties that a status can change for a time; together with the next list each has a status of its own.</summary>
    public static readonly IReadOnlyList<long> MutableProperties =
    [
        Durability,
        MaxAcceleration,
        MaxVelocity,
        GunFiringRate,
        MaxVelocityUnderWater,
        MaxTurningVelocity,
        MaxTurnTime,
        StoreWaterTime,
        TorpedoLongLoading,
        TorpedoVelocity,
        DepthChargeDemissionRate,
        OrSpeed,
        RadarScanRange,
        SonarScanRange,
        GunDamageTime,
        TorpedoRange,
        GunMaxRange,
        MineLongLoading,
        HideRate,
        SilenceRate,
        TurretSpeed,
        GunSpreadRadius,
        ViceGunMaxRange,
        ViceTurretSpeed,
        ViceGunSpreadRadius,
        TorpedoHideRate,
        TorpedoTurretSpeed,
        FplaneVelocity,
        FplaneLoading,
        FplaneHideRate,
        TplaneVelocity,
        TplaneLoading,
        TplaneHideRate,
        TplaneDamage,
        BplaneVelocity,
        BplaneLoading,
        BplaneHideRate,
        BDamage,
        LAntigunRedius,
        LAntigunRange,
        MAntigunRedius,
        MAntigunRange,
        SAntigunRedius,
        SAntigunRange,
        ArmorDepth,
        NoneArmorDepth,
        BridgeArmorDepth,
        UnderWaterDamage,
        UnderWaterDamageReduce,
        AbnormalResistance,
        AnomalyProbability,
        AbnormalResistanceDuration,
        AbnormalProbabilityDuration,
    ];

    /// <summary>Chances that a hit breaks something down: guns, secondary guns, mines, and so on.</summary>
    public static readonly IReadOnlyList<long> BodyDamageProbIds =
    [
        GunDamageProbability,
        ViceGunDamageProbability,
        MineDamageProbability,
        DepthChargeDamageProbability,
        PowerDamageProbability,
        RudderDamageProbability,
        TorpedoDamageProbability,
        AntigunDamageProbability,
    ];
}
