using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>A numbered mark for each step of a lesson. Those that are done are filled, and the current one is lit.</summary>
public sealed class BattleTutorialProgressBar : Component
{
    public Template Index = null!;
    public Color Done,
        Current,
        Waiting;

    public void SetSteps(int count) =>
        Node.FillRows(Index, Enumerable.Range(1, count), static (mark, number) => NumberOf(mark).Text = $"{number}");

    /// <param name="step">From 0 on; the number of steps when all are done.</param>
    public void GotoStep(int step)
    {
        foreach ((int i, Node mark) in Node.Children.Index())
        {
            mark.Need<Widget>().Color =
                i < step ? Done
                : i == step ? Current
                : Waiting;
            NumberOf(mark).Color = i <= step ? Engine.Assets.Style.Color("sea") : Color.White;
        }
    }

    private static Label NumberOf(Node mark) => mark.Part<Label>("Number");
}
