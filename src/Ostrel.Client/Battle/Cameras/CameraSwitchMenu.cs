using Keel;

namespace Ostrel.Client.Battle;

/// <summary>What is left to a player whose ship has sunk in a match: to watch an ally, or to return to port.</summary>
public sealed class CameraSwitchMenu : Component
{
    private const float ShowAfter = 2,
        WatchAllyAfter = 4,
        GreyFadeSeconds = 2.5f,
        GreySeconds = 5;

    public Node Container = null!,
        ReturnMark = null!;

    private readonly List<long> _allies = [];
    private int _index;
    private bool _isShown,
        _hasGreyed;

    private static BattleManager Battle => BattleManager.Current;

    public void Show()
    {
        if (_isShown)
            return;
        _isShown = true;
        NotificationCenter.DefaultCenter.Announce(SniperTopics.Close);
        _allies.AddRange(Battle.GetAllShips().Where(static ship => ship.isAlliance).Select(static ship => ship.playerId));
        Schedule(ShowButtons, after: ShowAfter);
        Schedule(WatchAlly, after: WatchAllyAfter);
    }

    public void OnLeftButtonClicked() => CameraMoveToNextShip(-1);

    public void OnRightButtonClicked() => CameraMoveToNextShip(1);

    public void OnCenterButtonClicked() => ReturnMark.Active = true;

    public void ClickToDisable() => ReturnMark.Active = false;

    public void ConfirmReturn()
    {
        Container.Active = ReturnMark.Active = false;
        Battle.Leave();
    }

    /// <summary>Watches the next ally in that direction who is still afloat.</summary>
    public void CameraMoveToNextShip(int step)
    {
        for (int tries = 0; tries < _allies.Count; tries++)
        {
            _index = (_index + step + _allies.Count) % _allies.Count;
            if (Battle.GetGameShip(_allies[_index]) is not { isSunk: false } ship)
                continue;
            SetCameraEnable(ship);
            return;
        }
    }

    public void SetCameraEnable(GameShip ship)
    {
        if (GameCameraController.Instance is not { } rig || rig.FollowedShip == ship)
            return;
        rig.SetHandCameraEnemyTarget(null);
        rig.SetCameraFollowTransform(ship);
    }

    public void BlackAndWhiteScreen()
    {
        if (_hasGreyed || Engine.Graphics.MainCamera is not { } camera)
            return;
        _hasGreyed = true;
        Run(Grey(camera.Node.Add<GreyscaleEffect>(static effect => effect.Strength = 0)));
    }

    protected override void OnStarted()
    {
        this.Observe(Battle.PlayerShipLoaded, Watch);
        this.Observe(Battle.ShipSunk, OnShipSunk);
        if (GameShip.playerShip is { } own)
            Watch(own);
    }

    protected override void OnFrame()
    {
        if (_isShown && Battle.IsBattleEnd)
            Container.Active = ReturnMark.Active = false;
    }

    private void Watch(GameShip own) => own.Sunk.AddOnce(_ => OnOwnShipSunk());

    private void OnOwnShipSunk()
    {
        if (!BattleManager.IsMatch)
            return;
        BlackAndWhiteScreen();
        if (!BattleManager.IsAutoCombat)
            Show();
    }

    /// <summary>It may be the ally that he watches.</summary>
    private void OnShipSunk(long playerId)
    {
        if (_isShown)
            Schedule(WatchAlly, after: WatchAllyAfter);
    }

    private void ShowButtons() => Container.Active = !Battle.IsBattleEnd;

    /// <summary>Unless he has chosen one already.</summary>
    private void WatchAlly()
    {
        if (!Battle.IsBattleEnd && GameCameraController.Instance is { FollowedShip: null })
            CameraMoveToNextShip(1);
    }

    private IEnumerable<Wait> Grey(GreyscaleEffect effect)
    {
        const float Whole = 2 * GreyFadeSeconds + GreySeconds;
        for (float age = 0; age < Whole; age += Engine.Time.Delta)
        {
            effect.Strength = MathF.Min(MathF.Min(age, Whole - age) / GreyFadeSeconds, 1);
            yield return Wait.Frame;
        }
        effect.Destroy();
    }
}
