using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth.Entries;

/// <summary>The mailbox.</summary>
internal sealed class MailFeature : GameFeature
{
    protected override void Bind()
    {
        On<SC_MAIL_LIST>(message => MailManager.Instance.OnSC_MAIL_LIST(message));
        On<SC_MAIL_READ_ALL>(message => MailManager.Instance.OnSC_MAIL_READ_ALL(message));
        TellRefusals<SC_MAIL_SEND>();
    }

    // A draft to the alliance goes with the alliance.
    public override void Start() =>
        AllianceManager.Instance.OnResetAlliance.Listen(
            GameStarter.DisposablesOnGameExit,
            static () => MailManager.Instance.DeleteDraft(EMailContentsType.AllianceMessage)
        );

    // Reading its templates would be much of the mailbox's first opening.
    public override void Entered()
    {
        foreach (var address in (string[])["MailPopup", "MailLetterRow", "MailBattleRow", "MailTextBody", "MailRewardBody"])
            Assets.Prepare<Template>(address).EndWith(GameStarter.DisposablesOnGameExit);
    }
}
