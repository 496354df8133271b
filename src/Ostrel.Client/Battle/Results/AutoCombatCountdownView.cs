using Keel;
using Ostrel.Client.Modes;

namespace Ostrel.Client.Battle;

/// <summary>Counts down to the next battle of an automatic run, unless the player cancels.</summary>
public sealed class AutoCombatCountdownView : Component
{
    private const int Seconds = 5;

    public Label CountNumber = null!;

    public void Show()
    {
        Node.Active = true;
        Run(CountDown());
    }

    public void OnCancelButtonClicked()
    {
        StopRoutines();
        Node.Active = false;
    }

    private IEnumerable<Wait> CountDown()
    {
        for (int left = Seconds; left > 0; left--)
        {
            CountNumber.Text = left.ToString();
            yield return Wait.Seconds(1);
        }
        SceneLoader.LoadScene(BattleEntry.QueueScene);
    }
}
