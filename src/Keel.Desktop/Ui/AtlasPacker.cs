/*
 * Places rectangles on square pages by filling shelves from left to right. TryPlace takes the
 * lowest shelf that fits, or has AddShelf open one below the last on the first page with enough
 * height left. _used holds how far down each page is taken. Room comes back only through Clear,
 * after which earlier places may be given out again.
 */
namespace Keel.Desktop;

/// <summary>Finds room for pictures on pages, in shelves of about their height.</summary>
internal sealed class AtlasPacker(int pageSize, int pageCount)
{
    private readonly List<Shelf> _shelves = [];
    private readonly int[] _used = new int[pageCount];

    private sealed class Shelf(int page, int top, int height)
    {
        public int Page { get; } = page;

        public int Top { get; } = top;

        public int Height { get; } = height;

        public int Used { get; set; }
    }

    /// <summary>False when all pages are full.</summary>
    public bool TryPlace(int width, int height, out (int Page, int X, int Y) place)
    {
        Shelf? best = null;
        foreach (Shelf shelf in _shelves)
        {
            // A shelf may be taller than asked, but not by much: a height of 20 takes shelves from
            // 20 up to 30.
            if (shelf.Height < height || shelf.Height > height * 1.3f + 4 || shelf.Used + width > pageSize)
                continue;
            if (best is null || shelf.Height < best.Height)
                best = shelf;
        }
        best ??= AddShelf(height);
        place = best is null ? default : (best.Page, best.Used, best.Top);
        if (best is not null)
            best.Used += width;
        return best is not null && width <= pageSize;
    }

    public void Clear()
    {
        _shelves.Clear();
        Array.Clear(_used);
    }

    private Shelf? AddShelf(int height)
    {
        // Rounds up to a multiple of 4, as 21 to 24, so that nearly equal heights share a shelf.
        int rounded = (height + 3) / 4 * 4;
        for (int page = 0; page < pageCount; page++)
        {
            if (_used[page] + rounded > pageSize)
                continue;
            var shelf = new Shelf(page, _used[page], rounded);
            _used[page] += rounded;
            _shelves.Add(shelf);
            return shelf;
        }
        return null;
    }
}
