/*
 * Fills the space between the end guns with deckhouses, once Spread has given the slots their
 * places. BuildHouses walks the slots from bow to stern, so z falls as it goes, and cuts the lower
 * house wherever tubes or a gun stand on the deck. Except on destroyers, BuildUpperHouses then
 * adds a second level, which takes its floor and width from Houses and so has to come after it.
 * Arrange needs the lower houses before it can set raised guns at the right height.
 */
namespace Ostrel.Client.Models;

/// <summary>The houses below bridge, funnels and raised guns.</summary>
public sealed partial class GunShipLayout
{
    private void BuildHouses(List<Slot> slots, float front, float back, IEnumerable<float> raisedGuns, GunShape gun)
    {
        float half = _lines.Beam * _style.Number("house", 0.52f) / 2;
        // Above calibre 200, wing turrets need the deck edge, so the house gives up a gun's width
        // and 1.2 m on each side.
        if (_turrets.Any(t => t.Letter is 'P' or 'S') && _plan.Calibre > 200)
            half = MathF.Min(half, _lines.Beam / 2 - gun.Width - 1.2f);
        float[] raised = [.. raisedGuns];
        float margin = gun.RingRadius * 1.15f;
        // With no raised gun ahead of front the two margins cancel out and the house begins at
        // front itself.
        float bow = raised.Where(z => z > front).DefaultIfEmpty(front - margin).Max() + margin;
        float stern = raised.Where(z => z < back).DefaultIfEmpty(back + margin).Min() - margin;

        // Small ships leave the deck open where nothing needs a house.
        float from = bow,
            last = bow,
            gap = _plan.Class == ShipClass.Destroyer ? 9 : 1000;
        foreach (Slot slot in slots)
        {
            float top = slot.At + slot.Length / 2,
                bottom = slot.At - slot.Length / 2;
            // With from at 40, tubes 6 m long at 10 leave a house from 13 to 40, and the next one
            // starts at 7.
            if (slot.Low)
                Close(top, bottom);
            else if (last - top > gap)
                Close(last - 1, top + 1);
            last = bottom;
        }
        Close(stern, stern);
        if (_plan.Class != ShipClass.Destroyer)
            BuildUpperHouses(slots);

        void Close(float to, float next)
        {
            // A piece of 2 m or less is dropped, but from still moves on, so the next house starts
            // behind the obstacle.
            if (from - to > 2)
                Houses.Add(Stand(to, from, half * 2));
            from = next;
        }
    }

    /// <summary>One below the bridge and one below the after control; on battleships they reach out to the funnels nearby.</summary>
    private void BuildUpperHouses(List<Slot> slots)
    {
        float towers = MathF.Max(Bridge?.Width ?? 0, After?.Width ?? 0) + 1;
        float width = MathF.Max(_lines.Beam * _style.Number("upper", 0.36f), towers),
            top = 0,
            bottom = 0;
        foreach (Slot slot in slots)
        {
            if (slot.Part is not (Part.Bridge or Part.After) && (slot.Part != Part.Funnel || _plan.Class == ShipClass.Cruiser))
                continue;
            float from = slot.At - slot.Length * 0.58f,
                to = slot.At + slot.Length * 0.58f;
            // Parts up to 5 m apart share one house. Two of length 10 at 20 and 8 reach 14.2 and
            // 13.8, so they merge into 2.2 to 25.8.
            if (top > bottom && bottom - to > 5)
                Close();
            if (top <= bottom)
                top = to;
            bottom = from;
        }
        Close();

        void Close()
        {
            if (top > bottom)
            {
                float middle = (top + bottom) / 2,
                    floor = GunDeckAt(middle);
                UpperHouses.Add(new House(bottom, top, MathF.Min(width, GunDeckWidthAt(middle) - 1.5f), floor - 0.3f, floor + 2.5f));
            }
            top = bottom = 0;
        }
    }

    private float GunDeckWidthAt(float z)
    {
        foreach (House house in Houses)
            if (z >= house.From && z <= house.To)
                return house.Width;
        return _lines.Beam;
    }

    private House Stand(float from, float to, float width)
    {
        float low = MathF.Min(_lines.DeckAt(from), _lines.DeckAt(to)),
            high = MathF.Max(_lines.DeckAt(from), _lines.DeckAt(to));
        // The narrower end sets the limit, less 0.8 m a side, though the minimum of 2.5 m wins
        // over it.
        float fits = 2 * MathF.Min(_lines.DeckHalfAt(from), _lines.DeckHalfAt(to)) - 1.6f;
        return new House(from, to, MathF.Max(MathF.Min(width, fits), 2.5f), low - 0.4f, high + Storey);
    }
}
