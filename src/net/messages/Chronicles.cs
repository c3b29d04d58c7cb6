namespace NetworkMessage;

/// <summary>Takes the reward of a finished stage of the chronicle.</summary>
[Message(Reply = typeof(SC_CHRONICLE_RECEIVE_REWARD))]
public partial class CS_CHRONICLE_RECEIVE_REWARD { public int receiveStageNumber; }

[Message]
public partial class SC_CHRONICLE_RECEIVE_REWARD
{
    public EResultCS result;
    public List<StuffData> receivedStuffs;
}

/// <summary>Asks for the chronicle, the kingdom's common goals.</summary>
[Message(Reply = typeof(SC_ENTER_CHRONICLE))]
public partial class CS_ENTER_CHRONICLE;

[Message]
public partial class SC_ENTER_CHRONICLE
{
    public EResultCS result;
    public int chronicleTemplateId;
    public int currentStageNumber;
    public List<ChronicleStageClientData> stages;
}

/// <summary>Asks for the chronicle of the world in which kingdoms fight each other, without taking part in it.</summary>
[Message(Reply = typeof(SC_ENTER_CHRONICLE_FOR_VIEW))]
public partial class CS_ENTER_CHRONICLE_FOR_VIEW;

[Message]
public partial class SC_ENTER_CHRONICLE_FOR_VIEW
{
    public EResultCS result;
    public int chronicleTemplateId;
    public int currentStageNumber;
    public List<ChronicleStageViewingData> stages;
}

/// <summary>The player can take the reward of a stage of the chronicle.</summary>
[Message]
public partial class SC_CHRONICLE_NOTIFICATION_REWARD { public int stageNumber; }

/// <summary>A stage of the chronicle has ended that removes all fog from the map, even if the stage's goal was missed.</summary>
[Message]
public partial class SC_FOG_ALL_CLEAR_BY_CHRONICLE_NOTIFY;

/// <summary>The stages of the chronicle whose rewards the player can take.</summary>
[Message]
public partial class SC_INIT_CHRONICLE_NOTIFICATION_REWARD { public List<int> canReceiveRewardStageNumbers; }
