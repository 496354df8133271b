using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerFuel), "PlayerFuel")]

namespace Ostrel.Server.Players;

/// <summary>Fuel comes back with time up to a limit. What is given beyond it stays as a bonus.</summary>
public sealed class FuelTank(GameWorld world)
{
    private readonly long _period = world.Tables.Number("fuel_increase_second") * 1000;

    /// <summary>The player's fuel as it is now.</summary>
    public PlayerFuel Read(Player player)
    {
        PlayerFuel fuel = player.Get<PlayerFuel>();
        long now = world.Clock.UnixNow;
        fuel.Max = world.Vip.Privilege(player, PrivilegeId.MaxFuel);
        // After a clock that was ahead is set right, it would not fill for as long as the clock was wrong.
        fuel.UpdatedAt = Math.Min(fuel.UpdatedAt, now);
        long gained = (now - fuel.UpdatedAt) / _period;
        if (fuel.Value + gained >= fuel.Max)
            (fuel.Value, fuel.UpdatedAt) = (Math.Max(fuel.Value, fuel.Max), now);
        else
            (fuel.Value, fuel.UpdatedAt) = (fuel.Value + gained, fuel.UpdatedAt + (gained * _period));
        return fuel;
    }

    public void Fill(Player player)
    {
        PlayerFuel fuel = Read(player);
        fuel.Value = fuel.Max;
        player.Push(Commands.Player.FuelChanged, fuel);
    }

    public void Add(Player player, long amount)
    {
        PlayerFuel fuel = Read(player);
        long room = Math.Min(amount, fuel.Max - fuel.Value);
        fuel.Value += room;
        fuel.Bonus += amount - room;
        player.Push(Commands.Player.FuelChanged, fuel);
    }

    /// <summary>Takes the bonus first: the rest fills up again by itself.</summary>
    public void Spend(Player player, long amount)
    {
        PlayerFuel fuel = Read(player);
        if (fuel.Value + fuel.Bonus < amount)
            throw new Refusal(Constants.PlayerQueueGameInsufficientFuel);
        long bonus = Math.Min(amount, fuel.Bonus);
        fuel.Bonus -= bonus;
        fuel.Value -= amount - bonus;
        player.Push(Commands.Player.FuelChanged, fuel);
    }
}
