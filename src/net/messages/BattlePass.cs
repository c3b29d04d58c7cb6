namespace NetworkMessage;

/// <summary>Uses an item that unlocks the paid rewards of the battle pass. Not used: `CS_BOX_ITEM_USE` opens that item.</summary>
[Message(Reply = typeof(SC_BATTLE_PASS_ITEM_USE))]
public partial class CS_BATTLE_PASS_ITEM_USE { public ObjectIdType itemObjectId; }

[Message]
public partial class SC_BATTLE_PASS_ITEM_USE { public EResultCS result; }

/// <summary>Buys points for the battle pass.</summary>
[Message(Reply = typeof(SC_BATTLE_PASS_PURCHASE_EXP))]
public partial class CS_BATTLE_PASS_PURCHASE_EXP { public int serverId; }

[Message]
public partial class SC_BATTLE_PASS_PURCHASE_EXP { public EResultCS result; }

/// <summary>
/// Takes the next free or the next paid reward of the battle pass, or all rewards of the levels that the player has reached.
/// </summary>
[Message(Reply = typeof(SC_BATTLE_PASS_RECEIVE_LEVEL_REWARD))]
public partial class CS_BATTLE_PASS_RECEIVE_LEVEL_REWARD
{
    public int serverId;
    public EBattlePassRewardRequestType requestType;
}

[Message]
public partial class SC_BATTLE_PASS_RECEIVE_LEVEL_REWARD
{
    public EResultCS result;
    public List<int> freeRewardedLevels;
    public List<int> premiumRewardedLevels;
}

/// <summary>Collects the points for a battle pass mission.</summary>
[Message(Reply = typeof(SC_BATTLE_PASS_RECEIVE_MISSION_REWARD))]
public partial class CS_BATTLE_PASS_RECEIVE_MISSION_REWARD
{
    public int serverId;
    public int missionTemplateId;
}

[Message]
public partial class SC_BATTLE_PASS_RECEIVE_MISSION_REWARD { public EResultCS result; }

/// <summary>Asks for the state of the battle pass.</summary>
[Message(Reply = typeof(SC_BATTLE_PASS_SYNC))]
public partial class CS_BATTLE_PASS_SYNC
{
    public int serverId;
    public int scheduleTemplateId;
}

[Message]
public partial class SC_BATTLE_PASS_SYNC
{
    public EResultCS result;
    public BattlePassData data;
}

/// <summary>Belongs to the protocol, but is not used: the requests for rewards have replies of their own.</summary>
[Message]
public partial class SC_BATTLE_PASS_RECEIVE_REWARD { public EResultCS result; }

/// <summary>The progress of battle pass missions has changed.</summary>
[Message]
public partial class SC_CHANGE_BATTLE_PASS_ATTAIN { public List<BattlePassAttainData> updateAttainData; }

/// <summary>The battle pass that runs now.</summary>
[Message]
public partial class SC_INIT_BATTLE_PASS { public BattlePassData data; }

/// <summary>The progress of all battle pass missions.</summary>
[Message]
public partial class SC_INIT_BATTLE_PASS_ATTAIN { public List<BattlePassAttainData> initAttainData; }

/// <summary>The level or the rewards of the battle pass have changed.</summary>
[Message]
public partial class SC_UPDATE_BATTLE_PASS { public BattlePassData data; }
