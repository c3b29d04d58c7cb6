using System.Numerics;

namespace NetworkMessage;

/// <summary>An alliance's territory on the map's overview.</summary>
[Record]
public partial class AllianceTerritoryFilterViewData
{
    public int serverId;
    public long allianceId;
    public int color;
    public List<TerritoryFilterViewData> territories;
}

/// <summary>The territory of one building on the map's overview.</summary>
[Record]
public partial class TerritoryFilterViewData
{
    public long objectId;
    public ETerritoryState state;
    public OccupationFlags occupationFlags;
}

/// <summary>A symbol on the map's overview, which shows it from far above. Each subclass stands for one kind of object.</summary>
[Record(Tagged = true)]
public partial class FilterViewData
{
    public int serverId;
    public long objectId;
    public EFieldObjectType type;
    public Vector2 position;
}

/// <summary>The symbol of an alliance building on the map's overview.</summary>
[Record(Tagged = true)]
public partial class AllianceBuildingFilterViewData : FilterViewData
{
    public long allianceId;
    public string allianceInitial;
    public AllianceSymbol symbol;
    public int templateId;
}

/// <summary>The symbol of a gather point on the map's overview.</summary>
[Record(Tagged = true)]
public partial class GatherObjectFilterViewData : FilterViewData { public EGatherObjectType gatherType; }

/// <summary>The symbol of a crack on the map's overview.</summary>
[Record(Tagged = true)]
public partial class CrackFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

/// <summary>The symbol of a pass on the map's overview.</summary>
[Record(Tagged = true, Id = 29104)]
public partial class PassFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

/// <summary>The symbol of the sanctuary on the map's overview.</summary>
[Record(Tagged = true)]
public partial class LokiSanctuaryFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

/// <summary>The symbol of a memorial on the map's overview.</summary>
[Record(Tagged = true)]
public partial class MemorialFilterViewData : FilterViewData
{
    public EMemorialState state;
    public int templateId;
}

/// <summary>The symbol of an alliance's resource building on the map's overview.</summary>
[Record(Tagged = true)]
public partial class AllianceResourceObjectFilterViewData : FilterViewData
{
    public EAllianceResourceObjectType resourceObjectType;
    public int templateId;
}

/// <summary>A list of bits. `BitCollection.Get` reads them.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class BitCollection
{
    public byte[] rawValue;
    public int size;
    /// <summary>How many bits of `rawValue` are used.</summary>
    public int bitSize;
    public int numberValue;
}

/// <summary>
/// The parts of one chunk of the map that have no fog left. A chunk has 50 x 50 parts, with one bit for each, row by row.
/// </summary>
[Record(Copy = CopyKind.Clone)]
public partial class FogUnitClearInfo
{
    /// <summary>
    /// The number of the chunk. The fog's chunks are larger than those of objects: the map has 8 x 8 of them, counted row by row.
    /// </summary>
    public short chunkIndex;
    public BitCollection unitClearData;
}

/// <summary>A part of a chunk from which the fog was removed.</summary>
[Record]
public partial class FogUnitInfo
{
    public short chunkIndex;
    public short unitIndex;
}

/// <summary>A memorial's state.</summary>
[Record]
public partial class MemorialData
{
    public int spawnTemplateId;
    public EMemorialState state;
}
