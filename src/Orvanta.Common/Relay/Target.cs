namespace Hawser;

/// <summary>Who executes a remote call. The relay keeps saved calls and replays them to players who join later.</summary>
public enum Target
{
    All = 0,
    AllSaved = 1,
    Others = 2,
    OthersSaved = 3,
    Host = 4,
    Broadcast = 5,
}
