namespace Orvanta.Common.Dirty;

/// <summary>
/// Finds all words of a list in one pass over a text (Aho-Corasick). Each state has a full row of transitions, so a byte costs one
/// look into an array, and a byte of a word 1 KB. It does not change once it is made, so threads can share it.
/// </summary>
internal sealed class Acsm
{
    private const int AlphabetSize = 256,
        None = -1;

    private readonly int[] _next;

    /// <summary>For each state the length of the longest word that ends there; 0 for none.</summary>
    private readonly int[] _longest;

    public Acsm(IReadOnlyCollection<byte[]> words)
    {
        int mostStates = 1 + words.Sum(word => word.Length);
        _next = new int[mostStates * AlphabetSize];
        _longest = new int[mostStates];
        Array.Fill(_next, None);
        int states = 1;
        foreach (byte[] word in words)
        {
            int state = 0;
            foreach (byte b in word)
            {
                ref int next = ref _next[(state * AlphabetSize) + b];
                if (next == None)
                    next = states++;
                state = next;
            }
            _longest[state] = word.Length;
        }
        Complete();
    }

    public int Step(int state, byte b) => _next[(state * AlphabetSize) + b];

    public int LongestWordAt(int state) => _longest[state];

    /// <summary>Fills each missing transition with that of the longest suffix that is the beginning of a word.</summary>
    private void Complete()
    {
        int[] suffixes = new int[_longest.Length];
        var open = new Queue<int>();
        open.Enqueue(0);
        while (open.TryDequeue(out int state))
            for (int b = 0; b < AlphabetSize; b++)
            {
                ref int next = ref _next[(state * AlphabetSize) + b];
                int beyond = state == 0 ? 0 : _next[(suffixes[state] * AlphabetSize) + b];
                if (next == None)
                {
                    next = beyond;
                    continue;
                }
                suffixes[next] = beyond;
                _longest[next] = Math.Max(_longest[next], _longest[beyond]);
                open.Enqueue(next);
            }
    }
}
