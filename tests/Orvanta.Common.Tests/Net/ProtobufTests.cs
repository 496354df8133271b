/*
 * Checks that messages, single values and lists survive encoding and decoding, where a value
 * without a message of its own is written as field 1.
 */
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Net;

public class ProtobufTests
{
    public static TheoryData<object, string> Values =>
        new()
        {
            {
                new ProtoInt64 { Value = 7 },
                "0807"
            },
            { "abc", "0A03616263" },
            { 300L, "08AC02" },
            {
                new List<string> { "abc", "abc" },
                "0A036162630A03616263"
            },
            {
                new List<long> { 1, 2 },
                "08010802"
            },
            {
                new List<Option>
                {
                    new() { Id = 7, Value = 1 },
                },
                "0A0408071001"
            },
        };

    [Theory]
    [MemberData(nameof(Values))]
    public void What_stands_alone_comes_back(object value, string hex)
    {
        Assert.Equal(hex, Protobuf.SerializeToHexString(value));
        // 1805 is field 3 with the value 5, which the target does not know: a message keeps it and
        // writes it after its own fields, other values drop it.
        object again = Protobuf.Deserialize(Convert.FromHexString("1805" + hex), value.GetType());
        Assert.Equal(value.GetType(), again.GetType());
        Assert.Equal(value is WireMessage ? hex + "1805" : hex, Protobuf.SerializeToHexString(again));
    }

    [Fact]
    public void No_bytes_give_an_empty_value()
    {
        Assert.Equal(0, Protobuf.Deserialize<ProtoInt64>(null).Value);
        Assert.Empty(Protobuf.DeserializeFromHexString<List<Option>>(null));
        // The list is written with a tag for each number but also read in packed form, here two
        // bytes under one tag.
        Assert.Equal([1, 2], Protobuf.DeserializeFromHexString<List<long>>("0A 02 01 02"));
    }
}
