/*
 * Checks the price of a good by the number of earlier purchases, and the pictures of goods that
 * come from the web. The pictures are served by a local stub and kept in a temporary folder, which
 * lets the test tell a stored picture from one that is fetched again.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Client.Tests.Data;

namespace Ostrel.Client.Tests.Shop;

public sealed class GoodTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The prices of the first three purchases are 99, 200 and 300, and the last one goes on. 90
    /// percent holds up to the third purchase and 80 after it: with 0 bought 89.1 becomes 89, with
    /// 2 it is 270, with 3 or 9 it is 240. Broken text means the full price, 200 for the second.
    /// </summary>
    [Theory]
    [InlineData("[[3,90],[5,80]]", 0, 89)]
    [InlineData("[[3,90],[5,80]]", 2, 270)]
    [InlineData("[[3,90],[5,80]]", 3, 240)]
    [InlineData("[[3,90],[5,80]]", 9, 240)]
    [InlineData("[[3,", 1, 200)]
    public void The_price_follows_the_number_of_the_purchase(string discounts, long bought, float price)
    {
        _game.Logged.Expect("no pairs of numbers");
        var good = ShopGoodData.Of(new ShopGood { Discount = discounts }, "any");
        good.AddPrices(
            new[] { 99, 200, 300 }.Select(
                (value, index) =>
                    new PlayerItem
                    {
                        Id = 12,
                        Value = value,
                        Order = index + 1,
                    }
            )
        );

        Assert.Equal(price, good.GetPrice(bought));
    }

    [Theory]
    [InlineData("diamond_60", false)]
    [InlineData("assetbundle://https://example.org/a,b/../../x.png", true)]
    [InlineData("http://example.org/x.png", false)]
    [InlineData("file:///etc/passwd", false)]
    public void Only_safe_web_addresses_are_fetched(string icon, bool isFetched) =>
        Assert.Equal(isFetched, GoodPictures.AddressOf(icon) is not null);

    [Fact]
    public void A_picture_from_the_web_is_fetched_once_and_what_is_none_is_left_out()
    {
        _game.Logged.Expect("no picture from");
        // The pictures are stored below this folder, so it has to be set before the first of them
        // is looked for.
        Folders.Data = Directory.CreateTempSubdirectory("ostrel-pictures-").FullName;
        using var web = new WebStub();
        web.Files["ship.png"] = [0x89, .. "PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\x04\0\0\0\x02"u8];
        web.Answer("page.png", "<html>");
        Uri ship = new($"{web.Address}/ship.png"),
            page = new($"{web.Address}/page.png");
        var pictures = new GoodPictures();
        // Find answers null until the picture has arrived, so the test asks again for up to 30
        // seconds.
        Wait(() => pictures.Find(ship)?.Width == 4);
        // Null alone could also mean that the answer is still on its way. The logged line shows
        // that it came and was turned down.
        Wait(() => pictures.Find(page) is null && _game.Logged.Lines.Any(line => line.Contains("page.png")));

        // With nothing left on the web, a new object can find the picture only in the folder. Tidy
        // then removes it, as the list of icons still in use doesn't name it.
        web.Files.Clear();
        Assert.Equal(4, new GoodPictures().Find(ship)?.Width);
        GoodPictures.Tidy(["diamond_60"]);
        Assert.Null(new GoodPictures().Find(ship));
        Directory.Delete(Folders.Data, recursive: true);

        static void Wait(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(condition, TimeSpan.FromSeconds(30)));
    }
}
