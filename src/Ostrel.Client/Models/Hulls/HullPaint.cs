namespace Ostrel.Client.Models;

/// <summary>The colours of a ship, by where they go.</summary>
public sealed record HullPaint(Paint Side, Paint House, Paint Deck, Paint SteelDeck, Paint Bottom, Paint Boot, Paint Metal, Paint Glass);
