/*
 * Spreads the reading of the tables over frames, so that the bar can move between steps. Run picks
 * Load while the catalogue is unread and FillBar afterwards. Load ends in done or failed, FillBar
 * in done.
 */
using Keel;

namespace Ostrel.Client.Data;

/// <summary>Reads the game's tables while the loading screen goes on.</summary>
internal sealed class CatalogueLoading(Action<long> showProgress)
{
    /// <summary>A later login finds the tables there and only fills the bar again.</summary>
    public IEnumerable<Wait> Run(Action done, Action<Exception> failed)
    {
        // Run itself is no iterator, so the bar drops to 0 at the call, before the first wait.
        showProgress(0);
        return GameTables.IsCatalogueRead ? FillBar(done) : Load(done, failed);
    }

    private IEnumerable<Wait> FillBar(Action done)
    {
        for (int percent = 1; percent <= 100; percent++)
        {
            yield return Wait.FrameEnd;
            showProgress(percent);
        }
        done();
    }

    private IEnumerable<Wait> Load(Action done, Action<Exception> failed)
    {
        showProgress(10);
        yield return Wait.Frame;
        using IEnumerator<int> steps = GameTables.Read().GetEnumerator();
        // Apart from an error, only a step of exactly 100 ends the loop, so GameTables.Read has to
        // yield it.
        while (true)
        {
            if (Next(steps) is { } error)
            {
                failed(error);
                yield break;
            }
            showProgress(steps.Current);
            if (steps.Current == 100)
                break;
            yield return Wait.Frame;
        }
        done();
    }

    /// <summary>
    /// A method of its own, as C# allows no yield return in a try block that has a catch.
    /// </summary>
    private static Exception? Next(IEnumerator<int> steps)
    {
        try
        {
            steps.MoveNext();
            return null;
        }
        catch (Exception error)
        {
            Log.Default.Error(error);
            return error;
        }
    }
}
