using Orvanta.Common.proto;
using ProtoBuf.Meta;

namespace Orvanta.Common.Tests.Proto;

/// <summary>A common Protocol Buffers library, told the same schema, writes and reads the same bytes.</summary>
public class StockLibraryTests
{
    private static readonly RuntimeTypeModel Stock = StockModel.Build();
    private static readonly RuntimeTypeModel Packing = StockModel.Build(packed: true);

    [Fact]
    public void Both_write_the_same_bytes_and_read_each_others()
    {
        foreach (var type in ProtobufSerializer.KnownTypes.Where(type => !type.IsEnum))
        {
            for (var seed = 0; seed < 5; seed++)
            {
                var message = new RandomMessages(seed).Fill((WireMessage)Activator.CreateInstance(type)!);
                var ours = message.ToBytes();
                AssertSame(ours, Encode(Stock, message));
                AssertSame(ours, ((WireMessage)Stock.Deserialize(new MemoryStream(ours), null, type)).ToBytes());
                AssertSame(ours, ((WireMessage)ProtobufSerializer.Deserialize(type, Encode(Packing, message))).ToBytes());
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
