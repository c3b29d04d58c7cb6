namespace NetworkMessage;

/// <summary>Takes today's reward for all stars.</summary>
[Message(Reply = typeof(SC_ADVENTURE_DAILY_REWARD))]
public partial class CS_ADVENTURE_DAILY_REWARD;

[Message]
public partial class SC_ADVENTURE_DAILY_REWARD
{
    public EResultCS result;
    public DateTime lastDailyRewarded;
}

/// <summary>Leaves the area.</summary>
[Message(Reply = typeof(SC_ADVENTURE_END))]
public partial class CS_ADVENTURE_END { public long instanceDungeonIndex; }

[Message]
public partial class SC_ADVENTURE_END { public EResultCS result; }

/// <summary>The area is on the screen; the fight may begin.</summary>
[Message]
public partial class CS_ADVENTURE_LOADCOMPLATE { public long instanceDungeonIndex; }

/// <summary>Takes a chapter's reward for a number of stars.</summary>
[Message(Reply = typeof(SC_ADVENTURE_STARACHEIEVEMENT_REWARD))]
public partial class CS_ADVENTURE_STARACHEIEVEMENT_REWARD
{
    public int chapterId;
    public int starCount;
}

[Message]
public partial class SC_ADVENTURE_STARACHEIEVEMENT_REWARD { public EResultCS result; }

/// <summary>Sends troops into the opened area.</summary>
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

/// <summary>Opens an area of the adventure.</summary>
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
    /// <summary>Where the player's troops will stand.</summary>
    public List<AdventureObjectSpawnParam> userTroops;
    /// <summary>Where the enemies stand.</summary>
    public List<AdventureObjectSpawnParam> enemys;
}

/// <summary>The area is won.</summary>
[Message]
public partial class SC_ADVENTUREAREA_CLEAR
{
    public int chapterId;
    public int adventureAreaNumber;
    public int starCount;
    public byte starClearFlag;
}

/// <summary>The area is lost.</summary>
[Message]
public partial class SC_ADVENTUREAREA_DEFAULT
{
    public int chapterId;
    public int adventureAreaNumber;
    public EAdventureDefaultType defaultType;
}

/// <summary>The stars of a finished area.</summary>
[Message]
public partial class SC_ADVENTUREAREA_RESULT
{
    public EResultCS result;
    public int chapterId;
    public int adventureAreaNumber;
    public int starCount;
}

/// <summary>How far the player is in the adventure.</summary>
[Message]
public partial class SC_ADVENTURE_DATA
{
    public DateTime lastDailyRewarded;
    public List<AdventureChapterData> clearData;
}

/// <summary>The fight begins.</summary>
[Message]
public partial class SC_ADVENTURE_INGAME_START
{
    public EResultCS result;
    public DateTime startTime;
}

/// <summary>A fight was still running when the connection broke.</summary>
[Message]
public partial class SC_ADVENTURE_RECONNECT { public long instanceDungeonIndex; }

/// <summary>Objects that vanish from the player's adventure.</summary>
[Message]
public partial class SC_DESPAWN_INSTANCEDUNGEON_OBJECT { public List<long> objectIds; }

/// <summary>Objects that appear in the player's adventure.</summary>
[Message]
public partial class SC_SPAWN_INSTANCEDUNGEON_OBJECT { public List<FieldObjectData> instanceDungeonObjects; }

/// <summary>What changed about objects in the player's adventure.</summary>
[Message]
public partial class SC_UPDATE_INSTANCEDUNGEON_OBJECT_OPTIMIZED { public List<FieldObjectUpdateData> updatedOptimized; }
