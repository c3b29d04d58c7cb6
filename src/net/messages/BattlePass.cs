namespace NetworkMessage;

[Message(Reply = typeof(SC_BATTLE_PASS_ITEM_USE))]
public partial class CS_BATTLE_PASS_ITEM_USE { public ObjectIdType itemObjectId; }

[Message]
public partial class SC_BATTLE_PASS_ITEM_USE { public EResultCS result; }

[Message(Reply = typeof(SC_BATTLE_PASS_PURCHASE_EXP))]
public partial class CS_BATTLE_PASS_PURCHASE_EXP { public int serverId; }

[Message]
public partial class SC_BATTLE_PASS_PURCHASE_EXP { public EResultCS result; }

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

[Message(Reply = typeof(SC_BATTLE_PASS_RECEIVE_MISSION_REWARD))]
public partial class CS_BATTLE_PASS_RECEIVE_MISSION_REWARD
{
    public int serverId;
    public int missionTemplateId;
}

[Message]
public partial class SC_BATTLE_PASS_RECEIVE_MISSION_REWARD { public EResultCS result; }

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

[Message]
public partial class SC_BATTLE_PASS_RECEIVE_REWARD { public EResultCS result; }

[Message]
public partial class SC_CHANGE_BATTLE_PASS_ATTAIN { public List<BattlePassAttainData> updateAttainData; }

[Message]
public partial class SC_INIT_BATTLE_PASS { public BattlePassData data; }

[Message]
public partial class SC_INIT_BATTLE_PASS_ATTAIN { public List<BattlePassAttainData> initAttainData; }

[Message]
public partial class SC_UPDATE_BATTLE_PASS { public BattlePassData data; }
