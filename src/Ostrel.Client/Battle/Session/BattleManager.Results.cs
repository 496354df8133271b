using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>Applies what the server or the local rules decided. The packets are reused: listeners copy what they keep.</remarks>
public sealed partial class BattleManager
{
    /// <summary>Topic: a status for the local player's planes arrived.</summary>
    public const string AddBuffOnPlane = "AddBuffOnPlane";

    private const double BuffTickSeconds = 0.2;
    private const BuffStatus PlaneBuff = (BuffStatus)5006;

    private readonly List<BuffStatusInfo> _harmfulStatuses = [];
    private readonly HashSet<long> _sunk = [];

    public Signal OnShipSunk { get; } = new();

    /// <summary>With the sunk player's id, after <see cref="OnShipSunk"/>; once for each ship.</summary>
    public Signal<long> ShipSunk { get; } = new();

    /// <summary>A hit was booked, before its statuses show and before the ship sinks.</summary>
    public Signal<DamagePacket> DamageApplied { get; } = new();

    public Signal<PlaneDamagePacket> PlaneDamaged { get; } = new();

    /// <summary>Who sank whom, with streaks and first blood; the scores are up to date.</summary>
    public Signal<BattleReportChange> SinkReported { get; } = new();

    /// <summary>The scores and the state of the capture circles changed.</summary>
    public Signal<BattleCapture> CaptureChanged { get; } = new();

    public void OnReportChangeNotify(BattleReportChange report)
    {
        if (
            !PlayerBattleDatas.TryGetValue(report.AtkPlayerId, out PlayerBattleData? attacker)
            || !PlayerBattleDatas.TryGetValue(report.UnderAtkPlayerId, out PlayerBattleData? victim)
        )
            return;
        if (!attacker.IsAlly(victim))
            attacker.Sinks++;
        if (victim.Alliance == GetMyAlliance())
            SetScore(report.UnderAllianceSinks, report.AtkAllianceSinks);
        else
            SetScore(report.AtkAllianceSinks, report.UnderAllianceSinks);
        SinkReported.Raise(report);
    }

    public void SetScore(long own, long enemy) => (Score.AllianceScore, Score.EnemyScore) = (own, enemy);

    public void OnDamagePacketNotify(DamagePacket? packet)
    {
        if (
            packet is null
            || GetPlayerBattleData(packet.AttackPlayerId) is not { } attacker
            || GetPlayerBattleData(packet.UnderAttackPlayerId) is not { } victim
        )
            return;
        if (attacker.Alliance != victim.Alliance)
            attacker.OutputDamage += packet.Value;
        victim.ShipData.Durability = packet.UnderAttackPlayerBlood;
        GetGameShip(victim.OwnerPlayerId)?.Damaged.Raise(packet);
        DamageApplied.Raise(packet);
        AddBuffs(victim.OwnerPlayerId, packet.EffectBuffs);
        if (packet.Sunk)
            Sink(victim, attacker.OwnerPlayerId);
        AnnounceSailorLoss(victim.OwnerPlayerId, packet.SailorInfos);
    }

    public void OnPlaneDamageNotify(PlaneDamagePacket? packet)
    {
        if (packet is null || GetGamePlane(packet.UnderAttackObjectId) is not { } plane)
            return;
        plane.RefreshDurability(packet.Durability);
        PlaneDamaged.Raise(packet);
        AnnounceSailorLoss(packet.UnderAttackPlayerId, packet.SailorInfos);
    }

    public void OnShipChangeNotify(ShipChangedInfo info)
    {
        if (GetPlayerBattleData(info.PlayerId) is not { } player)
            return;
        player.ShipData.Durability = info.Durability;
        player.ShipData.Oxygen = info.Oxygen;
        if (info.Sunk)
            Sink(player, info.SinkPlayerBuff?.AtkPlayerId ?? info.PlayerId);
        if (player.ShipData.IsSunk)
            return;
        AddBuffs(info.PlayerId, info.ChgBuffStatus);
        RemoveBuffs(info.PlayerId, info.EndBuffStatus);
        SetProperties(player, info.ChgShipProperty);
    }

    /// <summary>Stores changed values and lets the ship's components read them anew.</summary>
    public void SetProperties(PlayerBattleData player, List<ShipPropertyInfo> changed)
    {
        foreach (ShipPropertyInfo property in changed)
            player.ShipData.SetProperty(property.ShipProperty, property.CurrentValue);
        if (changed.Count > 0)
            GetGameShip(player.OwnerPlayerId)?.Node.SendDown("OnShipPropertyChanged");
    }

    public void AddBuffs(long playerId, List<BuffStatusInfo> buffs)
    {
        if (buffs.Count == 0 || !PlayerBattleDatas.TryGetValue(playerId, out PlayerBattleData? player))
            return;
        long now = OnlineManager.ServerNowTimestamp;
        GameShip? ship = GetGameShip(playerId);
        // The local rules have stored their statuses already; the server's are stored here.
        bool store = Mode == BattleMode.PVP;
        foreach (BuffStatusInfo buff in buffs.ToArray())
        {
            if (buff.BuffStatus == PlaneBuff && playerId == LocalPlayerId)
                NotificationCenter.DefaultCenter.Announce(AddBuffOnPlane, buff);
            if (buff.ExpiredAt == 0)
                ship?.BuffStruck.Raise(buff);
            else if (buff.ExpiredAt <= now)
            {
                if (store)
                    player.ShipData.ClearBuff(buff);
                ship?.BuffRemoved.Raise(buff);
            }
            else if ((store ? player.ShipData.AddBuffStatus(buff) : player.ShipData.GetBuffStatus(buff)) is { } held)
                ship?.BuffAdded.Raise(new AddedBuff(buff, (held.ExpiredAt - now) / 1000f));
        }
    }

    public void RemoveBuffs(long playerId, List<BuffStatusInfo> buffs)
    {
        if (buffs.Count == 0 || !PlayerBattleDatas.TryGetValue(playerId, out PlayerBattleData? player))
            return;
        GameShip? ship = GetGameShip(playerId);
        // The list may be the ship's own, which clearing changes.
        BuffStatusInfo[] ended = [.. buffs];
        for (int i = ended.Length - 1; i >= 0; i--)
        {
            player.ShipData.ClearBuff(ended[i]);
            ship?.BuffRemoved.Raise(ended[i]);
        }
    }

    /// <summary>A submarine of a local battle ran out of air.</summary>
    public void OnPVEShipSunk(long playerId)
    {
        if (!PlayerBattleDatas.TryGetValue(playerId, out PlayerBattleData? player))
            return;
        if (playerId != LocalPlayerId)
            CountInReport(playerId, "sink_by");
        Sink(player, playerId);
    }

    /// <summary>A sinking that this client missed: the wreck is gone at once, unless it is the player's own.</summary>
    internal void SinkUnseen(PlayerBattleData player)
    {
        if (_sunk.Contains(player.OwnerPlayerId))
            return;
        Sink(player, UnknownId);
        if (player.OwnerPlayerId != LocalPlayerId)
            GetGameShip(player.OwnerPlayerId)?.Node.Destroy();
        long own = GetMyAlliance();
        SetScore(_players.Count(p => p.ShipData.IsSunk && p.Alliance != own), _players.Count(p => p.ShipData.IsSunk && p.Alliance == own));
    }

    private void ProcessPVEBuff()
    {
        if (IsBattleEnd)
            return;
        // A listener of a sinking may register the next wave.
        for (int i = 0; i < _players.Count; i++)
        {
            _harmfulStatuses.Clear();
            ShipChangedInfo? change = _players[i].ProcessShipBuffs(_harmfulStatuses);
            foreach (BuffStatusInfo status in _harmfulStatuses)
                if (status.BuffStatus < BuffStatus.debuff_max)
                    GetGameShip(_players[i].OwnerPlayerId)?.StatusDamaged.Raise(new(status.BuffStatus, status.AtkPlayerId, status.Damage));
            if (change is not null)
                OnShipChangeNotify(change);
        }
    }

    private void Sink(PlayerBattleData player, long attackerId)
    {
        if (!_sunk.Add(player.OwnerPlayerId))
            return;
        player.ShipData.Durability = 0;
        // Without the time, a running repair would revive the wreck.
        player.SunkAt = Rules.Now;
        GetGameShip(player.OwnerPlayerId)?.SunkByEnemy(attackerId);
        OnShipSunk.Raise();
        ShipSunk.Raise(player.OwnerPlayerId);
        if (Mode != BattleMode.PVP)
            OnReportChangeNotify(LocalSinkReport(player, PlayerBattleDatas.GetValueOrDefault(attackerId) ?? player));
    }

    /// <summary>What a server would report of a sinking.</summary>
    private BattleReportChange LocalSinkReport(PlayerBattleData victim, PlayerBattleData attacker) =>
        new()
        {
            UnderAtkPlayerId = victim.OwnerPlayerId,
            AtkPlayerId = attacker.OwnerPlayerId,
            Type =
                attacker == victim ? BattleReportChange.SinkType.suicide
                : attacker.IsAlly(victim) ? BattleReportChange.SinkType.sink_by_alliance
                : _sunk.Count == 1 ? BattleReportChange.SinkType.first_blood
                : BattleReportChange.SinkType.none,
            AtkSerialSinks = attacker.IsAlly(victim) ? 0 : attacker.Sinks + 1,
            UnderAllianceSinks = _players.Count(p => !p.IsAlly(victim) && _sunk.Contains(p.OwnerPlayerId)),
            AtkAllianceSinks = _players.Count(p => p.IsAlly(victim) && _sunk.Contains(p.OwnerPlayerId)),
        };

    private void AnnounceSailorLoss(long playerId, List<SailorBattleInfo> sailors)
    {
        if (playerId == LocalPlayerId && sailors.Sum(static sailor => (long)sailor.LossFormation) is > 0 and long lost)
            Engine.Receivers.Broadcast("OnSailorLoss", lost);
    }
}

/// <summary>A status that arrived on a ship, with the seconds that it has left.</summary>
public readonly record struct AddedBuff(BuffStatusInfo Buff, float Seconds);
