using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using static Orvanta.Common.Battle.ShipPropertyId;
using static Orvanta.Common.proto.BattleAttackType;

namespace Ostrel.Server.Battles;

/// <summary>
/// Which hits a ship can have scored: on ships that her weapons reach, and no more than they have fired, with room for what is on its
/// way. The client that runs a ship reports her hits, and a changed one could claim any.
/// </summary>
internal sealed class HitAllowance
{
    /// <summary>Salvos whose hits may come at once, and the seconds for which a link may hold them up.</summary>
    private const double SalvosUnderWay = 3,
        LongestDelay = 15;

    /// <summary>Talents reload faster now and then, and clients' clocks differ a little.</summary>
    private const double Tolerance = 1.3;

    private readonly Dictionary<(Seat Ship, BattleAttackType Weapon), Account> _accounts = [];

    /// <summary>Since the fight began. Clients open it up to a second early.</summary>
    private double _seconds = 2;

    public void Tick(double seconds) => _seconds += seconds;

    /// <returns>False for a hit that the ship cannot have scored.</returns>
    public bool TryTake(Seat ship, Seat victim, BattleAttackType weapon)
    {
        weapon = weapon == ap_gun ? he_gun : weapon;
        Firepower power = FirepowerOf(ship.Ship, weapon);
        double rate = Tolerance * power.Pieces / power.Seconds,
            most = Math.Max(SalvosUnderWay * power.Pieces, LongestDelay * rate);
        if (!_accounts.TryGetValue((ship, weapon), out Account? account))
            _accounts[(ship, weapon)] = account = new Account { Hits = power.Pieces };
        account.Hits = Math.Min(most, account.Hits + rate * (_seconds - account.At));
        account.At = _seconds;
        // Both may have sailed on since they were last reported.
        double reach = Math.Min(power.Range, power.Speed * _seconds) + ship.Way + victim.Way;
        if (account.Hits < 1 || ship.DistanceTo(victim) > reach)
        {
            if (!account.IsExceeded)
                Log.Default.WarnFormat("The client of {0} claims hits by {1} that the ship cannot score", ship.Runner?.Id, weapon);
            account.IsExceeded = true;
            return false;
        }
        account.Hits--;
        return true;
    }

    private static Firepower FirepowerOf(PlayerShipData ship, BattleAttackType weapon)
    {
        return weapon switch
        {
            // A shell that misses flies on for a fifth of the range.
            he_gun => new(Value(GunNumber), 60 / Rate(GunFiringRate), 1.2 * Seat.Kilometre * Value(GunMaxRange), 100),
            vice_gun => new(Value(ViceGunCount), 60 / Rate(ViceGunFiringRate), 1.2 * Seat.Kilometre * Value(ViceGunMaxRange), 100),
            // The ship may sail the other way meanwhile.
            torpedo => new(Value(TorpedoLauncherNumber), 60 / Rate(TorpedoLongLoading), 1.5 * Seat.Kilometre * Value(TorpedoRange), 15),
            // They wait in the sea wherever she has been, and one may hit several ships.
            mine => new(2 * Value(MineAmmoCount), 60 / Rate(MineLongLoading), double.MaxValue, Seat.FastestShip),
            depth_charge => new(4 * Value(DepthChargeLauncherCount), 60 / Rate(DepthChargeDemissionRate), Seat.Kilometre, 100),
            plane_torpedo => new(Planes(AirplaneArrayTorpedo) * Value(TcarryBulletCnt), Rate(TplaneLoading), double.MaxValue, 40),
            plane_bomb => new(Planes(AirplaneArrayBomber) * Value(BcarryBulletCnt), Rate(BplaneLoading), double.MaxValue, 40),
            // She may be wedged in between others, and a client reports each of them once in five seconds.
            _ => new(3, 5, Seat.Kilometre, 100),
        };

        double Value(long property) => ship.GetProertyValue(property);

        double Rate(long property) => Math.Max(1, Value(property));

        double Planes(long squadrons) => Value(squadrons) * Value(AirplaneTeamSize);
    }

    /// <summary>How many projectiles a ship fires at once, and how often; how far and how fast they go at most, in scene units.</summary>
    private readonly record struct Firepower(double Pieces, double Seconds, double Range, double Speed);

    private sealed class Account
    {
        /// <summary>At first those of the salvo with which she begins the fight.</summary>
        public double Hits { get; set; }

        /// <summary>When they were counted last.</summary>
        public double At { get; set; }

        public bool IsExceeded { get; set; }
    }
}
