using DataCenter;
using Engine;
using NetworkMessage;
using OBase.Network;

namespace Verdanth;

public enum ESendChatResult
{
    Success,
    FailUndefined,

    /// <summary>The room's cooldown runs, or the last line is not answered yet.</summary>
    FailBanChatTime,
    FailAllianceMemberKick,
    FailPersonalChatCondition,
}

/// <summary>The player's own lines. They show when the server sends them back.</summary>
public sealed partial class ChatManager
{
    private double _lockEnd;
    private (ChatRoom Room, string Text)? _lastSent;

    /// <summary>The server has refused a line, which is handed back so that it can be corrected.</summary>
    public Signal<(ChatRoom Room, string Text)> OnChatRefused { get; } = new();

    /// <summary>From a send until the server's answer, or until that is overdue.</summary>
    public bool ChatTransmissionLocked => GameClock.RealTime < _lockEnd;

    /// <summary>The temple level from which a player may write in personal rooms.</summary>
    public static int PersonalChatCondition => EGeneralSetting.PersonalChatCondition.GetNodeValue();

    public static bool IsPersonalChatConditionMet(ChatRoom room) =>
        room.ChatCategory != EChatCategory.PersonalChat || Me.MyCityData?.TempleLevel >= PersonalChatCondition;

    public bool CanSendChatMessage(ChatRoom room) => Check(room) == ESendChatResult.Success;

    public ESendChatResult SendServerChat(string text, ChatMetaData? metaData = null) =>
        Send(GetOrCreateChatRoom(EChatCategory.KingdomChat), text, metaData);

    public ESendChatResult SendAllianceChat(string text, ChatMetaData? metaData = null) =>
        AllianceManager.Instance.IsJoined
            ? Send(GetOrCreateChatRoom(EChatCategory.AllianceChat), text, metaData)
            : ESendChatResult.FailAllianceMemberKick;

    /// <summary>Into a room of any kind. A line that does not go out starts neither lock nor cooldown.</summary>
    public ESendChatResult Send(ChatRoom room, string text, ChatMetaData? metaData = null)
    {
        var result = Check(room);
        if (result != ESendChatResult.Success)
            return result;
        metaData ??= new ChatMetaData();
        INetworkSerializable request = room.ChatCategory switch
        {
            EChatCategory.KingdomChat => new CS_SERVER_CHAT { message = text, metaData = metaData },
            EChatCategory.AllianceChat => new CS_ALLIANCE_CHAT { message = text, metaData = metaData },
            _ => new CS_PRIVATE_CHAT
            {
                listenerId = room.Listener!.characterId,
                message = text,
                metaData = metaData,
            },
        };
        if (!NetworkManager.Instance.SendToServer(request))
            return ESendChatResult.FailUndefined;
        _lastSent = (room, text);
        _lockEnd = GameClock.RealTime + EGeneralSetting.ChatInputDelayTime.GetNodeValue() / 1000.0;
        room.StartDelay(ChatResource.Instance.GetChatDelayTime(room.ChatCategory) / 1000);
        return ESendChatResult.Success;
    }

    public void UnlockChatTransmission() => _lockEnd = 0;

    public void OnSC_CHAT_ERROR(SC_CHAT_ERROR message)
    {
        BanWordManager.TryShowBanWordToast(message.result);
        if (_lastSent is { } line)
            OnChatRefused.Raise(line);
    }

    private ESendChatResult Check(ChatRoom room)
    {
        if (room.ChatCategory == EChatCategory.AllianceChat && !AllianceManager.Instance.IsJoined)
            return ESendChatResult.FailAllianceMemberKick;
        if (room is { ChatCategory: EChatCategory.PersonalChat, Listener: null })
            return ESendChatResult.FailUndefined;
        if (room.IsUnderDelay || ChatTransmissionLocked)
            return ESendChatResult.FailBanChatTime;
        return IsPersonalChatConditionMet(room) ? ESendChatResult.Success : ESendChatResult.FailPersonalChatCondition;
    }
}
