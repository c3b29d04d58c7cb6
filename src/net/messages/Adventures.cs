namespace NetworkMessage;

[Message(Reply = typeof(SC_ADVENTURE_DAILY_REWARD))]
public partial class CS_ADVENTURE_DAILY_REWARD;

[Message]
public partial class SC_ADVENTURE_DAILY_REWARD
{
    public EResultCS result;
    public DateTime lastDailyRewarded;
}

[Message(Reply = typeof(SC_ADVENTURE_END))]
public partial class CS_ADVENTURE_END { public long instanceDungeonIndex; }

[Message]
public partial class SC_ADVENTURE_END { public EResultCS result; }

[Message]
public partial class CS_ADVENTURE_LOADCOMPLATE { public long instanceDungeonIndex; }

[Message(Reply = typeof(SC_ADVENTURE_STARACHEIEVEMENT_REWARD))]
public partial class CS_ADVENTURE_STARACHEIEVEMENT_REWARD
{
    public int chapterId;
    public int starCount;
}

[Message]
public partial class SC_ADVENTURE_STARACHEIEVEMENT_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_ADVENTURE_START))]
public partial class CS_ADVENTURE_START
{
    public long instanceDungeonIndex;
    public int chapterId;
    public int adventureAreaNumber;
    public List<AdventureAreaTroopData> troopData;
}

[Message]
public partial class SC_ADVENTURE_START { public EResultCS result; }

[Message(Reply = typeof(SC_ADVENTURE_START_CHECK))]
public partial class CS_ADVENTURE_START_CHECK
{
    public int chapterId;
    public int adventureAreaNumber;
}

[Message]
public partial class SC_ADVENTURE_START_CHECK
{
    public EResultCS result;
    public long instanceDungeonIndex;
    public List<AdventureObjectSpawnParam> userTroops;
    public List<AdventureObjectSpawnParam> enemys;
}

[Message]
public partial class SC_ADVENTUREAREA_CLEAR
{
    public int chapterId;
    public int adventureAreaNumber;
    public int starCount;
    public byte starClearFlag;
}

[Message]
public partial class SC_ADVENTUREAREA_DEFAULT
{
    public int chapterId;
    public int adventureAreaNumber;
    public EAdventureDefaultType defaultType;
}

[Message]
public partial class SC_ADVENTUREAREA_RESULT
{
    public EResultCS result;
    public int chapterId;
    public int adventureAreaNumber;
    public int starCount;
}

[Message]
public partial class SC_ADVENTURE_DATA
{
    public DateTime lastDailyRewarded;
    public List<AdventureChapterData> clearData;
}

[Message]
public partial class SC_ADVENTURE_INGAME_START
{
    public EResultCS result;
    public DateTime startTime;
}

[Message]
public partial class SC_ADVENTURE_RECONNECT { public long instanceDungeonIndex; }

[Message]
public partial class SC_DESPAWN_INSTANCEDUNGEON_OBJECT { public List<long> objectIds; }

[Message]
public partial class SC_SPAWN_INSTANCEDUNGEON_OBJECT { public List<FieldObjectData> instanceDungeonObjects; }

[Message]
public partial class SC_UPDATE_INSTANCEDUNGEON_OBJECT_OPTIMIZED { public List<FieldObjectUpdateData> updatedOptimized; }
