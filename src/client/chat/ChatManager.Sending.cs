using DataCenter;
using OBase.Network;

namespace Verdanth;

public enum ESendChatResult
{
    Success,
    FailUndefined,

    /// <summary>The room's cooldown is still running, or the server has not answered the last line yet.</summary>
    FailBanChatTime,
    FailAllianceMemberKick,
    FailPersonalChatCondition,
}

/// <summary>Sending the player's own lines. A line appears in its room when the server sends it back.</summary>
public sealed partial class ChatManager
{
    private double _lockEnd;
    private (ChatRoom Room, string Text)? _lastSent;

    /// <summary>Raised with a line that the server has refused, so that the input field can show it again.</summary>
    public Signal<(ChatRoom Room, string Text)> OnChatRefused { get; } = new();

    /// <summary>True from sending a line until the server has answered, or until a time limit has passed.</summary>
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

    /// <summary>Sends a line to a room of any kind. The player must wait before the next line only if this one was sent.</summary>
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
