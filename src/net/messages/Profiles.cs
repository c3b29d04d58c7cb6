using System.Numerics;

namespace NetworkMessage;

[Message(Reply = typeof(SC_CHANGE_NICKNAME))]
public partial class CS_CHANGE_NICKNAME
{
    public string name;
    public bool usedGem;
}

[Message]
public partial class SC_CHANGE_NICKNAME { public EResultCS result; }

/// <summary>Changes the player's portrait.</summary>
[Message(Reply = typeof(SC_CHANGE_PROFILE_IMAGE))]
public partial class CS_CHANGE_PROFILE_IMAGE { public byte imageIndex; }

[Message]
public partial class SC_CHANGE_PROFILE_IMAGE { public EResultCS result; }

/// <summary>Asks how many soldiers of each kind the player has, in the city and elsewhere. Badly wounded ones don't count.</summary>
[Message(Reply = typeof(SC_GET_STATISTIC_SOLDIER_AMOUNT))]
public partial class CS_GET_STATISTIC_SOLDIER_AMOUNT;

[Message]
public partial class SC_GET_STATISTIC_SOLDIER_AMOUNT { public List<StatisticSoldierAmount> amounts; }

/// <summary>Asks for a character's profile.</summary>
[Message(Reply = typeof(SC_PROFILE_VIEW)), AllowGuest]
public partial class CS_PROFILE_VIEW { public long characterId; }

[Message]
public partial class SC_PROFILE_VIEW
{
    public EResultCS result;
    public ProfileData data;
}

/// <summary>The player's name, portrait and civilization, and the city's position.</summary>
[Message]
public partial class SC_CHANGE_CHARACTER_DATA
{
    public long characterId;
    public string characterName;
    public byte characterImageIndex;
    public ECivilizationType originalCivilType;
    public ECivilizationType civilType;
    public long cityObjectId;
    public Vector2 position;
}

/// <summary>For each kind of monster, the highest level that the player has defeated.</summary>
[Message]
public partial class SC_NPC_KILL_MAX_RECORD { public List<NPCKillMaxRecord> records; }

/// <summary>How many soldiers of each kind the player has, in the city and elsewhere. Badly wounded ones don't count.</summary>
[Message]
public partial class SC_STATISTIC_SOLDIER_AMOUNT { public List<StatisticSoldierAmount> amounts; }
