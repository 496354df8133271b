using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Campaigns;

/// <summary>A campaign battle without a script: each wave comes when the one before is sunk.</summary>
public sealed class PVEBattleController : Mission
{
    protected override void OnStarted()
    {
        this.Observe(Battle.ConvoyArrived, () => GameOver(true));
        Fleet.CreatePlayerShips();
        After(1, () => Open(() => Run(PlayWaves())));
    }

    private IEnumerable<Wait> PlayWaves()
    {
        for (int number = 1; BattleData.GetRestWavesCount() > 0; number++)
        {
            yield return Tell(StoryDialogType.wave_start, number);
            // The top bar shows only the enemies of this wave.
            Battle.UnsafeGetReport().Items.RemoveAll(static item => item.Alliance == BattleManager.EnemiesCamp);
            yield return Wait.For(Run(Fleet.CreateEnmyShips(BattleData.GetWave()!, Wait.Seconds(1))));
            yield return Wait.While(() => Fleet.HasEnemiesAfloat);
            yield return Wait.Seconds(1);
            yield return Tell(StoryDialogType.wave_end, number);
        }
        GameOver(true);
    }

    /// <summary>Lasts for ever once the battle is over.</summary>
    private Wait Tell(StoryDialogType moment, int wave)
    {
        bool isTold = false;
        if (!IsGameOver)
            Screen.Story.ShowStoryDialog(moment, () => isTold = true, wave);
        return Wait.Until(() => isTold && !IsGameOver);
    }
}
