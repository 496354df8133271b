/*
 * Pins the exact bytes that messages encode to, and what decoding makes of missing fields and of
 * numbers that an enumeration lacks. Encodings feeds pairs of message and hexadecimal text to one
 * theory; two further tests cover declared defaults and enumeration members. The rule behind the
 * texts is that a number without a declared default is written even when it is zero, while a field
 * that equals its declared default is left out.
 */
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Proto;

public class SchemaTests
{
    /// <summary>What peers send for messages of which nothing, or little, was set.</summary>
    public static TheoryData<WireMessage, string> Encodings =>
        new()
        {
            {
                new PlayerInfo(),
                "08002000280040004800500058006000680070008001008801009001" + "00A00100A80100B00100B80100C00100D80100E00100"
            },
            {
                new GetRanklistRequest { Type1 = RankType1.RANK_TYPE1_PLAYE, PageNum = 0 },
                "08011000180020002800"
            },
            {
                new GetRanklistRequest { Type1 = RankType1.RANK_TYPE1_PLAYE },
                "0801100018002000"
            },
            { new BattleFirstWinRewardConfig(), "09" + "0000000000000000" + "11" + "0000000000000000" + "18002000" },
            { new PlayerItem(), "08001000180020003000" },
            {
                new ItemChanged { Reason = ItemChangedReason.SetOptionalWheelPackage },
                "10C001"
            },
            {
                new SignResponse { info = new PlayerSignInfo() },
                "08001A06080010001800"
            },
            {
                new SailorTalent { Id = 7, Level = 3 },
                "0807800203"
            },
            {
                new PlayerSailor { Type = NewbieSailorType.NormalSailor },
                "080018002000280030003800500058006000680070007800800100900101980100"
            },
            {
                new PropertyValue
                {
                    // Key 21 is field 4 as a fixed 64-bit value, 4 * 8 + 1, and 0.5 follows as a
                    // double with its lowest byte first.
                    PropertyId = 3,
                    PropertyType = 1,
                    Value = 0.5,
                },
                "08031001180021000000000000E03F"
            },
            {
                new PlayerShipAccessory { Index = 2, Accessory = new PlayerAccessory() },
                "0802120C080010001800280030003800"
            },
            { new ServerRegist(), "1000300038004800" },
            { new GmSendSystemMailRequest(), "08001000400048005000" },
            { new FPSSample(), "0800" + "110000000000000000" + "190000000000000000" },
            { new BattleSummarize(), "080010002000280030005000" },
            {
                new AdditionValue { Value = 0.5f },
                "0800150000003F"
            },
            {
                new JoinRoomRequest { RoomId = ulong.MaxValue },
                "08FFFFFFFFFFFFFFFFFF01"
            },
            {
                new PackageItemInfo { Weight = -0.0f },
                "0800100018002800"
            },
            {
                new OpenPackageReq { LimitOnEveryDay = true },
                "08001000180020002801"
            },
            {
                new ActivityReward { ActivityId = 5, ActivityLevel = 2 },
                "080510021800"
            },
            {
                new PlayerActivitys { Activities = { new PlayerActivity() } },
                "220C080010001800280030003800"
            },
        };

    /// <summary>
    /// A key is the field number times 8 plus the wire type, and varints carry seven bits a byte,
    /// low ones first. Thus 80 02 in the talent's text is 256, field 32, and 03 its value. The
    /// ranking request shows a default at work: page 0 is written as 28 00, but an unset page is 1
    /// and vanishes.
    /// </summary>
    [Theory, MemberData(nameof(Encodings))]
    public void Messages_of_the_schema_travel_as_peers_expect(WireMessage message, string hex) =>
        Assert.Equal(hex, Convert.ToHexString(message.ToBytes()));

    [Fact]
    public void Declared_defaults_are_left_out_and_come_back()
    {
        // These are fields 24, 25 and 26. The last two have declared defaults, which is why an
        // empty PlayerInfo has nothing between C0 01 00 and D8 01 00.
        var info = new PlayerInfo { compose_accessory_count_every_day = 3, compose_accessory_last_time = "2021-05-01" };
        Assert.Contains("C00100" + "C80103" + "D2010A" + Convert.ToHexString("2021-05-01"u8), Convert.ToHexString(info.ToBytes()));
        Assert.Equal("1970-01-01", WireMessage.Decode<PlayerInfo>(new PlayerInfo().ToBytes()).compose_accessory_last_time);
        Assert.Equal(1, WireMessage.Decode<GetRanklistRequest>([]).PageNum);
    }

    [Theory]
    [InlineData(174, true)]
    [InlineData(175, false)]
    [InlineData(179, true)]
    public void Enumerations_accept_only_their_members(int reason, bool valid)
    {
        // Option and ItemChanged both carry a varint in field 2. Cutting off 08 01, the Id, leaves
        // 10 AE 01 for 174, which decodes as a Reason, so even a value that the enumeration lacks
        // can be sent.
        byte[] bytes = new Option { Id = 1, Value = reason }.ToBytes()[2..]; // field 2 alone
        Exception thrown = Record.Exception(() => WireMessage.Decode<ItemChanged>(bytes));
        Assert.Equal(valid, thrown is null);
    }
}
