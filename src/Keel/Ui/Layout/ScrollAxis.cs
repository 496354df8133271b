/*
 * Which ways a scroll view moves; Vertical unless set otherwise.
 */
namespace Keel;

public enum ScrollAxis
{
    Vertical,
    Horizontal,
    Both,
}
