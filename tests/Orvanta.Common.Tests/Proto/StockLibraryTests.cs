using Orvanta.Common.proto;
using ProtoBuf.Meta;

namespace Orvanta.Common.Tests.Proto;

/// <summary>A common Protocol Buffers library, told the same schema, writes and reads the same bytes.</summary>
public class StockLibraryTests
{
    private static readonly RuntimeTypeModel Stock = StockModel.Build();

    [Fact]
    public void Both_write_the_same_bytes_and_read_each_others()
    {
        foreach (var type in ProtobufSerializer.KnownTypes.Where(type => !type.IsEnum))
        {
            for (var seed = 0; seed < 5; seed++)
            {
                var message = new RandomMessages(seed).Fill((WireMessage)Activator.CreateInstance(type)!);
                var ours = Convert.ToHexString(message.ToBytes());
                using var stream = new MemoryStream();
                Stock.Serialize(stream, message);
                Assert.Equal(Convert.ToHexString(stream.ToArray()), ours);

                stream.Position = 0;
                var again = (WireMessage)Stock.Deserialize(stream, null, type);
                Assert.Equal(ours, Convert.ToHexString(again.ToBytes()));
            }
        }
    }
}
