/*
 * Leads from the sanctuary to the windows of the titles and of the past kings, and lets the king
 * write to all players.
 */
namespace Verdanth;

/// <summary>The sanctuary's window, with buttons for the titles, the past kings and the king's letter to all players.</summary>
public sealed class UILokiSanctuaryPopup : UIPopupBase
{
    [Required]
    private UIORVEKButton _btnKindomTitle,
        _btnKingHistory,
        _btnKingdomMail;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnKindomTitle.OnClick.Listen(_disposables, static () => UIKingdomTitlePopup.Open().Forget());
        _btnKingHistory.OnClick.Listen(_disposables, static () => UIKingHistoryPopup.Open().Forget());
        _btnKingdomMail.OnClick.Listen(_disposables, OnClickedKingdomMail);
    }

    private static void OnClickedKingdomMail()
    {
        // Checked at the tap, so the title held at that moment decides. The button isn't hidden
        // from other players, who get a toast.
        if (!KingdomTitleManager.IsKing(KingdomTitleManager.MyTitle))
        {
            UIToastManager.Instance.ShowToast("FailedNotKingdomMail");
            return;
        }
        UISendMailPopupBase.OpenToAll(UISendMailPopupBase.EOpenReason.Kingdom);
    }
}
