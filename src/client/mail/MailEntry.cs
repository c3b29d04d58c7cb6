using DataCenter;

namespace Verdanth.Entries;

/// <summary>Passes the server's messages about the mailbox to `MailManager`.</summary>
internal sealed class MailEntry : GameFeature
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
        // Deletes drafts of letters to the alliance when the player leaves it.
        AllianceManager.Instance.OnResetAlliance.Listen(mails.Disposables, () => mails.DeleteDrafts(EMailContentsType.AllianceMessage));
    }

    // The player may have been removed from the alliance while the game was not running.
    public override void EndLogin()
    {
        if (!AllianceManager.Instance.IsJoined)
            MailManager.Instance.DeleteDrafts(EMailContentsType.AllianceMessage);
    }

    // Loads the mailbox's templates ahead, since reading them would delay its first opening.
    public override void Entered()
    {
        foreach (var address in (string[])["MailPopup", "MailLetterRow", "MailBattleRow", "MailTextBody", "MailRewardBody"])
            Assets.Prepare<Template>(address).EndWith(GameStarter.DisposablesOnGameExit);
    }
}
