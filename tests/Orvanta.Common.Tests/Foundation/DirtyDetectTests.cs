/*
 * Checks that DirtyDetect masks listed words despite capitals, wide letters or characters put
 * between their letters. In the list, a line with # is skipped, only the part before a space or
 * tab counts, and "..." matches nothing. Finds must agree with Mask on whether there was a hit.
 */
using Orvanta.Common.Dirty;

namespace Orvanta.Common.Tests.Foundation;

public class DirtyDetectTests
{
    private static readonly DirtyDetect s_words = new(["# a comment", "bad", "badger with what follows", "tab\tx", "heiß", "傻瓜", "..."]);

    [Theory]
    [InlineData("a bad day", "a *** day")]
    [InlineData("BADGERS", "******S")]
    [InlineData("b.a,d!", "*****!")]
    [InlineData("b1a2d", "*1*2*")]
    [InlineData("ｂＡd", "*******")]
    [InlineData("傻x瓜", "***x***")]
    [InlineData("傻 瓜、傻。瓜", "*** ***、*********")]
    [InlineData("HEIß", "*****")]
    [InlineData("we are ba dogs", "we are ba dogs")]
    [InlineData("comment with x 傻", "comment with x 傻")]
    [InlineData("", "")]
    public void Forbidden_words_are_masked_however_they_are_written(string text, string masked)
    {
        // A masked character becomes one star for each of its UTF-8 bytes: ß gives two, 傻 and ｂ
        // give three. Punctuation inside a word is masked with it, while digits, spaces and
        // foreign letters in between stay readable.
        Assert.Equal(masked, s_words.Mask(text));
        Assert.Equal(masked != text, s_words.Finds(text));
    }
}
