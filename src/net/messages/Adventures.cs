namespace NetworkMessage;

/// <summary>Takes today's reward for all stars that the player has won in the adventure.</summary>
[Message(Reply = typeof(SC_ADVENTURE_DAILY_REWARD))]
public partial class CS_ADVENTURE_DAILY_REWARD;

[Message]
public partial class SC_ADVENTURE_DAILY_REWARD
{
    public EResultCS result;
    public DateTime lastDailyRewarded;
}

/// <summary>Leaves an area of the adventure.</summary>
[Message(Reply = typeof(SC_ADVENTURE_END))]
public partial class CS_ADVENTURE_END { public long instanceDungeonIndex; }

[Message]
public partial class SC_ADVENTURE_END { public EResultCS result; }

/// <summary>Tells the server that the player has seen the signal for the start, so that the fight can begin.</summary>
[Message]
public partial class CS_ADVENTURE_LOADCOMPLATE { public long instanceDungeonIndex; }

/// <summary>Takes a chapter's reward for reaching a number of stars.</summary>
[Message(Reply = typeof(SC_ADVENTURE_STARACHEIEVEMENT_REWARD))]
public partial class CS_ADVENTURE_STARACHEIEVEMENT_REWARD
{
    public int chapterId;
    public int starCount;
}

[Message]
public partial class SC_ADVENTURE_STARACHEIEVEMENT_REWARD { public EResultCS result; }

/// <summary>Sends the player's troops into a fight of the adventure.</summary>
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

/// <summary>Prepares a fight in an area of the adventure.</summary>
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
    /// <summary>The slots for the player's troops, each with the object id that its troop will have.</summary>
    public List<AdventureObjectSpawnParam> userTroops;
    /// <summary>The enemies and their positions.</summary>
    public List<AdventureObjectSpawnParam> enemys;
}

/// <summary>The player has won in an area of the adventure.</summary>
[Message]
public partial class SC_ADVENTUREAREA_CLEAR
{
    public int chapterId;
    public int adventureAreaNumber;
    public int starCount;
    public byte starClearFlag;
}

/// <summary>The player has lost in an area of the adventure.</summary>
[Message]
public partial class SC_ADVENTUREAREA_DEFAULT
{
    public int chapterId;
    public int adventureAreaNumber;
    public EAdventureDefaultType defaultType;
}

/// <summary>The stars that the player won in an area of the adventure. Not used: `SC_ADVENTUREAREA_CLEAR` has them.</summary>
[Message]
public partial class SC_ADVENTUREAREA_RESULT
{
    public EResultCS result;
    public int chapterId;
    public int adventureAreaNumber;
    public int starCount;
}

/// <summary>The player's stars in all chapters of the adventure.</summary>
[Message]
public partial class SC_ADVENTURE_DATA
{
    public DateTime lastDailyRewarded;
    public List<AdventureChapterData> clearData;
}

/// <summary>The fight in an area of the adventure begins.</summary>
[Message]
public partial class SC_ADVENTURE_INGAME_START
{
    public EResultCS result;
    public DateTime startTime;
}

/// <summary>A fight in the adventure was running when the connection broke. A negative index means that the server has ended it.</summary>
[Message]
public partial class SC_ADVENTURE_RECONNECT { public long instanceDungeonIndex; }

/// <summary>Objects to remove from the adventure's area. Not used: these objects are sent like those on the map.</summary>
[Message]
public partial class SC_DESPAWN_INSTANCEDUNGEON_OBJECT { public List<long> objectIds; }

/// <summary>Objects to add to the adventure's area. Not used: these objects are sent like those on the map.</summary>
[Message]
public partial class SC_SPAWN_INSTANCEDUNGEON_OBJECT { public List<FieldObjectData> instanceDungeonObjects; }

/// <summary>Changes of objects in the adventure's area. Not used: these objects are sent like those on the map.</summary>
[Message]
public partial class SC_UPDATE_INSTANCEDUNGEON_OBJECT_OPTIMIZED { public List<FieldObjectUpdateData> updatedOptimized; }
