/*
 * Checks the text helpers: rules for player names, joining of name parts, encodings and hashes,
 * small formats such as queries, colors and rates, the Game Center signature, and indented text.
 * Apart from the signature, which needs a key and certificate made on the spot, the tests compare
 * fixed inputs with fixed results.
 */
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Orvanta.Common.Tests.Foundation;

public class TextTests
{
    /// <summary>
    /// The limit is a weight of 14, with 1 for a Latin letter and 2 for a Chinese character: six
    /// characters and "ab" weigh 12 + 2 and fit, "abc" makes 15.
    /// </summary>
    [Theory]
    [InlineData("abcdefghijklmn", false)]
    [InlineData("abcdefghijklmno", true)]
    [InlineData("舰队司令官们好", false)]
    [InlineData("舰队司令官们好啊", true)]
    [InlineData("舰队司令官们ab", false)]
    [InlineData("舰队司令官们abc", true)]
    public void WideCharactersWeighTwoInANamesLength(string name, bool tooLong) => Assert.Equal(tooLong, Util.IsInvaildNameLen(name));

    /// <summary>
    /// Letters of any of these scripts pass, and so do the underscore and the middle dot; a space,
    /// a hyphen, an emoji or an empty name does not.
    /// </summary>
    [Theory]
    [InlineData("Käpt_n·7", true)]
    [InlineData("함장さん司令", true)]
    [InlineData("", false)]
    [InlineData("two words", false)]
    [InlineData("ship🚢", false)]
    [InlineData("a-b", false)]
    public void NamesHoldLettersDigitsAndFewMarks(string name, bool valid) => Assert.Equal(valid, Util.IsVaildString(name));

    [Theory]
    [InlineData("  two \t  words ", "two words")]
    [InlineData("   ", null)]
    [InlineData("bell\u0007", null)]
    [InlineData("\u00FF", null)]
    public void TidiesNames(string typed, string? name) => Assert.Equal(name, Util.ValidNameFormat(typed));

    [Fact]
    public void JoinsNamesOfManyParts()
    {
        Assert.Equal("ShipTypeName", Util.FullCapitalize("ship-type_name"));
        Assert.Equal("shipType", Util.Camelize("ship-type"));
        // Between the two hyphens lies an empty part, which has no first letter to capitalize.
        Assert.ThrowsAny<Exception>(() => Util.FullCapitalize("ship--type"));
    }

    [Fact]
    public void Encodes()
    {
        Assert.Equal("0AFF", Util.ByteToHexStr([10, 255]));
        // Either case and blanks between the bytes are accepted, but an odd number of digits is
        // not.
        Assert.Equal([10, 255], Util.StrToHexByte("0a FF"));
        Assert.Throws<FormatException>(() => Util.StrToHexByte("0AF"));
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", Util.MD5("abc", lowercase: true));
        Assert.Equal("750C783E6AB0B503EAA86E310A5DB738", Util.HmacMd5("what do ya want for nothing?", "Jefe"));
        Assert.Equal("EFFCDF6AE5EB2FA2D27416D5F184DF9C259A7C79", Util.HmacSha1("what do ya want for nothing?", "Jefe"));
        Assert.Equal("舰", Util.Base64StringDecode(Util.Base64Encode("舰")));
    }

    [Fact]
    public void ReadsSmallFormats()
    {
        Assert.Equal("a=1&b=x", Util.FormatHTTPQueries(new Dictionary<string, object> { ["a"] = 1, ["b"] = "x" }));
        Assert.Equal("type=2&rate=0.5", Util.FormatHTTPQueries(new { type = 2, rate = 0.5f }));
        // A plain string is neither a dictionary nor an object with named values, so there is no
        // query.
        Assert.Null(Util.FormatHTTPQueries("a=1"));
        // 80 is 128 in decimal, divided by 255; the last 1 is the alpha, which the text does not
        // give.
        Assert.Equal(new(1, 128 / 255f, 0, 1), Util.GetColor("#FF8000"));
        Assert.Equal("unknown color Gray", Assert.Throws<ArgumentException>(() => Util.GetColor("Gray")).Message);
        // The sign sets the divisor: 50 / 100 = 0.5, 50 / 1000 = 0.05, and without a sign the
        // number stays.
        Assert.Equal([0.5, 0.05, 2], [Util.ParseRate("50%"), Util.ParseRate("50‰"), Util.ParseRate("2")]);
    }

    [Fact]
    public void TheGameCenterVouchesForOnePlayerOnly()
    {
        using var key = RSA.Create(2048);
        var request = new CertificateRequest("CN=test", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        using X509Certificate2 certificate = request.CreateSelfSigned(DateTimeOffset.UnixEpoch, DateTimeOffset.MaxValue);
        string salt = Convert.ToBase64String([1, 2, 3]);
        // The signed bytes are player, app, time and salt, in this order. The time takes eight
        // bytes with the highest first, so 0x010203040506 gets two zeros in front.
        byte[] signed = [.. "G:1app"u8, 0, 0, 1, 2, 3, 4, 5, 6, 1, 2, 3];
        string signature = Convert.ToBase64String(key.SignData(signed, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1));

        Assert.True(Util.GameCenterValid(certificate, "G:1", "app", 0x010203040506, salt, signature));
        // Only the player differs, which is enough to make the signature invalid.
        Assert.False(Util.GameCenterValid(certificate, "G:2", "app", 0x010203040506, salt, signature));
    }

    [Fact]
    public void IndentsNestedLines()
    {
        var text = new XTab();
        text.Add("a");
        // The exception passes through Tab, yet the indentation is taken back, so "c" stands at
        // the margin again.
        Assert.Throws<InvalidOperationException>(() =>
            text.Tab(() =>
            {
                text.Add("b");
                throw new InvalidOperationException();
            })
        );
        text.Add("c");
        Assert.Equal("a\n  b\nc", text.ToString());
    }
}
