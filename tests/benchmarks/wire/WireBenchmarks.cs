/*
 * Compares the generated codecs with HandCodec on a small request, a list of 300 buildings and a
 * mix of 100 updates, each written and read. SetUp fills the messages and keeps the body of each
 * as the generated writer makes it. The read benchmarks of both sides decode these same bytes, so
 * HandCodec must follow the generated layout exactly. The write benchmarks share one buffer, which
 * each write starts anew.
 */
using System.Buffers;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using NetworkMessage;
using OBase.Network;

namespace Tests.Benchmarks.Wire;

/// <summary>Whole frames through the generated codecs, beside the same work written by hand for just these messages.</summary>
[Config(typeof(InProcess)), MemoryDiagnoser, GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory), CategoriesColumn]
public class WireBenchmarks
{
    // Short, and in this process: the tool need not build the solution once more for each method.
    private sealed class InProcess : ManualConfig
    {
        public InProcess() => AddJob(Job.ShortRun.WithToolchain(InProcessEmitToolchain.Instance));
    }

    /// <summary>
    /// Its 65,536 bytes hold the largest of these messages, so growing the buffer is no part of
    /// what is measured.
    /// </summary>
    private readonly ArrayBufferWriter<byte> _output = new(1 << 16);

    private readonly CS_BUILDING_UPGRADE _request = new() { objectId = new(501), byInstant = true };
    private readonly SC_INIT_BUILDING_DATA _buildings = new();
    private readonly SC_UPDATE_FIELD_OBJECT_OPTIMIZED _updates = new();
    private byte[] _requestBody = [],
        _buildingsBody = [],
        _updatesBody = [];

    [GlobalSetup]
    public void SetUp()
    {
        // The buildings fill rows of 20, each on its own spot: number 45 gets template 5, x 5 and
        // y 2.
        for (int i = 0; i < 300; i++)
            _buildings.buildings.Add(
                new BuildingData
                {
                    objectId = new(i),
                    templateId = i % 40,
                    level = 5,
                    x = i % 20,
                    y = i / 20,
                }
            );
        // The bodies are made after both loops because they are copies of the messages as they
        // stand at that moment.
        for (int i = 0; i < 100; i++)
            _updates.updatedOptimized.Add(Update(i));
        (_requestBody, _buildingsBody, _updatesBody) = (Body(_request), Body(_buildings), Body(_updates));
    }

    /// <summary>
    /// The remainder picks the class, so 100 updates hold 25 of each and the reader has to change
    /// class at every step. Number 6 has remainder 2 and becomes an hp update.
    /// </summary>
    private static FieldObjectUpdateData Update(int i) =>
        (i % 4) switch
        {
            0 => new UpdateTroopMoveData
            {
                objectId = i,
                position = new(i, 5),
                moveData = new()
                {
                    state = EMoveState.Move,
                    speed = 3,
                    path = { new(1, 2), new(3, 4), new(5, 6) },
                },
            },
            1 => new UpdatePositionData { objectId = i, position = new(i, 6) },
            2 => new UpdateObjectHpData { objectId = i, hp = 100.5 },
            _ => new UpdateUserTroopData
            {
                objectId = i,
                characterName = "Sigrun",
                stayAt = 7,
                allianceInitial = "VAL",
                templeLevel = 12,
            },
        };

    /// <summary>
    /// Cuts the header off the frame, since both readers start at the type number.
    /// </summary>
    private static byte[] Body(INetworkSerializable message)
    {
        var output = new ArrayBufferWriter<byte>();
        FrameWriter.TryWrite(output, message, false, out _);
        return output.WrittenSpan[Frame.Header..].ToArray();
    }

    private int Write(INetworkSerializable message)
    {
        // Without this, each run would add to the bytes of the one before, and the buffer would
        // grow.
        _output.ResetWrittenCount();
        FrameWriter.TryWrite(_output, message, false, out _);
        return _output.WrittenCount;
    }

    /// <summary>
    /// The prefix goes with the names of the messages: CS for the request, SC for the two lists.
    /// </summary>
    private static INetworkSerializable Read(byte[] body, MessagePrefix prefix)
    {
        MessageReader.TryRead(body, prefix, out var message, out _);
        return message!;
    }

    [BenchmarkCategory("write a request"), Benchmark]
    public int WriteRequest() => Write(_request);

    [BenchmarkCategory("write 300 buildings"), Benchmark]
    public int WriteBuildings() => Write(_buildings);

    [BenchmarkCategory("write 100 updates"), Benchmark]
    public int WriteUpdates() => Write(_updates);

    /// <summary>
    /// The message is returned so that BenchmarkDotNet uses it and the work cannot be optimised
    /// away; the writes return their length for the same reason.
    /// </summary>
    [BenchmarkCategory("read a request"), Benchmark]
    public object ReadRequest() => Read(_requestBody, MessagePrefix.CS);

    [BenchmarkCategory("read 300 buildings"), Benchmark]
    public object ReadBuildings() => Read(_buildingsBody, MessagePrefix.SC);

    [BenchmarkCategory("read 100 updates"), Benchmark]
    public object ReadUpdates() => Read(_updatesBody, MessagePrefix.SC);

    /// <summary>
    /// The results are grouped by category, so this is the baseline only for the benchmark with the
    /// very same category text. A changed text on one side would part the pair and lose the ratio.
    /// </summary>
    [BenchmarkCategory("write a request"), Benchmark(Baseline = true)]
    public int WriteRequestByHand() => HandCodec.Write(_output, _request);

    [BenchmarkCategory("write 300 buildings"), Benchmark(Baseline = true)]
    public int WriteBuildingsByHand() => HandCodec.Write(_output, _buildings);

    [BenchmarkCategory("write 100 updates"), Benchmark(Baseline = true)]
    public int WriteUpdatesByHand() => HandCodec.Write(_output, _updates);

    /// <summary>
    /// Unlike MessageReader it needs no prefix, because the type number alone tells its three
    /// messages apart.
    /// </summary>
    [BenchmarkCategory("read a request"), Benchmark(Baseline = true)]
    public object ReadRequestByHand() => HandCodec.Read(_requestBody);

    [BenchmarkCategory("read 300 buildings"), Benchmark(Baseline = true)]
    public object ReadBuildingsByHand() => HandCodec.Read(_buildingsBody);

    [BenchmarkCategory("read 100 updates"), Benchmark(Baseline = true)]
    public object ReadUpdatesByHand() => HandCodec.Read(_updatesBody);
}
