using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>Spawns a wave. With a finish trigger it finishes when no enemy of any wave is afloat.</summary>
internal sealed class ActionCreateAIShips(ActionValue data) : PVEAction
{
    private readonly long _waveIndex = data.Id;
    private bool _isSpawned;

    public BattleWaveData_t? Wave => Mission.BattleData.AllWaves.Find(wave => wave.WaveIndex == _waveIndex);

    public override void StartAction()
    {
        if (Wave is { } wave)
            Mission.Run(Spawn(wave));
    }

    public override void Update()
    {
        if (_isSpawned && FinishTrigger.Length > 0 && !Mission.Fleet.HasEnemiesAfloat)
            Finish();
    }

    private IEnumerable<Wait> Spawn(BattleWaveData_t wave)
    {
        foreach (Wait wait in Mission.Fleet.CreateEnmyShips(wave, Wait.Frame))
            yield return wait;
        _isSpawned = true;
    }
}

/// <summary>Sets the clock to so many minutes, and finishes when they are over.</summary>
internal sealed class ActionStartSurvivalMode(ActionValue data) : PVEAction
{
    private readonly long _seconds = (long)MathF.Round(data.Number * 60);

    public override void StartAction() =>
        (Mission.Battle.RestTime, Mission.Battle.RestTimeColor) = (_seconds, Mission.Engine.Assets.Style.Color("danger"));

    public override void Update()
    {
        if (Mission.Battle.RestTime == 0)
            Finish();
    }
}

/// <summary>Marks a place, and finishes when the player's ship is there.</summary>
internal sealed class ActionMoveToArea(ActionValue data) : PVEAction
{
    private readonly Vector3 _point = data["point"].Optional?.Place ?? default;
    private TargetArea _area = null!;

    public override void StartAction()
    {
        _area = Mission.Engine.Assets.Template("Prefabs/Indication")!.Spawn().Need<TargetArea>();
        _area.Node.Position = _point;
    }

    public override void Update()
    {
        if (GameShip.playerShip is not { } own || !_area.Contains(own))
            return;
        _area.Node.Destroy();
        Finish();
    }
}

internal sealed class ActionDelayTrigger(ActionValue data) : PVEAction
{
    private readonly float _seconds = data.Number;

    public override void StartAction() => Mission.After(_seconds, Finish);
}

/// <summary>Finishes when a wave ship of either side has sunk.</summary>
internal sealed class ActionKillTargetEnmyShip(ActionValue data) : PVEAction
{
    private readonly long _shipId = data.Id;

    public override void StartAction() { }

    public override void Update()
    {
        if (Mission.Fleet.IsAiShipDead(_shipId))
            Finish();
    }
}

/// <summary>Finishes when a wave ship is down to so many points of durability.</summary>
internal sealed class ActionEnmyShipBloodTrigger(ActionValue data) : PVEAction
{
    private readonly long _shipId = data["enmyShipId"].Id;
    private readonly float _blood = data["blood"].Number;

    public override void StartAction() { }

    public override void Update()
    {
        if (Mission.Fleet.GetEnmyGameShip(_shipId)?.ShipData?.Durability <= _blood)
            Finish();
    }
}
