/*
 * Applies what the battle server sends to the match on this client. OnHawserCustomPacket reads an
 * id byte, then the payload that belongs to it, and passes that to a handler, which changes the
 * battle's data and ships, answers through the battle's Reports or announces to the interface. The
 * ship list creates the ships and starts the readiness reports, the first schedule ends loading,
 * and an end notice or a summary closes the match. After a rejoin, scene info overwrites the state
 * of the players it lists. The handlers share the end flags, the ship flag and the channel's
 * schedule with the code that connects, retries and leaves.
 */
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Id = Hawser.HawserPacket.Packet;

namespace Ostrel.Client.Battle;

/// <remarks>What the battle server sends.</remarks>
public sealed partial class PVPBattleController
{
    /// <summary>Topic: the player's consumables changed.</summary>
    public const string OnInitSupplyItem = "OnInitSupplyItem";

    /// <summary>Topic: with the list of <see cref="SailorEffect"/> of the player's own crew.</summary>
    public const string OnAddSailorEffects = "OnAddSailorEffects";

    /// <summary>Topic: with the plane type and its count.</summary>
    public const string OnPlanesInGarageCountChanged = "OnPlanesInGarageCountChanged";

    /// <summary>Milliseconds after a battle's end from which its summary is overdue.</summary>
    private const long SummaryGrace = 5000;

    /// <summary>Milliseconds after the start from which a client joins a fight that is under way.</summary>
    private const long LatestStart = 2000;

    /// <summary>
    /// The same value that SendReady reports for this client, so the two have to change together.
    /// </summary>
    private const int FullyReady = 100;

    /// <summary>
    /// Set by the first schedule and not reset, so that a schedule repeated after a rejoin cannot
    /// start a second countdown.
    /// </summary>
    private bool _isScheduled;

    /// <summary>
    /// Progress below 100 is dropped without an announcement: the loading screen hears of finished
    /// players, not of partial progress.
    /// </summary>
    private static void MarkReady(long playerId, int progress)
    {
        if (progress >= FullyReady)
            NotificationCenter.DefaultCenter.Announce(BattleLoadingScene.RefreshBattleLoadingStatusNotify, playerId);
    }

    private void OnHawserCustomPacket(ref PacketReader reader)
    {
        // The id has to be read first, because it decides which type the remaining bytes are read
        // as. An id without a case is ignored.
        switch ((Id)reader.Read<byte>())
        {
            case Id.Respawn:
                CreateShipInPVP(_battle.LocalPlayerId, reader.ReceiveProto<SpawnLocation>());
                // From here on a rejoin sends Reconnect instead of Connect.
                _hasShips = true;
                break;
            case Id.ReportChangeNotify:
                _battle.OnReportChangeNotify(reader.ReceiveProto<BattleReportChange>());
                break;
            case Id.SummarizeNotify:
                OnSummary(reader.ReceiveProto<BattleSummarize>());
                break;
            case Id.ItemChanged:
                UserData.Instance.SetItem(reader.ReceiveProto<PlayerItem>());
                break;
            case Id.PayRespawnInsufficient:
                GameUtil.Alarm("E_Battle_PayRespawnInsufficient", noCloseBg: true);
                break;
            case Id.ControlRobot:
                TakeRobot(reader.ReceiveProto<ControlRobot>());
                break;
            case Id.UpdateScheduleNotify:
                OnSchedule(reader.ReceiveProto<ChannelItemSchedule>());
                break;
            case Id.Ready:
                OnReadyStatus(reader.ReceiveProto<ReadyStatus>());
                break;
            case Id.EndNotify:
                // The final schedule is stored before GameEnd, which stops the fight and leaves
                // through Exit three seconds later.
                KeepSchedule(reader.ReceiveProto<ChannelItemSchedule>());
                GameEnd();
                break;
            case Id.ExitNotify:
                Exit();
                break;
            // Once the match has ended the guard fails, no other case matches, and the capture is
            // dropped unread.
            case Id.CaptureNotify when !_isEnd:
                _battle.CaptureChanged.Raise(reader.ReceiveProto<BattleCapture>());
                break;
            case Id.DamagePacketNotify:
                OnDamage(reader.ReceiveProto<DamagePacket>());
                break;
            case Id.OxygenDurabilityNotify:
                OnOxygen(reader.ReceiveProto<OxygenDurabilityPacket>());
                break;
            case Id.UseItem:
                OnItemUsed(reader.ReceiveProto<UseItemResponse>());
                break;
            case Id.ShipChangedNotify:
                _battle.OnShipChangeNotify(reader.ReceiveProto<ShipChangedInfo>());
                break;
            case Id.DropControlPlayerNotify:
                ReportLastPlace(reader.ReceiveId());
                break;
            case Id.UpdateSceneInfoNotify:
                reader.ReceiveProto<BattleSceneInfo>().ScenePlayers.ForEach(Restore);
                break;
            case Id.AutoBattleEffectsNotify:
                reader.ReceiveProto<AutoBattleEffects>().Effects.ForEach(ApplyEffect);
                break;
            case Id.ConsumableChangedNotify:
                OnConsumablesChanged(reader.ReceiveProto<ConsumableItemInfos>());
                break;
            case Id.RecheckAlivePlayerIds:
                KeepOnly(reader.ReceiveProto<AlivePlayerIds>().Values);
                break;
            case Id.SyncPlayerControler:
                PlayerControler handover = reader.ReceiveProto<PlayerControler>();
                _battle.SetShipController(handover.PlayerId, handover.ControlBy);
                break;
            case Id.ShipList:
                Run(CreateShips(reader.ReceiveProto<ShipObjects>()));
                break;
            case Id.PlaneDamageNotify:
                reader.ReceiveProto<PlaneDamagePackets>().Packets.ForEach(_battle.OnPlaneDamageNotify);
                break;
            case Id.GameTick:
                _battle.OnGameTick();
                break;
        }
    }

    /// <summary>One ship a frame. Later packets wait: they may be about ships that are not there yet.</summary>
    private IEnumerable<Wait> CreateShips(ShipObjects list)
    {
        // An empty list still runs through to the readiness reports below.
        Log.Default.InfoFormat("Create ship, count={0}", list.Ships.Count);
        using (HWManager.Instance.HoldPackets())
            foreach (ShipObject listed in list.Ships)
            {
                HWCreater.CreateShip(listed);
                MarkReady(listed.PlayerId, listed.ReadyProgress);
                yield return Wait.Frame;
            }
        _hasShips = true;
        // Reports readiness at once and then every three seconds, until OnReadyStatus sees that
        // the server has it.
        Schedule(SendReady, after: 0, every: ReadyPeriod);
    }

    private void CreateShipInPVP(long playerId, SpawnLocation location)
    {
        (Vector3 position, Quaternion rotation) = GameDataManager.ShareManager.GetPositonAndRotationByLocation(location);
        // A player without battle data gets no ship, since the ship type comes from that data.
        if (_battle.GetPlayerBattleData(playerId) is { } player)
            _battle.CreateShip(playerId, player.ShipData.PiShipId, position, rotation);
    }

    /// <summary>
    /// With a location the robot's ship is created there. Without one this client takes control of
    /// the existing ship, and confirms it to the server only if SetShipController reports success.
    /// </summary>
    private void TakeRobot(ControlRobot robot)
    {
        if (robot.Location is { } location)
            CreateShipInPVP(robot.PlayerId, location);
        else if (_battle.SetShipController(robot.PlayerId, _battle.LocalPlayerId))
            _battle.Reports.SendId(Id.ControlRobot, robot.PlayerId);
    }

    private void OnReadyStatus(ReadyStatus status)
    {
        foreach (PlayerReadyProgress entry in status.ReadyProgress)
        {
            // The server's list is the receipt for SendReady: once it shows the local player at
            // 100, the repeated report stops.
            if (entry.PlayerId == _battle.LocalPlayerId && entry.ReadyProgress >= FullyReady)
                Unschedule(SendReady);
            MarkReady(entry.PlayerId, entry.ReadyProgress);
        }
    }

    private void KeepSchedule(ChannelItemSchedule schedule)
    {
        // TryReconnect takes its give-up time from this schedule when EndAt is above zero, and
        // otherwise from the channel's CloseAt.
        Channel.Schedule = schedule;
        // The summary comes over the other link, and may have been faster.
        if (!UserData.Instance.ReadReportBattleIds.Contains(Channel.BattleInstanceId))
            UserData.Instance.WaitReportBattleIds[Channel.BattleInstanceId] = schedule.EndAt + SummaryGrace;
    }

    /// <summary>A rejoin brings the schedule again; the countdown runs only the first time.</summary>
    private void OnSchedule(ChannelItemSchedule schedule)
    {
        KeepSchedule(schedule);
        // Sent for a repeated schedule too, which is why it stands before the check.
        _battle.Reports.Send(Id.GameStart);
        if (_isScheduled)
            return;
        _isScheduled = true;
        NotificationCenter.DefaultCenter.Announce(SceneTopics.CloseBattleLoading);
        // LockShipAt of zero or less leaves the ship's unlock time alone. The summary later
        // replaces this time with the battle's EndAt.
        if (schedule.LockShipAt > 0 && _battle.GetPlayerBattleData(_battle.LocalPlayerId) is { } own)
            UserData.Instance.GetShip(own.ShipData.PlayerShipId)?.UnlockAt = schedule.LockShipAt;
        // With StartAt at 10000, a client at 12000 still gets the countdown, and one at 12001 goes
        // straight into the fight.
        if (OnlineManager.ServerNowTimestamp > schedule.StartAt + LatestStart)
        {
            GameScene.Instance?.JoinFight();
            return;
        }
        GameScene.Instance?.CountdownToPrepare(schedule.StartAt);
        foreach (GameShip ship in _battle.GetAllShips())
            ship.Body.Velocity = Vector3.Zero;
    }

    private void OnSummary(BattleSummarize summary)
    {
        // The flags come before the disconnect below: OnNetworkDisconnect sees _isEnd and starts
        // no retries, and a later Exit or Quit returns at once.
        _isExit = _isEnd = _battle.IsBattleEnd = true;
        // Also cancels the Exit that GameEnd may have scheduled, so that it does not run while the
        // summary is on display.
        UnscheduleAll();
        Engine.Receivers.Broadcast("OnNetworkBattleEnd");
        OnlineManager.ShareManager().BattleData!.BattleSummarize = summary;
        UpdateBattleSummarizeData(summary);
        HWManager.Disconnect();
        Engine.Receivers.Broadcast("ShowSummarizeBattlePopup", summary);
    }

    private void OnDamage(DamagePacket damage)
    {
        // The damage goes first, so that a ship it sinks is no longer counted below.
        _battle.OnDamagePacketNotify(damage);
        // If the server counts 5 alive and 6 ships are afloat here, a sinking was missed. The
        // answer to this request arrives under the same id and goes to KeepOnly. Fewer ships here
        // than on the server trigger nothing.
        if (damage.AlivePlayerCount < _battle.GetAllShips().Count(static ship => !ship.isSunk))
            _battle.Reports.Send(Id.RecheckAlivePlayerIds);
    }

    private void OnOxygen(OxygenDurabilityPacket state)
    {
        // A late packet for a ship that is missing or already sunk must not give it durability
        // again.
        if (_battle.GetGameShip(state.PlayerId) is not { isSunk: false } ship)
            return;
        // What was due until now is in these numbers: played forward afterwards, it would count twice.
        ship.Node.Need<BuffController>().Process();
        (ship.CurDurability, ship.CurOxygen) = (state.CurrentDurability, state.CurrentOxygen);
    }

    private void OnItemUsed(UseItemResponse response)
    {
        if (!response.Success)
        {
            // A robot may have used it while the player was away.
            if (response.PlayerId == _battle.LocalPlayerId && response.Error is { Length: > 0 } reason)
                GameUtil.Infor(reason);
            return;
        }
        // Robots that this client runs count their uses too, so that they do not ask again at every tick.
        _battle.PlayerBattleDatas.GetValueOrDefault(response.PlayerId)?.ItemData.GetPlayerItem(response.ItemId)?.Use(_battle.Rules.Now);
        // The interface hears only of the player's own uses, while the use itself is counted for
        // whichever player the response names.
        if (response.PlayerId == _battle.LocalPlayerId)
            Engine.Receivers.Broadcast("UseItmeSuccess", response.ItemId);
    }

    private void ReportLastPlace(long playerId)
    {
        // Without a ship or its body there is no place to report, and nothing is sent.
        if (_battle.GetGameShip(playerId)?.Body is not { Position: var at } body)
            return;
        // The casts cut off fractions toward zero: 12.9 becomes 12 and -12.9 becomes -12. Only the
        // Y angle is sent, and Restore likewise rebuilds a rotation from a single angle.
        var place = new SpawnLocation
        {
            LocationX = (long)at.X,
            LocationY = (long)at.Y,
            LocationZ = (long)at.Z,
            Angle = (long)Angles.FromRotation(body.Rotation).Y,
        };
        _battle.Reports.Send(Id.DropControlPlayer, new ControlPlayer { PlayerId = playerId, Location = place });
    }

    /// <summary>
    /// Overwrites one player's state with the server's after a rejoin. Place and controller come
    /// first, as they need no battle data; without that data the rest is skipped.
    /// </summary>
    private void Restore(ScenePlayerInfo info)
    {
        MarkReady(info.PlayerId, info.ReadyProgress);
        if (info.Location is { } at)
            _battle
                .GetGameShip(info.PlayerId)
                ?.Node.Need<GameShipRemote>()
                .Place(new(at.LocationX, at.LocationY, at.LocationZ), Angles.ToRotation(0, at.Angle));
        // Zero names no controller, and the present one is kept.
        if (info.ControlledBy != 0)
            _battle.SetShipController(info.PlayerId, info.ControlledBy);
        if (_battle.GetPlayerBattleData(info.PlayerId) is not { ShipData: var data } player)
            return;
        (player.OutputDamage, player.Sinks) = (info.Damage, info.Sinks);
        // Damage and sinks are already set, as they count for a sunk player too. Statuses,
        // properties and planes are left out for him.
        if (info.Sunk)
        {
            _battle.SinkUnseen(player);
            return;
        }
        // Statuses and properties go before durability and oxygen, so that the server's numbers
        // are written last, whatever these calls do to them.
        RestoreStatuses(data, info);
        if (info.ShipProperties is { } properties)
            data.SetProperties(properties);
        (data.Durability, data.Oxygen) = (info.Durability, info.Oxygen);
        // The data is restored even if the player has no ship object; then only the two messages
        // are skipped.
        Node? ship = _battle.GetGameShip(info.PlayerId)?.Node;
        ship?.SendDown("OnShipPropertyChanged");
        ship?.SendDown("OnRejoined");
        foreach (Option garage in info.PlanesInGarage)
        {
            // Counts are stored for each listed player but announced only for the local one.
            data.PlanesInGarage[(PlaneType)garage.Id] = (int)garage.Value;
            if (info.PlayerId == _battle.LocalPlayerId)
                NotificationCenter.DefaultCenter.Announce(OnPlanesInGarageCountChanged, (PlaneType)garage.Id, (int)garage.Value);
        }
        foreach (Option squadron in info.PlanesDurability)
        {
            // The server's durability goes through the same handler as live plane damage. The
            // plane is looked up only afterwards, and one that is not found then gets no command.
            _battle.OnPlaneDamageNotify(
                new PlaneDamagePacket
                {
                    UnderAttackPlayerId = info.PlayerId,
                    UnderAttackObjectId = (int)squadron.Id,
                    Durability = (int)squadron.Value,
                }
            );
            _battle.GetGamePlane(squadron.Id)?.RepeatCommand();
        }
    }

    /// <summary>What has not changed runs on: it is no news, and a smoke screen stays where it was laid.</summary>
    private void RestoreStatuses(PlayerShipData data, ScenePlayerInfo info)
    {
        // The union covers kinds found on one side only: those held here alone are removed, those
        // running on the server alone are added. ToList takes a copy, because the loop may change
        // the dictionary.
        foreach (BuffStatus kind in data.HitShipBuffDict.Keys.Union(info.HitBuffs.Select(static status => status.BuffStatus)).ToList())
        {
            List<BuffStatusInfo> held = data.HitShipBuffDict.GetValueOrDefault(kind) ?? [],
                running = info.HitBuffs.FindAll(status => status.BuffStatus == kind);
            // Order counts: the same statuses in another sequence are treated as changed, and the
            // whole kind is replaced.
            if (held.Select(Identity).SequenceEqual(running.Select(Identity)))
                continue;
            _battle.RemoveBuffs(info.PlayerId, held);
            // For a kind already in the dictionary, held is the dictionary's own list, so this
            // empties it in place before the server's statuses are added.
            held.Clear();
            _battle.AddBuffs(info.PlayerId, running);
        }

        // A status whose ExpiredAt moved from 5000 to 8000 is a different one. Of Data only the
        // first value is compared, and an empty Data counts as 0.
        static (long, long, long, double) Identity(BuffStatusInfo status) =>
            (status.CreatedAt, status.ExpiredAt, status.AtkPlayerId, status.Data.FirstOrDefault());
    }

    private void ApplyEffect(PlayerBattleEffect effect)
    {
        // Ended statuses go before new ones, so that a status ended and given again in one effect
        // remains.
        _battle.RemoveBuffs(effect.PlayerId, effect.EndBuffStatus);
        // The receivers are named by each hit buff and may be other players, so this runs even if
        // the effect's own player is sunk or unknown.
        foreach (PlayerHitBuff given in effect.SailorEffects.SelectMany(static sailor => sailor.HitBuffs))
            _battle.AddBuffs(given.PlayerId, given.HitBuffs);
        if (_battle.GetPlayerBattleData(effect.PlayerId) is not { ShipData.IsSunk: false } player)
            return;
        _battle.SetProperties(player, effect.ShipProperties);
        // Durability arrives as one of the properties and is also written to the ship's data; if
        // it is not listed, the present value stays.
        if (effect.ShipProperties.Find(static property => property.ShipProperty == ShipPropertyId.Durability) is { } durability)
            player.ShipData.Durability = (long)durability.CurrentValue;
        if (effect.PlayerId != _battle.LocalPlayerId || effect.SailorEffects.Count == 0)
            return;
        foreach (SailorEffect fired in effect.SailorEffects)
            TalentOf(player, fired.PlayerSailorId)?.Use(_battle.Rules.Now);
        NotificationCenter.DefaultCenter.Announce(OnAddSailorEffects, effect.SailorEffects);
    }

    /// <summary>
    /// Gives null if the player, crew, sailor or talent is missing, and the callers then skip the
    /// use.
    /// </summary>
    private static TalentUseInfo? TalentOf(PlayerBattleData? player, long sailorId) =>
        player?.ShipData.SailorData?.Sailors.Find(sailor => sailor.PlayerSailorId == sailorId)?.TalentInfo;

    private void OnConsumablesChanged(ConsumableItemInfos changed)
    {
        PlayerBattleData? own = _battle.GetPlayerBattleData(_battle.LocalPlayerId);
        foreach (ConsumableItemInfo info in changed.Items)
            Resume(own?.ItemData.GetPlayerItem(info.ItemId), info);
        // For talents, ItemId carries the sailor's id.
        foreach (ConsumableItemInfo info in changed.Talents)
            Resume(TalentOf(own, info.ItemId), info);
        NotificationCenter.DefaultCenter.Announce(OnInitSupplyItem);
    }

    /// <summary>
    /// Takes over the server's limits first, then the uses and the waiting time, counted from the
    /// battle's present time.
    /// </summary>
    private void Resume(PlayerItemInfo? use, ConsumableItemInfo info)
    {
        if (use is null)
            return;
        (use.Item.CdTime, use.Item.UsageTimes) = (info.CdTime, info.UsageTimes);
        use.Resume(info.UsedTimes, info.ReadyIn, _battle.Rules.Now);
    }

    /// <summary>
    /// Sinks whoever is not on the server's list; an empty list sinks everybody. Players on the
    /// list are left as they are.
    /// </summary>
    private void KeepOnly(List<long> afloat)
    {
        foreach (PlayerBattleData player in _battle.PlayerBattleDatas.Values)
            if (!afloat.Contains(player.OwnerPlayerId))
                _battle.SinkUnseen(player);
    }
}
