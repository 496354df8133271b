/*
 * Checks our encoder and decoder against a second library for each known message type, filled from
 * five seeds. The library's bytes must equal ours, it must read ours, and we must read what it
 * writes with packed numbers. Messages are compared by encoding them again, so they need no
 * equality of their own.
 */
using Orvanta.Common.proto;
using ProtoBuf.Meta;

namespace Orvanta.Common.Tests.Proto;

/// <summary>A common Protocol Buffers library, told the same schema, writes and reads the same bytes.</summary>
public class StockLibraryTests
{
    private static readonly RuntimeTypeModel s_stock = StockModel.Build();
    private static readonly RuntimeTypeModel s_packing = StockModel.Build(packed: true);

    [Fact]
    public void Both_write_the_same_bytes_and_read_each_others()
    {
        foreach (Type type in ProtobufSerializer.KnownTypes.Where(type => !type.IsEnum))
        {
            for (int seed = 0; seed < 5; seed++)
            {
                WireMessage message = new RandomMessages(seed).Fill((WireMessage)Activator.CreateInstance(type)!);
                byte[] ours = message.ToBytes();
                AssertSame(ours, Encode(s_stock, message));
                AssertSame(ours, ((WireMessage)s_stock.Deserialize(new MemoryStream(ours), null, type)).ToBytes());
                // Our writer does not pack, so decoding and writing again must turn the packed
                // blocks back into single entries.
                AssertSame(ours, ((WireMessage)ProtobufSerializer.Deserialize(type, Encode(s_packing, message))).ToBytes());
            }
        }
    }

    private static byte[] Encode(RuntimeTypeModel model, WireMessage message)
    {
        using var stream = new MemoryStream();
        model.Serialize(stream, message);
        return stream.ToArray();
    }

    private static void AssertSame(byte[] expected, byte[] actual) =>
        Assert.Equal(Convert.ToHexString(expected), Convert.ToHexString(actual));
}
