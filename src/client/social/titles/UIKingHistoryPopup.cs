/*
 * Shows the present king and the earlier reigns from a single reply of the server. `Open` waits
 * for that reply and puts it in `_history` while the window is being opened. `HandleInitialize`
 * then draws everything once from it; nothing here listens for later changes.
 */
namespace Verdanth;

/// <summary>Window that shows the present king, and the past kings from the latest to the earliest.</summary>
public sealed class UIKingHistoryPopup : UIPopupBase
{
    [Required]
    private Label _txtzKingName;

    [Required]
    private UIUserThumbnailWidget _userThumbnail;

    [Required]
    private UIScrollListView _recyclScrollRect;

    [Required]
    private SceneObject _txtzNoneKingHistory;

    /// <summary>
    /// Must be set before `HandleInitialize` runs, which otherwise returns before it fills
    /// anything.
    /// </summary>
    private SC_KINGDOMTITLE_HISTORY_DATA? _history;

    public static async Task Open()
    {
        var reply = await UIManager.Instance.AskBeforeOpening(
            "UIKingHistoryPopup",
            static () => NetworkManager.Instance.Send<SC_KINGDOMTITLE_HISTORY_DATA>(new CS_KINGDOMTITLE_HISTORY_DATA())
        );
        if (reply is not null)
            _ = UIManager.Instance.OpenPopupAsync<UIKingHistoryPopup>("UIKingHistoryPopup", popup => popup._history = reply);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_history is null)
            return;
        // The pattern fails for a missing entry and for a null or empty name alike, so each of
        // these counts as having no king.
        var king = _history.currentKingdomTitle is { characterName.Length: > 0 } ruling ? ruling : null;
        _txtzKingName.Text = king is null
            ? StringUtil.FormatUI("NotCurrentKing")
            : Markup.Literal(AllianceUtil.GetFullName(king.allianceInitial, king.characterName));
        _userThumbnail.Owner.Active = king is not null;
        _userThumbnail.Interactable = false;
        _userThumbnail.UpdateProfileImage(king?.characterImage ?? 0);
        // The note about an empty history depends on the past reigns alone, and can show beside a
        // present king.
        _txtzNoneKingHistory.Active = _history.histories.Count == 0;
        _recyclScrollRect.Show<UIKingHistoryItem, KingdomTitleHistory>(
            [.. _history.histories.OrderByDescending(static term => term.roundEndTime)],
            static (row, term) => row.SetData(term)
        );
    }
}
