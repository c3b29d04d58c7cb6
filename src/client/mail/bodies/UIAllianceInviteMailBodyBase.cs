/*
 * Shows the two buttons while the invitation is unanswered, and the answer's text afterwards; the
 * mail's `InteractState` decides which. Both buttons end in `RequestInvite`, but accepting first
 * passes two local checks.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The body of an invitation to an alliance, with buttons to accept and to decline, or with the answer that was given.</summary>
public sealed class UIAllianceInviteMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIORVEKButton AcceptButton,
        DeclineButton;
    private Label? InteractedText;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<InteractedState>(EMailCommonPropertyID.InteractState, SetInteracted);
        AcceptButton.OnClick.Listen(Bindings, OnAcceptClicked);
        DeclineButton.OnClick.Listen(Bindings, () => RequestInvite(accept: false));
    }

    private void SetInteracted(InteractedState state)
    {
        AcceptButton.SetActiveSafe(state == InteractedState.None);
        DeclineButton.SetActiveSafe(state == InteractedState.None);
        InteractedText.SetActiveSafe(state != InteractedState.None);
        // Every state other than `Accept` selects the declined text, even `None`, where the label
        // has just been hidden.
        InteractedText.SetTextSafe(
            state == InteractedState.Accept
                ? StringTable.GetUIString("InviteAlliance_AcceptedText")
                : StringTable.GetUIString("InviteAlliance_DeclinedText")
        );
    }

    private void OnAcceptClicked()
    {
        // Either check ends the click before a request is sent, and the mailbox stays open.
        if (ContentsManager.Instance.TellLock(EContentsType.Alliance))
            return;
        if (AllianceManager.Instance.IsJoined)
        {
            UIManager.Instance.ShowServerError(EResultCS.FailedAllianceAlreadyJoined);
            return;
        }
        RequestInvite(accept: true);
        // Runs without waiting for the server's reply, since `RequestInvite` does not return its
        // task. Declining leaves the windows open.
        UIManager.Instance.CloseAll();
    }

    private void RequestInvite(bool accept) =>
        MailManager.Instance.RequestAllianceInviteMail(MainViewModel!.Category, MainViewModel.Id, accept).Forget();
}
