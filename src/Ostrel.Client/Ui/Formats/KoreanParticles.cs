using System.Text.RegularExpressions;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A Korean particle depends on the sound before it, so texts write both of its forms, as in "{0}을(를)".</summary>
internal static partial class KoreanParticles
{
    private enum Ending
    {
        Vowel,
        L,
        Consonant,
    }

    /// <summary>Keeps the form that fits what stands before each particle. Texts in other languages stay as they are.</summary>
    public static string Choose(string text) => Engine.Current.Texts.Tag == "ko" ? Particles().Replace(text, FittingForm) : text;

    private static string FittingForm(Match particle)
    {
        Ending ending = EndingOf(particle.Groups["last"].ValueSpan[0]);
        return particle.Value switch
        {
            "을(를)" => ending == Ending.Vowel ? "를" : "을",
            "이(가)" => ending == Ending.Vowel ? "가" : "이",
            "은(는)" => ending == Ending.Vowel ? "는" : "은",
            "와(과)" => ending == Ending.Vowel ? "와" : "과",
            _ => ending == Ending.Consonant ? "으로" : "로",
        };
    }

    /// <summary>Figures are read in Korean, so that "10" and "1,000" end in a consonant. Of foreign words only the plain cases are known.</summary>
    private static Ending EndingOf(char last) =>
        last switch
        {
            >= '가' and <= '힣' => ((last - '가') % 28) switch
            {
                0 => Ending.Vowel,
                8 => Ending.L,
                _ => Ending.Consonant,
            },
            '1' or '7' or '8' or 'l' or 'L' => Ending.L,
            '0' or '3' or '6' or 'm' or 'M' or 'n' or 'N' => Ending.Consonant,
            _ => Ending.Vowel,
        };

    // Quotes and colour marks may stand between the word and its particle.
    [GeneratedRegex(@"(?<=(?<last>[\p{L}\p{N}])(\[[^\]]*\]|[^\p{L}\p{N}\s\[\]])*)(을\(를\)|이\(가\)|은\(는\)|와\(과\)|\(으\)로)")]
    private static partial Regex Particles();
}
