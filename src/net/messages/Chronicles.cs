namespace NetworkMessage;

[Message(Reply = typeof(SC_CHRONICLE_RECEIVE_REWARD))]
public partial class CS_CHRONICLE_RECEIVE_REWARD { public int receiveStageNumber; }

[Message]
public partial class SC_CHRONICLE_RECEIVE_REWARD
{
    public EResultCS result;
    public List<StuffData> receivedStuffs;
}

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

[Message]
public partial class SC_CHRONICLE_NOTIFICATION_REWARD { public int stageNumber; }

[Message]
public partial class SC_FOG_ALL_CLEAR_BY_CHRONICLE_NOTIFY;

[Message]
public partial class SC_INIT_CHRONICLE_NOTIFICATION_REWARD { public List<int> canReceiveRewardStageNumbers; }
