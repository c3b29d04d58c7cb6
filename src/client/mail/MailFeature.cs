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

    public override void Start()
    {
        var mails = MailManager.Instance;
        MyCharacterContextManager.Instance.OnMyCharacterDataChanged.Listen(mails.Disposables, _ => mails.OnCharacterDataUpdated());
        // Drafts to the alliance go with the alliance.
        AllianceManager.Instance.OnResetAlliance.Listen(mails.Disposables, () => mails.DeleteDrafts(EMailContentsType.AllianceMessage));
    }

    // The alliance may have gone while the player was away.
    public override void EndLogin()
    {
        if (!AllianceManager.Instance.IsJoined)
            MailManager.Instance.DeleteDrafts(EMailContentsType.AllianceMessage);
    }

    // Reading its templates would be much of the mailbox's first opening.
    public override void Entered()
    {
        foreach (var address in (string[])["MailPopup", "MailLetterRow", "MailBattleRow", "MailTextBody", "MailRewardBody"])
            Assets.Prepare<Template>(address).EndWith(GameStarter.DisposablesOnGameExit);
    }
}
