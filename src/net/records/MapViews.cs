using System.Numerics;

namespace NetworkMessage;

/// <summary>An alliance's land, as the map shows it from far above.</summary>
[Record]
public partial class AllianceTerritoryFilterViewData
{
    public int serverId;
    public long allianceId;
    public int color;
    public List<TerritoryFilterViewData> territories;
}

/// <summary>The land around one building.</summary>
[Record]
public partial class TerritoryFilterViewData
{
    public long objectId;
    public ETerritoryState state;
    public OccupationFlags occupationFlags;
}

/// <summary>A mark on the map seen from far above. What derives from it adds what its kind needs.</summary>
[Record(Tagged = true)]
public partial class FilterViewData
{
    public int serverId;
    public long objectId;
    public EFieldObjectType type;
    public Vector2 position;
}

/// <summary>An alliance building.</summary>
[Record(Tagged = true)]
public partial class AllianceBuildingFilterViewData : FilterViewData
{
    public long allianceId;
    public string allianceInitial;
    public AllianceSymbol symbol;
    public int templateId;
}

/// <summary>A gather point.</summary>
[Record(Tagged = true)]
public partial class GatherObjectFilterViewData : FilterViewData { public EGatherObjectType gatherType; }

/// <summary>A crack.</summary>
[Record(Tagged = true)]
public partial class CrackFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

/// <summary>A pass.</summary>
[Record(Tagged = true, Id = 29104)]
public partial class PassFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

/// <summary>The sanctuary.</summary>
[Record(Tagged = true)]
public partial class LokiSanctuaryFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

/// <summary>A memorial.</summary>
[Record(Tagged = true)]
public partial class MemorialFilterViewData : FilterViewData
{
    public EMemorialState state;
    public int templateId;
}

/// <summary>A mine or field of an alliance.</summary>
[Record(Tagged = true)]
public partial class AllianceResourceObjectFilterViewData : FilterViewData
{
    public EAllianceResourceObjectType resourceObjectType;
    public int templateId;
}

/// <summary>Many bits.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class BitCollection
{
    public byte[] rawValue;
    public int size;
    /// <summary>How many of them count.</summary>
    public int bitSize;
    public int numberValue;
}

/// <summary>What is clear of one part of the map: a bit for each of its 50 x 50 cells, row by row.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class FogUnitClearInfo
{
    /// <summary>The map has 8 x 8 parts, counted row by row.</summary>
    public short chunkIndex;
    public BitCollection unitClearData;
}

/// <summary>One cell that has become clear.</summary>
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
