/*
 * Pins down the protobuf encoding of the messages: exact bytes for small cases, round trips for
 * lengths, and the errors for data that cannot be read or written. Most tests go through ToBytes
 * and either MergeFrom, which adds to an existing message, or Decode, which returns a new one. Hex
 * strings stand for the wire, where a field begins with a tag, its number times 8 plus its wire
 * type, so 08 is field 1 as a number and 0A is field 1 with a length.
 */
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Proto;

public class CodecTests
{
    /// <summary>
    /// A number of zero is written, and a null text is left out while an empty one is kept as 0A00.
    /// 300 becomes AC02, seven bits to a byte with the lowest first. A negative Int32 is widened to
    /// 64 bits and so takes ten bytes.
    /// </summary>
    public static TheoryData<WireMessage, string> Encodings =>
        new()
        {
            { new ProtoInt64(), "0800" },
            {
                new ProtoInt64 { Value = 300 },
                "08AC02"
            },
            {
                new ProtoInt32 { Value = -1 },
                "08FFFFFFFFFFFFFFFFFF01"
            },
            { new ProtoString(), "" },
            {
                new ProtoString { Text = "" },
                "0A00"
            },
            {
                new SimpleResponse { Success = true, Error = "abc" },
                "08011203616263"
            },
            {
                new Ints { Values = { 1, 2 } },
                "08010802"
            },
            {
                new Binaries { Items = { new byte[] { 1, 2 }, Array.Empty<byte>() } },
                "0A0201020A00"
            },
            {
                new CommonResponse { Error = CommonErrorCode.SystemError },
                "08E907"
            },
            {
                new I18NLanguage
                {
                    // The nested message takes 10 bytes, hence the second 0A: 2 + 5 for the
                    // language and 2 + 1 for the text.
                    Texts =
                    {
                        new I18NText { Language = "zh_CN", Text = "A" },
                    },
                },
                "0A0A0A057A685F434E120141"
            },
        };

    [Theory, MemberData(nameof(Encodings))]
    public void Messages_travel_in_their_wire_form(WireMessage message, string hex)
    {
        Assert.Equal(hex, Convert.ToHexString(message.ToBytes()));
        // MergeFrom needs an instance to fill, and the type is known only at run time.
        var again = (WireMessage)Activator.CreateInstance(message.GetType())!;
        again.MergeFrom(Convert.FromHexString(hex));
        Assert.Equivalent(message, again, strict: true);
    }

    /// <summary>
    /// One byte holds a length up to 127 and two hold up to 16,383, so 20,000 needs three. The
    /// letters take one to four bytes in UTF-8, which moves these borders to other counts of
    /// characters.
    /// </summary>
    [Theory]
    [InlineData(42)]
    [InlineData(43)] // with three bytes for each character the length may take two bytes, but takes one
    [InlineData(127)]
    [InlineData(128)]
    [InlineData(20_000)]
    public void Lengths_of_any_width_stand_before_texts_and_nested_messages(int length)
    {
        foreach (string letter in new[] { "a", "é", "海", "🚢" })
        {
            string text = string.Concat(Enumerable.Repeat(letter, length));
            var message = new I18NLanguage
            {
                Texts =
                {
                    new I18NText { Language = text, Text = "end" },
                    new I18NText { Text = text },
                },
            };
            I18NLanguage again = WireMessage.Decode<I18NLanguage>(message.ToBytes());
            // The second text has no language, which must come back as null and not as an empty
            // string.
            Assert.Equal([text, "end", null, text], again.Texts.SelectMany(t => new[] { t.Language, t.Text }));
        }
    }

    /// <summary>
    /// The same two numbers as one packed block, as a single number followed by a block, and as a
    /// fixed number of eight bytes, a plain number and an empty block.
    /// </summary>
    [Theory]
    [InlineData("0A020102")]
    [InlineData("08010A0102")]
    [InlineData("09010000000000000008020A00")]
    public void Repeated_numbers_are_read_packed_or_not(string hex) =>
        Assert.Equal([1, 2], WireMessage.Decode<Ints>(Convert.FromHexString(hex)).Values);

    [Fact]
    public void Unknown_fields_are_kept_and_written_last()
    {
        // Field 3 a number, field 40 a text, field 5 a group that holds a number.
        ProtoInt64 message = WireMessage.Decode<ProtoInt64>(Convert.FromHexString("1807C2020161" + "2B08012C" + "0805"));
        Assert.Equal(5, message.Value);
        // The known field came last but is written first; the unknown ones follow byte for byte in
        // their order of arrival.
        Assert.Equal("0805" + "1807C2020161" + "2B08012C", Convert.ToHexString(message.ToBytes()));
    }

    /// <summary>
    /// The number without end has eleven bytes, one more than 64 bits can need. The text after it
    /// claims int.MaxValue bytes, so adding that length to a position could overflow an int. In the
    /// last case a text of 5 bytes stands in a message of 3.
    /// </summary>
    [Theory]
    [InlineData(typeof(SimpleResponse), "0802", "Unexpected boolean value")]
    [InlineData(typeof(CommonResponse), "0800", "No Orvanta.Common.proto.CommonErrorCode enum is mapped to the wire-value 0")]
    [InlineData(typeof(ProtoInt64), "0001", "Invalid field in source data: 0")]
    [InlineData(typeof(ProtoInt64), "0A0101", "cannot have wire type")]
    [InlineData(typeof(ProtoInt64), "0C", "cannot have wire type")]
    [InlineData(typeof(ProtoInt64), "08", "ends after the data's end")]
    [InlineData(typeof(ProtoInt64), "08FFFFFFFFFFFFFFFFFFFF01", "Number without end")]
    [InlineData(typeof(ProtoString), "0AFFFFFFFF0761", "ends after the data's end")]
    [InlineData(typeof(I18NLanguage), "0A030A0561626364", "ends after the data's end")]
    public void Malformed_bytes_are_refused(Type type, string hex, string error)
    {
        var message = (WireMessage)Activator.CreateInstance(type)!;
        ProtoException thrown = Assert.Throws<ProtoException>(() => message.MergeFrom(Convert.FromHexString(hex)));
        Assert.Contains(error, thrown.Message);
    }

    [Fact]
    public void Repeated_fields_of_a_message_merge()
    {
        byte[] files = new PlayerFiles
        {
            CurrentShip = new PlayerShip { Status = ShipStatus.Sold, Attributes = "old" },
        }.ToBytes();
        byte[] newer = new PlayerFiles
        {
            CurrentShip = new PlayerShip
            {
                Id = 2,
                Status = ShipStatus.Normal,
                ConsumeItems = { new() },
            },
        }.ToBytes();
        // Joined encodings act as merges: the later id and status win, the attributes missing from
        // the newer bytes stay "old", and the list gains an item from each of the two newer
        // copies.
        PlayerShip ship = WireMessage.Decode<PlayerFiles>([.. files, .. newer, .. newer]).CurrentShip!;
        Assert.Equal((2, ShipStatus.Normal, "old", 2), (ship.Id, ship.Status, ship.Attributes, ship.ConsumeItems.Count));

        // Field 2 comes twice, and its bytes are joined instead of replaced.
        Assert.Equal([1, 2, 3], WireMessage.Decode<Notification>([0x12, 2, 1, 2, 0x0A, 0, 0x12, 1, 3]).Data);
    }

    [Fact]
    public void Bytes_that_only_mean_to_keep_us_busy_are_refused()
    {
        byte[] piece = new Notification { Cmd = "", Data = new byte[64 << 10] }.ToBytes();
        // 200 pieces of 64 KiB make about 13 MB. If each piece were joined by copying all the
        // earlier ones, more than 1.3 GB would be moved.
        byte[] pieces = Enumerable.Repeat(piece, 200).SelectMany(bytes => bytes).ToArray();
        Assert.Throws<ProtoException>(() => WireMessage.Decode<Notification>(pieces));

        // 0x13 opens a group in field 2, so this is a million groups nested in each other. Reading
        // them by plain recursion could exhaust the stack, which .NET cannot catch.
        byte[] groups = Enumerable.Repeat((byte)0x13, 1_000_000).ToArray();
        Assert.Throws<ProtoException>(() => WireMessage.Decode<Ints>(groups));
    }

    [Fact]
    public void Undeclared_members_and_missing_elements_cannot_be_written()
    {
        // The error of a new CommonResponse is 0, which no member of its enumeration has, so the
        // message can't be written until a code is set.
        ProtoException thrown = Assert.Throws<ProtoException>(() => new CommonResponse().ToBytes());
        Assert.Equal("No wire-value is mapped to the enum Orvanta.Common.proto.CommonErrorCode.0 at position 0", thrown.Message);
        Assert.Throws<ArgumentNullException>(() => new Binaries { Items = { null! } }.ToBytes());
        Assert.ThrowsAny<Exception>(() => new I18NLanguage { Texts = { null! } }.ToBytes());
    }

    [Fact]
    public void Types_are_found_by_name_and_carry_values_of_their_own()
    {
        Assert.Equal(typeof(Ints), ProtobufSerializer.FindType("Orvanta.Common.proto.Ints"));
        Assert.Equal(typeof(DevicePlatform), ProtobufSerializer.FindType("DevicePlatform"));
        // Names outside the protocol's own types are not found, not even the base class of the
        // messages.
        Assert.Null(ProtobufSerializer.FindType("String"));
        Assert.Null(ProtobufSerializer.FindType("WireMessage"));

        var writer = new MessageWriter();
        ProtobufSerializer.Serialize(DevicePlatform.Android, writer);
        // An enumeration value alone travels like a message that holds it in field 1.
        Assert.Equal("0802", Convert.ToHexString(writer.Written));
        Assert.Equal(DevicePlatform.Android, ProtobufSerializer.Deserialize(typeof(DevicePlatform), writer.Written));
        Assert.Throws<ArgumentException>(() => ProtobufSerializer.Serialize("text", writer));
    }
}
