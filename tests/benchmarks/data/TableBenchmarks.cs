/*
 * Compares two ways of reading one large table from the same bytes, and times lookups in it. Make
 * writes an XML sheet, loads it with the game's loader and serializes the result into _bytes.
 * Table reads these bytes back with the game's options, while Serializer reads them into the Typed
 * classes below, which mirror the layout by position. LookUp works on the loaded _table and needs
 * no bytes.
 */
using BenchmarkDotNet.Attributes;
using DataCenter;
using MessagePack;
using NetworkMessage;
using BuildingLevels = DataCenter.BuildingLevel;

namespace Tests.Benchmarks.Data;

/// <summary>
/// A table of 200,000 rows, read by its own reader and by the serializer's typed one from the very same bytes.
/// The first may take 1.2 times as long as the second; looking a row up allocates nothing.
/// </summary>
[MemoryDiagnoser, ShortRunJob]
public class TableBenchmarks
{
    private const int Rows = 200_000;

    /// <summary>
    /// Has to be able to read what DataSerializer.Options wrote, as both benchmarks share _bytes.
    /// </summary>
    private static readonly MessagePackSerializerOptions Typed = MessagePackSerializerOptions.Standard.WithCompression(
        MessagePackCompression.Lz4Block
    );

    private byte[] _bytes = [];
    private BuildingLevels.Root _table = null!;
    private string _id = "";

    [GlobalSetup]
    public void Make()
    {
        var folder = Directory.CreateTempSubdirectory("sheets").FullName;
        // The outer repeat walks 20 building types and the inner one 10,000 levels for each, which
        // makes the 200,000 rows. The list in first holds 0, 10,000, 20,000 and so on, so
        // templateId runs from 1 to 200,000 without a repeat: the third type at level 5 gets
        // 20,005.
        File.WriteAllText(
            Path.Combine(folder, "BuildingLevel.xml"),
            $"""
            <BuildingLevel>
              <Repeat type="{string.Join(' ', Enum.GetNames<EBuildingType>().Take(20))}" first="{string.Join(
                ' ',
                Enumerable.Range(0, 20).Select(i => i * Rows / 20)
            )}">
                <Repeat n="1..{Rows / 20}">
                  <Data id="$(type)_$n" templateId="$(first + n)" buildingType="$type" level="$n" godPower="$(n * 7)" buildTime="$(n * 60)">
                    <BuildCost stuffType="Currency" stuffId="Food" stuffAmount="$(n * 1000)"/>
                    <BuildCost stuffType="Currency" stuffId="Wood" stuffAmount="$(n * 900)"/>
                    <StatData statId="Troops" statRange="Global" statValue="$n" statReason="Building"/>
                  </Data>
                </Repeat>
              </Repeat>
            </BuildingLevel>
            """
        );
        var loader = new DataTables().CustomLoaders.Loaders.BuildingLevelLoader;
        if (!loader.Load(folder))
            throw new InvalidDataException(loader.ErrorMessage[..1000]);
        // The loaded table is all that is needed from here on, so the sheet can go.
        Directory.Delete(folder, recursive: true);
        _table = loader.Root;
        _bytes = MessagePackSerializer.Serialize(_table, DataSerializer.Options);
        // A row from the middle of the list, at index 100,000.
        _id = _table.DataList[Rows / 2].Id;
    }

    /// <summary>
    /// As the baseline it gives the ratio that the limit of 1.2 applies to.
    /// </summary>
    [Benchmark(Baseline = true)]
    public object Serializer() => MessagePackSerializer.Deserialize<TypedRoot>(_bytes, Typed);

    [Benchmark]
    public object Table() => MessagePackSerializer.Deserialize<BuildingLevels.Root>(_bytes, DataSerializer.Options);

    /// <summary>
    /// One lookup each by text id, by number and by type with level. Returning the sum keeps the
    /// lookups from being optimized away. Temple must be among the 20 generated types, or the last
    /// one finds no row.
    /// </summary>
    [Benchmark]
    public int LookUp() =>
        _table.GetDataNode(_id)!.Level + _table.GetDataNodeByIndex(77)!.Level + _table.GetDataNode(EBuildingType.Temple, 5)!.Level;

    [MessagePackObject]
    public sealed class TypedRoot
    {
        [Key(0)]
        public TypedRow[]? DataList { get; set; }

        [Key(1)]
        public Dictionary<string, TypedRow>? DataMap { get; set; }

        [Key(2)]
        public Dictionary<int, TypedRow>? DataIndexMap { get; set; }
    }

    /// <summary>
    /// The keys are positions in the serialized array, so they must follow the order of the game's
    /// own row. Slots 7 and 8 get nothing from the generated sheet but must stay, because
    /// StatDataList is read from slot 9.
    /// </summary>
    [MessagePackObject]
    public sealed class TypedRow
    {
        [Key(0)]
        public string? Id { get; set; }

        [Key(1)]
        public int TemplateId { get; set; }

        [Key(2)]
        public EBuildingType BuildingType { get; set; }

        [Key(3)]
        public int Level { get; set; }

        [Key(4)]
        public int GodPower { get; set; }

        [Key(5)]
        public int BuildTime { get; set; }

        [Key(6)]
        public TypedCost[]? BuildCostList { get; set; }

        [Key(7)]
        public TypedText[]? BuildConditionList { get; set; }

        [Key(8)]
        public TypedText? GuideMissionConditionNode { get; set; }

        [Key(9)]
        public TypedStat[]? StatDataList { get; set; }
    }

    [MessagePackObject]
    public sealed class TypedCost
    {
        [Key(0)]
        public EStuffType StuffType { get; set; }

        [Key(1)]
        public string? StuffId { get; set; }

        [Key(2)]
        public long StuffAmount { get; set; }
    }

    [MessagePackObject]
    public sealed class TypedText
    {
        [Key(0)]
        public string? Value { get; set; }
    }

    [MessagePackObject]
    public sealed class TypedStat
    {
        [Key(0)]
        public string? StatId { get; set; }

        [Key(1)]
        public EStatRange StatRange { get; set; }

        [Key(2)]
        public string? StatValue { get; set; }

        /// <summary>
        /// A number here, although the sheet gives the reason by name.
        /// </summary>
        [Key(3)]
        public int StatReason { get; set; }
    }
}
