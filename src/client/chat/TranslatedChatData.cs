namespace Verdanth;

/// <summary>A line that a player wrote, which can be translated.</summary>
public sealed class TranslatedChatData : ChatDataBase
{
    public TranslatedChatData(ChatMessage line, ChatUserInfo talker)
        : base(line.seqId, line.messageDate)
    {
        ChatUserInfo = talker;
        Talker = ChatUtil.NameWithServer(AllianceUtil.GetFullName(talker.allianceInitial, talker.name), talker.socialId);
        Message = line.message;
        Position = line.metaData is ChatPositionData place && float.IsFinite(place.posX) && float.IsFinite(place.posY) ? place : null;
        AllianceRank = (line as AllianceChatMessage)?.rank;
        TranslateInfo.SetSourceText(0, line.message);
    }

    public ChatUserInfo ChatUserInfo { get; }
    public TranslateInfo TranslateInfo { get; } = new();

    /// <summary>The place that was shared with the line; null for none.</summary>
    public ChatPositionData? Position { get; }

    /// <summary>The writer's rank in the alliance; null outside the alliance's room.</summary>
    public EAllianceMemberRank? AllianceRank { get; }

    public bool IsMine => MyCharacterContextManager.Instance.IsMyCharacter(ChatUserInfo.characterId);

    public override EChatTemplateType ChatBoardTemplateType =>
        (IsMine, Position) switch
        {
            (true, null) => EChatTemplateType.ChatBoardMyItem,
            (true, _) => EChatTemplateType.ChatBoardCoordinateMyItem,
            (false, null) => EChatTemplateType.ChatBoardItem,
            (false, _) => EChatTemplateType.ChatBoardCoordinateItem,
        };
}
