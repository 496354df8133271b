using Orvanta.Common.Battle;

namespace Ostrel.Rules.Ships;

/// <summary>
/// How many anti-aircraft mounts a ship has. The tables divide her air defence among them and her model carries them, so both ask
/// here. Each stands for a battery of guns: every shot is a networked object, so they are few and strong.
/// </summary>
public static class AirDefenceMounts
{
    /// <summary>Light guns are there from the start, medium ones from grade III and heavy ones on surface ships from the thirties on.</summary>
    public static int Count(AntiGunType size, int grade, int year, bool isSubmarine)
    {
        bool isFitted = size switch
        {
            AntiGunType.SmallAntiGun => true,
            AntiGunType.MedianAntiGun => grade >= 3,
            AntiGunType.LargeAntiGun => year >= 1930 && !isSubmarine,
            _ => false,
        };
        return isFitted ? 2 + (grade / 4) : 0;
    }
}
