namespace Verdanth;

/// <summary>A line that the server wrote: a player has joined or left the alliance. Other kinds of notice have no text.</summary>
public sealed class NoticeChatData : ChatDataBase
{
    public NoticeChatData(ChatMessage line, ChatNoticeInfo notice)
        : base(line.seqId, line.messageDate)
    {
        switch (notice.systemType)
        {
            case EChatSystemMessageType.AllianceJoin:
                Talker = StringUtil.FormatUI("SystemChat_AllianceChat_Join_Title");
                Message = StringUtil.FormatUI("SystemChat_AllianceChat_Join_Comment", notice.param);
                break;
            case EChatSystemMessageType.AllianceLeave or EChatSystemMessageType.AllianceKicked:
                Talker = StringUtil.FormatUI("SystemChat_AllianceChat_Exit_Title");
                Message = StringUtil.FormatUI("SystemChat_AllianceChat_Exit_Comment", notice.param);
                break;
        }
    }

    public override EChatTemplateType ChatBoardTemplateType => EChatTemplateType.ChatBoardNoticeItem;
}
