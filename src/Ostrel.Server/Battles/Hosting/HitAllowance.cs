using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using static Orvanta.Common.Battle.ShipPropertyId;
using static Orvanta.Common.proto.BattleAttackType;

namespace Ostrel.Server.Battles;

/// <summary>
/// How many hits each ship can still have scored: as many as her weapons have fired, with room for what is on its way. The client that runs
/// a ship reports her hits, and a changed one could claim any number.
/// </summary>
internal sealed class HitAllowance(BattleRules rules)
{
    /// <summary>Salvos whose hits may come at once, and the seconds for which a link may hold them up.</summary>
    private const double SalvosUnderWay = 3,
        LongestDelay = 15;

    /// <summary>Talents reload faster now and then, and clients' clocks differ a little.</summary>
    private const double Tolerance = 1.3;

    private readonly Dictionary<(Seat Ship, BattleAttackType Weapon), Account> _accounts = [];

    /// <returns>False for a hit that the ship cannot have scored.</returns>
    public bool TryTake(Seat ship, BattleAttackType weapon)
    {
        weapon = weapon == ap_gun ? he_gun : weapon;
        (double pieces, double seconds) = FirepowerOf(ship.Ship, weapon);
        double rate = Tolerance * pieces / seconds,
            most = Math.Max(SalvosUnderWay * pieces, LongestDelay * rate);
        if (!_accounts.TryGetValue((ship, weapon), out Account? account))
            _accounts[(ship, weapon)] = account = new Account { Hits = most, At = rules.UnixNow };
        account.Hits = Math.Min(most, account.Hits + rate * Math.Max(0, rules.UnixNow - account.At) / 1000);
        account.At = rules.UnixNow;
        if (account.Hits < 1)
        {
            if (!account.IsExceeded)
                Log.Default.WarnFormat("The client of {0} claims more hits by {1} than the ship can score", ship.Runner?.Id, weapon);
            account.IsExceeded = true;
            return false;
        }
        account.Hits--;
        return true;
    }

    /// <summary>How many projectiles a ship fires at once, and how often.</summary>
    private static (double Pieces, double Seconds) FirepowerOf(PlayerShipData ship, BattleAttackType weapon)
    {
        return weapon switch
        {
            he_gun => (Value(GunNumber), 60 / Value(GunFiringRate)),
            vice_gun => (Value(ViceGunCount), 60 / Value(ViceGunFiringRate)),
            torpedo => (Value(TorpedoLauncherNumber), 60 / Value(TorpedoLongLoading)),
            // They wait in the sea, and one may hit several ships.
            mine => (2 * Value(MineAmmoCount), 60 / Value(MineLongLoading)),
            depth_charge => (4 * Value(DepthChargeLauncherCount), 60 / Value(DepthChargeDemissionRate)),
            plane_torpedo => (Value(AirplaneArrayTorpedo) * Value(AirplaneTeamSize) * Value(TcarryBulletCnt), Value(TplaneLoading)),
            plane_bomb => (Value(AirplaneArrayBomber) * Value(AirplaneTeamSize) * Value(BcarryBulletCnt), Value(BplaneLoading)),
            _ => (1, 1),
        };

        double Value(long property) => Math.Max(1, ship.GetProertyValue(property));
    }

    private sealed class Account
    {
        public double Hits { get; set; }

        /// <summary>When they were counted last.</summary>
        public long At { get; set; }

        public bool IsExceeded { get; set; }
    }
}
