namespace Ostrel.Client.Tutorials;

public static class TutorialTopics
{
    /// <summary>The player has done a step of a lesson or a guide. It carries the names of both.</summary>
    public const string StepDone = "TutorialStepDone";
}
