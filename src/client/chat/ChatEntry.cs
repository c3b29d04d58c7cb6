/*
 * Hands each kind of chat packet to the `ChatManager` singleton, and removes the alliance room
 * when the alliance is reset.
 */
namespace Verdanth.Entries;

/// <summary>Passes the server's chat messages to `ChatManager`.</summary>
internal sealed class ChatEntry : GameFeature
{
    protected override void Bind()
    {
        On<SC_SERVER_CHAT>(message => ChatManager.Instance.OnSC_SERVER_CHAT(message));
        On<SC_ALLIANCE_CHAT>(message => ChatManager.Instance.OnSC_ALLIANCE_CHAT(message));
        On<SC_PRIVATE_CHAT>(message => ChatManager.Instance.OnSC_PERSONAL_CHAT(message));
        // The reply's content is ignored: its arrival alone ends the lock that `Send` set, which
        // leaves only the room's cooldown to wait for.
        On<SC_CHAT_RESPONSE>(_ => ChatManager.Instance.UnlockChatTransmission());
        On<SC_CHAT_ERROR>(message => ChatManager.Instance.OnSC_CHAT_ERROR(message));
        TellRefusals<SC_CHAT_ERROR>(BanWordManager.Refusals);
    }

    public override void Start() =>
        AllianceManager.Instance.OnResetAlliance.Listen(
            GameStarter.DisposablesOnGameExit,
            static () => ChatManager.Instance.ClearAllianceChatLog()
        );
}
