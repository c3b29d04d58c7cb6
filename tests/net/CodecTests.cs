/*
 * Checks that messages and records keep their form on the wire. Samples makes filled objects and
 * the bytes expected of them; the messages' and records' own Write must give the same bytes, and
 * reading these back must give the same contents. Other tests hold fixed ids, lengths and replies,
 * compare the registries with the attributes on the types, and feed the reader short or wrong
 * bytes. Bytes is the common way to write a message, and it also proves that the length announced
 * is the length written.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Reflection;
using NetworkMessage;
using OBase.Network;
using OBase.Type;
using Xunit;

namespace Tests.Net;

public class CodecTests
{
    /// <summary>
    /// Finds the marked types by reflection, apart from the registries, so that the two can be
    /// compared. With inherit off, a type counts only for a mark of its own and not for that of its
    /// base.
    /// </summary>
    private static IEnumerable<(Type Type, T Mark)> Declared<T>()
        where T : Attribute =>
        from type in typeof(CS_PING).Assembly.GetTypes()
        let mark = type.GetCustomAttribute<T>(inherit: false)
        where mark is not null
        select (type, mark);

    [Fact]
    public void EveryMessageKeepsItsFormAndItsContents()
    {
        var samples = new Samples(1);
        // A fixed seed gives the same cuts in each run, so a failure can be repeated.
        var random = new Random(1);
        // A marked type without an entry would be passed over by the loop below, so the counts are
        // compared first.
        Assert.Equal(Declared<MessageAttribute>().Count(), MessageRegistry.All.Length);
        foreach (var info in MessageRegistry.All)
        {
            for (int round = 0; round < 5; round++)
            {
                var message = samples.Make(info);
                var expected = Samples.Bytes(message);
                Assert.Equal(expected, Bytes(message));
                Assert.True(MessageReader.TryRead(expected, info.Prefix, out var read, out var fault), fault);
                Assert.Equal(expected, Samples.Bytes(read));
                for (int cut = 0; cut < 10; cut++)
                {
                    // Next leaves out its upper bound, so the length runs from 0 to one less than
                    // the whole and at least one byte is missing. Each such message must be
                    // refused, with a false result and no exception.
                    int length = random.Next(expected.Length);
                    Assert.False(
                        MessageReader.TryRead(expected.AsSpan(0, length), info.Prefix, out _, out _),
                        $"{info.Name} was taken with {length} of {expected.Length} bytes"
                    );
                }
            }
        }
    }

    [Fact]
    public void EveryRecordKeepsItsFormAndItsContents()
    {
        var samples = new Samples(2);
        // Only classes are counted, as a marked type of another kind is not expected in this
        // registry.
        Assert.Equal(Declared<RecordAttribute>().Count(static one => one.Type.IsClass), RecordRegistry.All.Count);
        foreach (var info in RecordRegistry.All)
        {
            for (int round = 0; round < 5; round++)
            {
                var record = (SharedRecord)samples.Make(info.Type);
                var expected = Samples.Bytes(record);
                // Writers size their buffers by GetLength, so it has to be exact before Write is
                // tried.
                Assert.Equal(expected.Length, record.GetLength());
                var bytes = new byte[expected.Length];
                var writer = new WireWriter(bytes);
                record.Write(ref writer);
                Assert.Equal(expected, bytes);
                var reader = new WireReader(bytes);
                Assert.Equal(expected, Samples.Bytes(info.Read(ref reader)!));
                Assert.Null(reader.Fault);
                if (record is not ICustomCloneable cloneable)
                    continue;
                // A tagged record must be cloned as the type it really has, an untagged one as the
                // type registered.
                Assert.IsType(info.Tagged ? record.GetType() : info.Type, cloneable.Clone());
            }
        }
    }

    [Fact]
    public void AFreshMessageCanBeSent()
    {
        // Nothing is filled in here, so the values a new message starts with must be enough to
        // write it and read it back.
        foreach (var info in MessageRegistry.All)
        {
            var bytes = Bytes(info.Create());
            Assert.True(MessageReader.TryRead(bytes, info.Prefix, out _, out var fault), fault);
        }
    }

    /// <summary>
    /// A null id or length is not checked. A null reply is: it says that no reply may be found.
    /// Lengths are those of a newly made message, so 2 means the id alone.
    /// </summary>
    [Theory]
    [InlineData("CS_BUILDING_UPGRADE", 41746, 11, "SC_BUILDING_UPGRADE")]
    [InlineData("SC_BUILDING_UPGRADE", 42513, 15, null)]
    [InlineData("CS_REPAIR_WALL", null, 2, "SC_REPAIR_WALL")]
    [InlineData("CS_TIME_JOB_FINISH", null, 6, null)]
    [InlineData("CS_FILTER_VIEW_REQUEST", null, 12, null)]
    [InlineData("CS_TIME_JOB_REDUCE", 33427, null, "SC_TIME_JOB_REDUCE")]
    [InlineData("CS_TIME_JOB_REDUCE_INSTANT", 11558, null, "SC_TIME_JOB_REDUCE")]
    [InlineData("SC_RALLY_CHANGE_UNITRECOMMAND", 33428, null, null)]
    [InlineData("CS_VIP_POINT_DAILY_REWARD", 49732, 2, "SC_VIP_POINT_DAILY_REWARD")]
    [InlineData("CS_ALLIANCE_RESOURCE_GET_CURRENCY", 49733, 2, "SC_ALLIANCE_RESOURCE_GET_CURRENCY")]
    [InlineData("CS_CLEAR_TUTORIAL_FORCED", 675, null, "SC_CLEAR_TUTORIAL_FORCED")]
    [InlineData("SC_EVENT_SPAWN_VOZIZID_SEARCH", 15029, null, null)]
    [InlineData("SC_ACK", 1631, 10, null)]
    [InlineData("SC_AUTH", 53386, 6, null)]
    [InlineData("EE_START_PAGING_MESSAGE", 9924, 10, null)]
    [InlineData("EE_PAGING_MESSAGE", 12987, 6, null)]
    [InlineData("EE_COMPRESSED_MESSAGE", 63980, 6, null)]
    public void KnownIdsLengthsAndReplies(string name, int? id, int? length, string? reply)
    {
        var info = MessageRegistry.All.ToArray().Single(info => info.Name == name);
        if (id != null)
            Assert.Equal(id, info.Id);
        if (length != null)
            Assert.Equal(length, info.Create().GetRealLength());
        Assert.Equal(reply, MessageRegistry.Find(info.Reply)?.Name);
    }

    [Fact]
    public void RequestsArePairedAndMarked()
    {
        var all = MessageRegistry.All.ToArray().ToDictionary(static info => info.Name);
        foreach (var (type, declared) in Declared<MessageAttribute>())
        {
            var info = all[type.Name];
            // A message without a reply has 0 in the registry, and otherwise the id of the type
            // named in its attribute.
            Assert.Equal(declared.Reply is null ? 0 : all[declared.Reply.Name].Id, info.Reply);
            Assert.Equal(declared.Gap, info.Gap);
            Assert.Equal(declared.IgnoreReconnect, info.Marks.HasFlag(MessageMarks.IgnoreReconnect));
            Assert.Equal(type.IsDefined(typeof(AllowGuestAttribute), false), info.Marks.HasFlag(MessageMarks.AllowGuest));
            Assert.Equal(type.IsDefined(typeof(IgnoreFlowControlAttribute), false), info.Marks.HasFlag(MessageMarks.IgnoreFlowControl));
        }
        Assert.True(new CS_PING().IsAllowGuest() && new CS_PING().IsIgnoreFlowControl() && !new CS_PING().IsIgnoreReconnect());
    }

    [Fact]
    public void NumbersOfTaggedRecords()
    {
        Assert.Equal(26273, Id<CitySummaryData>());
        Assert.Equal(61250, Id<FieldObjectSummaryData>());
        Assert.Equal(57233, Id<BuffData>());
        Assert.Equal(29104, Id<PassFilterViewData>());
        Assert.Equal(45001, Id<ClientInfo>());
        static int Id<T>() => RecordRegistry.All.Single(record => record.Type == typeof(T)).Id;
    }

    /// <summary>
    /// The text starts with a length of four bytes, low byte first, that counts the closing zero.
    /// Above zero it counts single bytes, below zero units of two: FDFFFFFF is -3, so six bytes for
    /// "hi". The last four are refused: two end too early, 00000080 is the lowest int, which has no
    /// positive counterpart, and FFFFFF7F asks for far more than is there.
    /// </summary>
    [Theory]
    [InlineData("00000000", "")]
    [InlineData("FDFFFFFF 6800 6900 0000", "hi")]
    [InlineData("03000000 68 69 00", "hi")]
    [InlineData("01000000 00", "")]
    [InlineData("FFFFFFFF 0000", "")]
    [InlineData("03000000 68 69", null)]
    [InlineData("FDFFFFFF 6800 6900", null)]
    [InlineData("00000080 6800 6900", null)]
    [InlineData("FFFFFF7F 6800 6900", null)]
    public void Texts(string bytes, string? expected)
    {
        var reader = new WireReader(Convert.FromHexString(bytes.Replace(" ", "")));
        var text = reader.Text();
        // Expected null stands for a fault, whatever text came back with it.
        Assert.Equal(expected, reader.Fault == null ? text : null);
    }

    [Fact]
    public void DatesKeepTheirInstant()
    {
        // Three values of eight bytes each. The last is long.MaxValue, whose ticks are beyond what
        // a DateTime can hold, so it must leave a fault in the reader and not throw.
        var reader = new WireReader(Convert.FromHexString("0000" + "7C8B4D8ED748" + "00C000995C0ADC48" + "FFFFFFFFFFFFFF7F"));
        Assert.Equal(new DateTime(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc), reader.Date(reader.Take(8).Long()));
        Assert.Equal(new DateTime(2024, 1, 1, 0, 0, 0, DateTimeKind.Utc), reader.Date(reader.Take(8).Long()));
        Assert.Null(reader.Fault);
        reader.Date(reader.Take(8).Long());
        Assert.NotNull(reader.Fault);

        var local = new DateTime(2024, 7, 1, 12, 0, 0, DateTimeKind.Local);
        // An empty reader will do, since Date gets its value as an argument.
        reader = new WireReader([]);
        Assert.Equal(local, reader.Date(local.ToBinary()));
    }

    [Fact]
    public void ARecordOfAnotherFamilyIsRefusedAndNoRecordIsPassedOver()
    {
        var message = new SC_SPAWN_FIELD_OBJECT();
        // Without the four bytes of the list's count, two are left for the id. This confirms the
        // layout that Read builds by hand.
        var list = Bytes(message).Length - 4;
        Assert.Equal(2, list);
        // Tag 0 stands for no record. It is read without a fault and leaves nothing in the list.
        Assert.Empty(Read([0, 0], out var fault));
        Assert.Null(fault);
        // The first two are the tags of BuffData and CitySummaryData, which are records but not
        // field objects.
        foreach (ushort tag in (ushort[])[57233, 26273, 1])
        {
            Read(BitConverter.GetBytes(tag), out fault);
            Assert.Contains($"SC_SPAWN_FIELD_OBJECT was refused: it holds a record of type {tag} in place of FieldObjectData", fault);
        }

        static List<FieldObjectData> Read(byte[] item, out string? fault)
        {
            // Two bytes of id, four of count and then the item. Setting body[2] to 1 makes the
            // count 1, as the low byte comes first and the rest are zero.
            var body = new byte[6 + item.Length];
            BinaryPrimitives.WriteUInt16LittleEndian(body, SC_SPAWN_FIELD_OBJECT.packetID);
            body[2] = 1;
            item.CopyTo(body, 6);
            // A refused message also gives an empty list, so callers must look at the fault to
            // tell the two apart.
            return MessageReader.TryRead(body, MessagePrefix.SC, out var read, out fault) ? ((SC_SPAWN_FIELD_OBJECT)read).fieldObjects : [];
        }
    }

    [Fact]
    public void WhatIsMissingTravelsAsEmpty()
    {
        // A missing list is written as a count of 0, so the message has 2 + 4 = 6 bytes, and a
        // missing text must not make GetLength fail.
        var deck = new SC_INIT_COMMANDER_DATA { commanders = null! };
        Assert.Equal(6, Bytes(deck).Length);
        Assert.Equal(68, new ClientInfo { deviceName = null! }.GetLength());
    }

    private static byte[] Bytes(INetworkSerializable message)
    {
        // The buffer is exactly as large as the message says. A length too small leaves Write
        // without room, and one too large shows up as bytes left over.
        var bytes = new byte[message.GetRealLength()];
        var writer = new WireWriter(bytes);
        message.Write(ref writer);
        Assert.Equal(0, writer.Left);
        return bytes;
    }
}

internal static class TestBytes
{
    /// <summary>
    /// Reads eight bytes from the given one on, at any alignment and in the byte order of the
    /// machine. It checks no bounds, so the caller must have taken all eight first, as Take(8)
    /// does.
    /// </summary>
    public static long Long(this ref byte at) => System.Runtime.CompilerServices.Unsafe.ReadUnaligned<long>(ref at);
}
