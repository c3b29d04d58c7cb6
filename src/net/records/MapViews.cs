using System.Numerics;

namespace NetworkMessage;

/// An alliance's land, as the map shows it from far above.
[Record]
public partial class AllianceTerritoryFilterViewData
{
    public int serverId;
    public long allianceId;
    public int color;
    public List<TerritoryFilterViewData> territories;
}

/// The land around one building.
[Record]
public partial class TerritoryFilterViewData
{
    public long objectId;
    public ETerritoryState state;
    public OccupationFlags occupationFlags;
}

/// A mark on the map seen from far above. What derives from it adds what its kind needs.
[Record(Tagged = true)]
public partial class FilterViewData
{
    public int serverId;
    public long objectId;
    public EFieldObjectType type;
    public Vector2 position;
}

/// An alliance building.
[Record(Tagged = true)]
public partial class AllianceBuildingFilterViewData : FilterViewData
{
    public long allianceId;
    public string allianceInitial;
    public AllianceSymbol symbol;
    public int templateId;
}

/// A gather point.
[Record(Tagged = true)]
public partial class GatherObjectFilterViewData : FilterViewData { public EGatherObjectType gatherType; }

/// A crack.
[Record(Tagged = true)]
public partial class CrackFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

/// A pass.
[Record(Tagged = true, Id = 29104)]
public partial class PassFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

/// The sanctuary.
[Record(Tagged = true)]
public partial class LokiSanctuaryFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

/// A memorial.
[Record(Tagged = true)]
public partial class MemorialFilterViewData : FilterViewData
{
    public EMemorialState state;
    public int templateId;
}

/// A mine or field of an alliance.
[Record(Tagged = true)]
public partial class AllianceResourceObjectFilterViewData : FilterViewData
{
    public EAllianceResourceObjectType resourceObjectType;
    public int templateId;
}

/// Many bits.
[Record(Copy = CopyKind.Clone)]
public partial class BitCollection
{
    public byte[] rawValue;
    public int size;
    /// How many of them count.
    public int bitSize;
    public int numberValue;
}

/// What is clear of one part of the map: a bit for each of its 50 x 50 cells, row by row.
[Record(Copy = CopyKind.Clone)]
public partial class FogUnitClearInfo
{
    /// The map has 8 x 8 parts, counted row by row.
    public short chunkIndex;
    public BitCollection unitClearData;
}

/// One cell that has become clear.
[Record]
public partial class FogUnitInfo
{
    public short chunkIndex;
    public short unitIndex;
}

/// A memorial's state.
[Record]
public partial class MemorialData
{
    public int spawnTemplateId;
    public EMemorialState state;
}
