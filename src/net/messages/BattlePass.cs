namespace NetworkMessage;

/// Uses an item that opens the paid half of the battle pass.
[Message(Reply = typeof(SC_BATTLE_PASS_ITEM_USE))]
public partial class CS_BATTLE_PASS_ITEM_USE { public ObjectIdType itemObjectId; }

[Message]
public partial class SC_BATTLE_PASS_ITEM_USE { public EResultCS result; }

/// Buys points for the battle pass.
[Message(Reply = typeof(SC_BATTLE_PASS_PURCHASE_EXP))]
public partial class CS_BATTLE_PASS_PURCHASE_EXP { public int serverId; }

[Message]
public partial class SC_BATTLE_PASS_PURCHASE_EXP { public EResultCS result; }

/// Takes rewards of the battle pass.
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

/// Takes the points of a finished mission.
[Message(Reply = typeof(SC_BATTLE_PASS_RECEIVE_MISSION_REWARD))]
public partial class CS_BATTLE_PASS_RECEIVE_MISSION_REWARD
{
    public int serverId;
    public int missionTemplateId;
}

[Message]
public partial class SC_BATTLE_PASS_RECEIVE_MISSION_REWARD { public EResultCS result; }

/// Asks for the state of the battle pass.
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

/// Nobody waits for it: each kind of reward has an answer of its own.
[Message]
public partial class SC_BATTLE_PASS_RECEIVE_REWARD { public EResultCS result; }

/// Missions of the battle pass have moved.
[Message]
public partial class SC_CHANGE_BATTLE_PASS_ATTAIN { public List<BattlePassAttainData> updateAttainData; }

/// The running battle pass.
[Message]
public partial class SC_INIT_BATTLE_PASS { public BattlePassData data; }

/// How far the missions of the battle pass are.
[Message]
public partial class SC_INIT_BATTLE_PASS_ATTAIN { public List<BattlePassAttainData> initAttainData; }

/// The battle pass has changed.
[Message]
public partial class SC_UPDATE_BATTLE_PASS { public BattlePassData data; }
