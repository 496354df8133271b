/*
 * Runs the codec over all known protocol types instead of chosen examples, so a new type is
 * covered as soon as KnownTypes lists it. Messages are filled by RandomMessages and sent there and
 * back, enumerations are tried member by member, and damaged bytes go through Read, which accepts
 * a result or a ProtoException within a limit on memory. Fixed seeds make a failure repeatable.
 */
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Proto;

/// <summary>What holds for each of the 512 types, with values and bytes that nobody chose.</summary>
public class EveryTypeTests
{
    private static IEnumerable<Type> Messages => ProtobufSerializer.KnownTypes.Where(type => !type.IsEnum);

    [Fact]
    public void Random_messages_survive_the_way_there_and_back()
    {
        foreach (Type type in Messages)
        {
            for (int seed = 0; seed < 20; seed++)
            {
                WireMessage message = new RandomMessages(seed).Fill(Create(type));
                WireMessage again = Create(type);
                again.MergeFrom(message.ToBytes());
                // Compares the bytes first and then the text form, so that a value lost on the way
                // shows in either.
                Assert.Equal(Convert.ToHexString(message.ToBytes()), Convert.ToHexString(again.ToBytes()));
                Assert.Equal(message.ToString(), again.ToString());
            }
        }
    }

    [Fact]
    public void Every_member_of_an_enumeration_travels_alone_and_no_other_value()
    {
        var writer = new MessageWriter();
        foreach (Type type in ProtobufSerializer.KnownTypes.Where(type => type.IsEnum))
        {
            foreach (object member in Enum.GetValues(type))
            {
                // The writer is shared, so the bytes of the member before must go or they would be
                // read as well.
                writer.Clear();
                ProtobufSerializer.Serialize(member, writer);
                Assert.Equal(member, ProtobufSerializer.Deserialize(type, writer.Written));
            }
            Assert.Throws<ProtoException>(() => ProtobufSerializer.Serialize(Enum.ToObject(type, 77_777), writer));
            // ProtoInt32 lends its encoding, a number in field 1, to build a value that the
            // enumeration's own writer refuses. It relies on no enumeration declaring 77,777.
            Assert.Throws<ProtoException>(() => ProtobufSerializer.Deserialize(type, new ProtoInt32 { Value = 77_777 }.ToBytes()));
        }
    }

    /// <summary>Valid encodings with a few bytes changed reach far deeper than noise does.</summary>
    [Fact]
    public void Damaged_bytes_end_in_a_message_or_the_codecs_own_error()
    {
        var random = new Random(1);
        foreach (Type type in ProtobufSerializer.KnownTypes)
        {
            for (int round = 0; round < 60; round++)
            {
                byte[] bytes = new byte[random.Next(40)];
                random.NextBytes(bytes);
                // Two rounds of three start from a valid message; the others, and all rounds for
                // enumerations, keep the noise of up to 39 bytes.
                if (!type.IsEnum && round % 3 > 0)
                    bytes = new RandomMessages(round).Fill(Create(type)).ToBytes();
                for (int damage = random.Next(4); damage > 0 && bytes.Length > 0; damage--)
                    bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
                Read(type, bytes);
            }
        }
    }

    private static void Read(Type type, byte[] bytes)
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        try
        {
            Assert.NotNull(ProtobufSerializer.Deserialize(type, bytes));
        }
        catch (ProtoException) { }
        // An object for each two bytes is the most that a message can ask for.
        long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        // The fixed part leaves room for small inputs and the exception itself: 39 bytes may take
        // less than 25,600. Lengths claimed in the data must therefore not be allocated unchecked.
        Assert.True(allocated < 10_000 + 400L * bytes.Length, $"{allocated} bytes taken for {bytes.Length}");
    }

    private static WireMessage Create(Type type) => (WireMessage)Activator.CreateInstance(type)!;
}
