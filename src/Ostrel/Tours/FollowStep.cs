using Keel;
using Ostrel.Client.Tutorials;

namespace Ostrel.Tours;

/// <summary>The tour step "follow NAME by A, B".</summary>
internal static class FollowStep
{
    private const double LongestPause = 4,
        SecondsToRead = 1;

    /// <summary>
    /// Clicks what the guides of the port point at, until none has spoken for a while. Takes a picture of each step, and of each of the
    /// buttons that it clicks on the way.
    /// </summary>
    public static void Follow(Engine engine, Tourist tourist, string name, string[] buttons)
    {
        int pictures = 0;
        for (double end = engine.Time.RealNow + LongestPause; engine.Time.RealNow < end; tourist.Wait(0.1))
        {
            if (GameGuideManager.Instance is { CurrentStep: { } step, Panel.IsOpen: true })
            {
                TakePicture(step.Text);
                // A reward may have come up over it meanwhile.
                if (GameGuideManager.Instance is { Panel: { IsOpen: true, Control: { } control } })
                    tourist.Click(control);
            }
            else if (Array.Find(buttons, tourist.CanClick) is { } button)
            {
                TakePicture(button.Replace('/', '-'));
                tourist.Click(button);
            }
            else
                continue;
            end = engine.Time.RealNow + LongestPause;
        }

        void TakePicture(string what)
        {
            tourist.Wait(SecondsToRead);
            Console.WriteLine($"[{engine.Time.RealNow:0.0}] {what}");
            tourist.TakePicture($"{name}-{++pictures:00}-{what}");
        }
    }
}
