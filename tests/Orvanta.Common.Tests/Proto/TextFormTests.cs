/*
 * Fixes the text that messages give for logs, character by character, odd spellings and spaces
 * included. Forms pairs each message with its whole text for one theory; the login reply is
 * checked at its start and end only. The texts follow no common pattern: tokens are masked or left
 * out, bytes appear as a length, and ShopGood gives just its full type name.
 */
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Proto;

public class TextFormTests
{
    /// <summary>
    /// Messages with little or nothing set are here because their texts must cope with missing
    /// values: GameGo leaves the places empty, while CorvexBindResponse writes null for its error.
    /// </summary>
    public static TheoryData<WireMessage, string> Forms =>
        new()
        {
            { new SimpleResponse(), "False/" },
            {
                new Ints { Values = { 3, 5, 8 } },
                "3,5,8"
            },
            {
                new Binaries { Items = { Array.Empty<byte>(), new byte[3] } },
                "byte[0],byte[3]"
            },
            {
                new ServerInfo
                {
                    Id = 7,
                    Host = "x",
                    Port = 5055,
                },
                "7:x:5055"
            },
            {
                new DoNewbieStepRequest { Step = 3 },
                "Step=3,Data=byte[0]"
            },
            {
                new RecheckSessionRequest { Token = "secret", Udid = "device" },
                "(***-***)"
            },
            {
                new ResearchRequest { Type = ResearchType.component, PriceType = "normal" },
                "Type=component,ItemId=0,MinorItemId=0,PriceType=normal"
            },
            { new CallUpResponse(), "Success=False,Err=, Sailor={0/0}" },
            {
                new PaidOrderRequest { Data = "paid" },
                "OrderId=,MarketChannelOrderId=,Data=4"
            },
            { new GameGo(), "Server={},UseUDP=False,Channel={},Players=," },
            {
                new PlayerFriends
                {
                    Friends =
                    {
                        new PlayerFriend { PlayerId = 1 },
                        new PlayerFriend(),
                    },
                },
                "PlayerId=1;PlayerId=0"
            },
            { new ShopGood(), "Orvanta.Common.proto.ShopGood" },
            {
                new ExperienceAbsorbRequest
                {
                    // The text does not use the members' names: TargetSailorId shows as SailorId
                    // and SourceSailors as Absorts, with each entry as a pair of sailor and count.
                    TargetSailorId = 9,
                    SourceSailors =
                    {
                        new SailorAbsorb { PlayerSailorId = 5, Count = 1 },
                        new SailorAbsorb { PlayerSailorId = 6, Count = 3 },
                    },
                },
                "SailorId=9,Absorts=[(5, 1),(6, 3)]"
            },
            {
                new CallUpFullResponse { Sailors = { new PlayerSailor { PlayerSailorId = 5 } } },
                "Success=False,Error=,Sailors=[,5]"
            },
            {
                new BattlePlayer
                {
                    // The token is set so that the test would notice it in the text, which must
                    // hold Id and Name alone.
                    Id = -2,
                    Name = "robot",
                    Token = "secret",
                },
                "[Id=-2,Name=robot]"
            },
            { new CorvexBindResponse(), "Success=False,Error=null,UId=0" },
        };

    [Theory, MemberData(nameof(Forms))]
    public void Logs_show_messages_in_their_text_form(WireMessage message, string text) => Assert.Equal(text, message.ToString());

    [Fact]
    public void The_login_reply_shows_sizes_alone()
    {
        // Notice shows as its length, 10, and the final other=byte[5] adds the 2 bytes of
        // PlayerDayPvp to the 3 of CurrentNotice. The text between start and end is left
        // unchecked.
        string text = new PlayerAuthResponse
        {
            Success = true,
            Notice = "0123456789",
            PlayerDayPvp = new byte[2],
            CurrentNotice = new byte[3],
        }.ToString();
        Assert.StartsWith("Success=True, Notice=10,Info=byte[0],", text);
        Assert.EndsWith(",Sailors=byte[0], other=byte[5]", text);
    }
}
