using System.Numerics;

namespace NetworkMessage;

[Record]
public partial class AllianceTerritoryFilterViewData
{
    public int serverId;
    public long allianceId;
    public int color;
    public List<TerritoryFilterViewData> territories;
}

[Record]
public partial class TerritoryFilterViewData
{
    public long objectId;
    public ETerritoryState state;
    public OccupationFlags occupationFlags;
}

[Record(Tagged = true)]
public partial class FilterViewData
{
    public int serverId;
    public long objectId;
    public EFieldObjectType type;
    public Vector2 position;
}

[Record(Tagged = true)]
public partial class AllianceBuildingFilterViewData : FilterViewData
{
    public long allianceId;
    public string allianceInitial;
    public AllianceSymbol symbol;
    public int templateId;
}

[Record(Tagged = true)]
public partial class GatherObjectFilterViewData : FilterViewData { public EGatherObjectType gatherType; }

[Record(Tagged = true)]
public partial class CrackFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

[Record(Tagged = true, Id = 29104)]
public partial class PassFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

[Record(Tagged = true)]
public partial class LokiSanctuaryFilterViewData : FilterViewData
{
    public long allianceId;
    public int templateId;
}

[Record(Tagged = true)]
public partial class MemorialFilterViewData : FilterViewData
{
    public EMemorialState state;
    public int templateId;
}

[Record(Tagged = true)]
public partial class AllianceResourceObjectFilterViewData : FilterViewData
{
    public EAllianceResourceObjectType resourceObjectType;
    public int templateId;
}

[Record(Copy = CopyKind.Clone)]
public partial class BitCollection
{
    public byte[] rawValue;
    public int size;
    public int bitSize;
    public int numberValue;
}

[Record(Copy = CopyKind.Clone)]
public partial class FogUnitClearInfo
{
    public short chunkIndex;
    public BitCollection unitClearData;
}

[Record]
public partial class FogUnitInfo
{
    public short chunkIndex;
    public short unitIndex;
}

[Record]
public partial class MemorialData
{
    public int spawnTemplateId;
    public EMemorialState state;
}
