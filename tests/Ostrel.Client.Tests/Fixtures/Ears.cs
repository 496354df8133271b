/*
 * Keeps each started clip's file name in order, and hands back null instead of a voice.
 */
using Keel;

namespace Ostrel.Client.Tests;

/// <summary>Notes which clips begin.</summary>
internal sealed class Ears : ISoundOutput
{
    public List<string> Heard { get; } = [];

    public ISoundVoice? Start(SoundClip clip, bool loops)
    {
        Heard.Add(Path.GetFileName(clip.Name));
        return null;
    }
}
