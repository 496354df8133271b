/*
 * Numbers the effects of talents and items so that BuffManager can find the configuration of each
 * by its value; the numbers have gaps, so a value such as 8 lies between the bounds and still
 * names no effect.
 */
namespace Orvanta.Common.Battle;

/// <summary>The effects that talents and items can have; <see cref="BuffTypes"/> says what each does.</summary>
public enum BuffType
{
    /// <summary>
    /// Zero is also what an unset field of this type holds, so it stays apart from the numbered
    /// effects.
    /// </summary>
    MinBuffType = 0,
    BuffType001 = 1, BuffType002 = 2, BuffType003 = 3, BuffType004 = 4, BuffType005 = 5, BuffType006 = 6,
    BuffType007 = 7,
    BuffType101 = 101, BuffType102 = 102, BuffType103 = 103, BuffType104 = 104, BuffType105 = 105,
    BuffType106 = 106, BuffType107 = 107, BuffType108 = 108,
    BuffType201 = 201, BuffType202 = 202, BuffType203 = 203, BuffType204 = 204, BuffType205 = 205,
    BuffType206 = 206, BuffType207 = 207,
    BuffType301 = 301, BuffType302 = 302, BuffType303 = 303, BuffType304 = 304, BuffType305 = 305,
    BuffType306 = 306, BuffType307 = 307,
    BuffType401 = 401, BuffType402 = 402, BuffType403 = 403, BuffType404 = 404, BuffType405 = 405,
    BuffType501 = 501, BuffType502 = 502, BuffType503 = 503, BuffType504 = 504, BuffType505 = 505,
    BuffType506 = 506, BuffType507 = 507, BuffType508 = 508, BuffType509 = 509,
    BuffType601 = 601, BuffType602 = 602, BuffType603 = 603, BuffType604 = 604, BuffType605 = 605,
    BuffType606 = 606,
    BuffType701 = 701, BuffType702 = 702, BuffType703 = 703, BuffType704 = 704,
    BuffType800 = 800, BuffType801 = 801, BUffType802 = 802,
    BuffType901 = 901, BuffType902 = 902, BuffType903 = 903,
    BuffType1000 = 1000, BuffType1001 = 1001, BuffType1002 = 1002, BuffType1003 = 1003,
    /// <summary>
    /// One above BuffType1003, so an effect numbered 1004 or higher would need this bound raised to
    /// stay below it.
    /// </summary>
    MaxBuff = 1004,
}
