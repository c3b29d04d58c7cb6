namespace NetworkMessage;

/// Takes today's reward for all stars.
[Message(Reply = typeof(SC_ADVENTURE_DAILY_REWARD))]
public partial class CS_ADVENTURE_DAILY_REWARD;

[Message]
public partial class SC_ADVENTURE_DAILY_REWARD
{
    public EResultCS result;
    public DateTime lastDailyRewarded;
}

/// Leaves the area.
[Message(Reply = typeof(SC_ADVENTURE_END))]
public partial class CS_ADVENTURE_END { public long instanceDungeonIndex; }

[Message]
public partial class SC_ADVENTURE_END { public EResultCS result; }

/// The area is on the screen; the fight may begin.
[Message]
public partial class CS_ADVENTURE_LOADCOMPLATE { public long instanceDungeonIndex; }

/// Takes a chapter's reward for a number of stars.
[Message(Reply = typeof(SC_ADVENTURE_STARACHEIEVEMENT_REWARD))]
public partial class CS_ADVENTURE_STARACHEIEVEMENT_REWARD
{
    public int chapterId;
    public int starCount;
}

[Message]
public partial class SC_ADVENTURE_STARACHEIEVEMENT_REWARD { public EResultCS result; }

/// Sends troops into the opened area.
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

/// Opens an area of the adventure.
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
    /// Where the player's troops will stand.
    public List<AdventureObjectSpawnParam> userTroops;
    /// Where the enemies stand.
    public List<AdventureObjectSpawnParam> enemys;
}

/// The area is won.
[Message]
public partial class SC_ADVENTUREAREA_CLEAR
{
    public int chapterId;
    public int adventureAreaNumber;
    public int starCount;
    public byte starClearFlag;
}

/// The area is lost.
[Message]
public partial class SC_ADVENTUREAREA_DEFAULT
{
    public int chapterId;
    public int adventureAreaNumber;
    public EAdventureDefaultType defaultType;
}

/// The stars of a finished area.
[Message]
public partial class SC_ADVENTUREAREA_RESULT
{
    public EResultCS result;
    public int chapterId;
    public int adventureAreaNumber;
    public int starCount;
}

/// How far the player is in the adventure.
[Message]
public partial class SC_ADVENTURE_DATA
{
    public DateTime lastDailyRewarded;
    public List<AdventureChapterData> clearData;
}

/// The fight begins.
[Message]
public partial class SC_ADVENTURE_INGAME_START
{
    public EResultCS result;
    public DateTime startTime;
}

/// A fight was still running when the connection broke.
[Message]
public partial class SC_ADVENTURE_RECONNECT { public long instanceDungeonIndex; }

/// Objects that vanish from the player's adventure.
[Message]
public partial class SC_DESPAWN_INSTANCEDUNGEON_OBJECT { public List<long> objectIds; }

/// Objects that appear in the player's adventure.
[Message]
public partial class SC_SPAWN_INSTANCEDUNGEON_OBJECT { public List<FieldObjectData> instanceDungeonObjects; }

/// What changed about objects in the player's adventure.
[Message]
public partial class SC_UPDATE_INSTANCEDUNGEON_OBJECT_OPTIMIZED { public List<FieldObjectUpdateData> updatedOptimized; }
