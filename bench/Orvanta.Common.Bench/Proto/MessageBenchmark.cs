/*
 * Compares the speed and allocation of three Protocol Buffers codecs on the same messages: our
 * own, Google.Protobuf and protobuf-net. Sample objects are made first and hold each message in
 * our form, in Google's form and as bytes; the constructor then builds the login reply from them.
 * Every disagreement found on the way throws, so no timing starts on differing encodings. All
 * encoders write to one shared buffer, and what they return is a view of it that the next encoding
 * overwrites.
 */
using System.Buffers;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Columns;
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Google.Protobuf;
using Orvanta.Common.proto;
using Orvanta.Common.Tests.Proto;
using ProtoBuf.Meta;

namespace Orvanta.Common.Bench.Proto;

/// <summary>Each row is one message, or the parts of the login reply, by our codec and by two common libraries.</summary>
[MemoryDiagnoser]
[CategoriesColumn]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory)]
[HideColumns(Column.Error, Column.StdDev, Column.RatioSD, Column.Gen0, Column.Gen1, Column.Gen2, Column.AllocRatio)]
public class MessageBenchmark
{
    /// <summary>
    /// Built once for the class, so that preparing the model is not part of any measurement.
    /// </summary>
    private static readonly RuntimeTypeModel s_net = StockModel.Build();

    /// <summary>
    /// Starts at one mebibyte and is reused, so that growing it does not count as the cost of a
    /// codec unless a message is larger.
    /// </summary>
    private readonly ArrayBufferWriter<byte> _buffer = new(1 << 20);
    private readonly Sample<PlayerInfo, Peers.PlayerInfo> _player = new(SampleData.Player(), Peers.PlayerInfo.Parser);
    private readonly Sample<PlayerItems, Peers.PlayerItems> _items = new(SampleData.Items(300), Peers.PlayerItems.Parser);
    private readonly Sample<PlayerShips, Peers.PlayerShips> _ships = new(SampleData.Ships(60), Peers.PlayerShips.Parser);
    private readonly Sample<PlayerSailors, Peers.PlayerSailors> _sailors = new(SampleData.Sailors(200), Peers.PlayerSailors.Parser);
    private readonly Sample<DamagePacket, Peers.DamagePacket> _damage = new(SampleData.Damage(), Peers.DamagePacket.Parser);
    private readonly Sample<GetShopDatasResponse, Peers.GetShopDatasResponse> _shop = new(
        SampleData.Shop(400),
        Peers.GetShopDatasResponse.Parser
    );
    /// <summary>
    /// The encoded login reply that all three decoders of that category read.
    /// </summary>
    private readonly byte[] _login;

    /// <summary>
    /// The field initialisers have run by now, so each sample has already passed its own check.
    /// ToArray is needed because the two encodings that follow use the same buffer; each of them is
    /// compared before the next one starts.
    /// </summary>
    public MessageBenchmark()
    {
        _login = EncodeLogin().ToArray();
        if (!_login.AsSpan().SequenceEqual(EncodeLoginGoogle().Span) || !_login.AsSpan().SequenceEqual(EncodeLoginNet().Span))
            throw new InvalidOperationException("The libraries do not agree on the login reply");
    }

    /// <summary>
    /// The benchmarks run inside this process rather than in a generated project, with 5 warm-up
    /// and 15 measured iterations.
    /// </summary>
    public static void Run() =>
        BenchmarkRunner.Run<MessageBenchmark>(
            DefaultConfig.Instance.AddJob(
                Job.Default.WithToolchain(InProcessEmitToolchain.Instance).WithIterationCount(15).WithWarmupCount(5)
            )
        );

    /// <summary>
    /// The reply carries four messages as byte fields, so encoding takes two steps: each part into
    /// an array of its own, then the reply around them into the shared buffer.
    /// </summary>
    [BenchmarkCategory("login, encode"), Benchmark(Baseline = true, Description = "ours")]
    public ReadOnlyMemory<byte> EncodeLogin() =>
        Encoded(
            new PlayerAuthResponse
            {
                Success = true,
                PlayerInfo = _player.Ours.ToBytes(),
                PlayerItems = _items.Ours.ToBytes(),
                PlayerShips = _ships.Ours.ToBytes(),
                PlayerSailors = _sailors.Ours.ToBytes(),
            }
        );

    /// <summary>
    /// The same two steps with Google's classes, where a byte field is a ByteString.
    /// </summary>
    [BenchmarkCategory("login, encode"), Benchmark(Description = "Google.Protobuf")]
    public ReadOnlyMemory<byte> EncodeLoginGoogle() =>
        Encoded(
            new Peers.PlayerAuthResponse
            {
                Success = true,
                PlayerInfo = _player.Googles.ToByteString(),
                PlayerItems = _items.Googles.ToByteString(),
                PlayerShips = _ships.Googles.ToByteString(),
                PlayerSailors = _sailors.Googles.ToByteString(),
            }
        );

    /// <summary>
    /// Each part passes through the shared buffer, so ToArray must copy it before the next part
    /// resets that buffer. All four copies exist by the time the outer call starts to write.
    /// </summary>
    [BenchmarkCategory("login, encode"), Benchmark(Description = "protobuf-net")]
    public ReadOnlyMemory<byte> EncodeLoginNet() =>
        EncodedNet(
            new PlayerAuthResponse
            {
                Success = true,
                PlayerInfo = EncodedNet(_player.Ours).ToArray(),
                PlayerItems = EncodedNet(_items.Ours).ToArray(),
                PlayerShips = EncodedNet(_ships.Ours).ToArray(),
                PlayerSailors = EncodedNet(_sailors.Ours).ToArray(),
            }
        );

    /// <summary>
    /// Undoes both steps: first the reply, then the four messages in its byte fields. Returning
    /// them all together keeps the work from being optimised away; the tuple and its boxing cost
    /// the same in all three versions.
    /// </summary>
    [BenchmarkCategory("login, decode"), Benchmark(Baseline = true, Description = "ours")]
    public object DecodeLogin()
    {
        PlayerAuthResponse reply = WireMessage.Decode<PlayerAuthResponse>(_login);
        return (
            WireMessage.Decode<PlayerInfo>(reply.PlayerInfo),
            WireMessage.Decode<PlayerItems>(reply.PlayerItems),
            WireMessage.Decode<PlayerShips>(reply.PlayerShips),
            WireMessage.Decode<PlayerSailors>(reply.PlayerSailors)
        );
    }

    [BenchmarkCategory("login, decode"), Benchmark(Description = "Google.Protobuf")]
    public object DecodeLoginGoogle()
    {
        Peers.PlayerAuthResponse reply = Peers.PlayerAuthResponse.Parser.ParseFrom(_login);
        return (
            Peers.PlayerInfo.Parser.ParseFrom(reply.PlayerInfo),
            Peers.PlayerItems.Parser.ParseFrom(reply.PlayerItems),
            Peers.PlayerShips.Parser.ParseFrom(reply.PlayerShips),
            Peers.PlayerSailors.Parser.ParseFrom(reply.PlayerSailors)
        );
    }

    /// <summary>
    /// The parts of our reply class may be null by their type, which is why DecodedNet accepts
    /// null.
    /// </summary>
    [BenchmarkCategory("login, decode"), Benchmark(Description = "protobuf-net")]
    public object DecodeLoginNet()
    {
        PlayerAuthResponse reply = DecodedNet<PlayerAuthResponse>(_login);
        return (
            DecodedNet<PlayerInfo>(reply.PlayerInfo),
            DecodedNet<PlayerItems>(reply.PlayerItems),
            DecodedNet<PlayerShips>(reply.PlayerShips),
            DecodedNet<PlayerSailors>(reply.PlayerSailors)
        );
    }

    /// <summary>
    /// Encodes the same prepared object every time, so creating the message is not in the figure,
    /// unlike the login reply, whose outer message is built anew.
    /// </summary>
    [BenchmarkCategory("damage, encode"), Benchmark(Baseline = true, Description = "ours")]
    public ReadOnlyMemory<byte> EncodeDamage() => Encoded(_damage.Ours);

    /// <summary>
    /// Googles is an IMessage, so this picks the other overload of Encoded.
    /// </summary>
    [BenchmarkCategory("damage, encode"), Benchmark(Description = "Google.Protobuf")]
    public ReadOnlyMemory<byte> EncodeDamageGoogle() => Encoded(_damage.Googles);

    /// <summary>
    /// protobuf-net works on our own message classes, so it takes the same object as the baseline.
    /// </summary>
    [BenchmarkCategory("damage, encode"), Benchmark(Description = "protobuf-net")]
    public ReadOnlyMemory<byte> EncodeDamageNet() => EncodedNet(_damage.Ours);

    /// <summary>
    /// All three damage decoders read the same array, on which our codec and Google's have been
    /// found to agree.
    /// </summary>
    [BenchmarkCategory("damage, decode"), Benchmark(Baseline = true, Description = "ours")]
    public object DecodeDamage() => WireMessage.Decode<DamagePacket>(_damage.Bytes);

    [BenchmarkCategory("damage, decode"), Benchmark(Description = "Google.Protobuf")]
    public object DecodeDamageGoogle() => Peers.DamagePacket.Parser.ParseFrom(_damage.Bytes);

    [BenchmarkCategory("damage, decode"), Benchmark(Description = "protobuf-net")]
    public object DecodeDamageNet() => DecodedNet<DamagePacket>(_damage.Bytes);

    /// <summary>
    /// The shop reply is made with an argument of 400, and follows the same pattern as the damage
    /// packet.
    /// </summary>
    [BenchmarkCategory("shop, encode"), Benchmark(Baseline = true, Description = "ours")]
    public ReadOnlyMemory<byte> EncodeShop() => Encoded(_shop.Ours);

    [BenchmarkCategory("shop, encode"), Benchmark(Description = "Google.Protobuf")]
    public ReadOnlyMemory<byte> EncodeShopGoogle() => Encoded(_shop.Googles);

    [BenchmarkCategory("shop, encode"), Benchmark(Description = "protobuf-net")]
    public ReadOnlyMemory<byte> EncodeShopNet() => EncodedNet(_shop.Ours);

    [BenchmarkCategory("shop, decode"), Benchmark(Baseline = true, Description = "ours")]
    public object DecodeShop() => WireMessage.Decode<GetShopDatasResponse>(_shop.Bytes);

    [BenchmarkCategory("shop, decode"), Benchmark(Description = "Google.Protobuf")]
    public object DecodeShopGoogle() => Peers.GetShopDatasResponse.Parser.ParseFrom(_shop.Bytes);

    [BenchmarkCategory("shop, decode"), Benchmark(Description = "protobuf-net")]
    public object DecodeShopNet() => DecodedNet<GetShopDatasResponse>(_shop.Bytes);

    /// <summary>
    /// Resetting moves the write position back to 0 without clearing the old bytes, so no time goes
    /// into zeroing. The result is valid only until the next call of any of the three encoding
    /// helpers.
    /// </summary>
    private ReadOnlyMemory<byte> Encoded(WireMessage message)
    {
        _buffer.ResetWrittenCount();
        message.WriteTo(_buffer);
        return _buffer.WrittenMemory;
    }

    private ReadOnlyMemory<byte> Encoded(IMessage message)
    {
        _buffer.ResetWrittenCount();
        message.WriteTo(_buffer);
        return _buffer.WrittenMemory;
    }

    /// <summary>
    /// Generic because the model chooses its serialiser by type; otherwise it treats the buffer as
    /// the two overloads above do.
    /// </summary>
    private ReadOnlyMemory<byte> EncodedNet<T>(T message)
    {
        _buffer.ResetWrittenCount();
        s_net.Serialize(_buffer, message);
        return _buffer.WrittenMemory;
    }

    /// <summary>
    /// A null array becomes an empty memory, which reads as a message with no fields set.
    /// </summary>
    private static T DecodedNet<T>(byte[]? bytes) => s_net.Deserialize<T>(new ReadOnlyMemory<byte>(bytes));

    /// <summary>One message as each library holds it, and its encoding, on which they must agree.</summary>
    private sealed class Sample<TOurs, TGoogles>
        where TOurs : WireMessage
        where TGoogles : IMessage<TGoogles>
    {
        /// <summary>
        /// Our encoding is the reference: Google's parser reads it, and writing the result again
        /// must give the same bytes. A field that one side drops or orders differently therefore
        /// stops the run at once, with the message's type named. The output of protobuf-net is
        /// compared in the constructor of MessageBenchmark, by way of the login reply.
        /// </summary>
        public Sample(TOurs ours, MessageParser<TGoogles> parser)
        {
            Ours = ours;
            Bytes = ours.ToBytes();
            Googles = parser.ParseFrom(Bytes);
            if (!Googles.ToByteArray().AsSpan().SequenceEqual(Bytes))
                throw new InvalidOperationException($"The libraries do not agree on {typeof(TOurs).Name}");
        }

        public TOurs Ours { get; }
        public byte[] Bytes { get; }
        /// <summary>
        /// Parsed from Bytes rather than filled by hand, so it holds the same values as Ours.
        /// </summary>
        public TGoogles Googles { get; }
    }
}
