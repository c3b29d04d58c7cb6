/*
 * Fills one row of the list in `UIKingHistoryPopup` from a single past reign; `SetData` writes all
 * of the row's fields, so nothing of a reign shown there before remains.
 */
namespace Verdanth;

/// <summary>One past king, and when his reign ended.</summary>
public sealed class UIKingHistoryItem : UIWidget
{
    [Required]
    private Label _txtzKingCount,
        _txtzName;

    [Required]
    private UIORVEKText _txtzDatetime;

    [Required]
    private UIUserThumbnailWidget _userThumbnail;

    public void SetData(KingdomTitleHistory term)
    {
        _txtzKingCount.Text = StringUtil.FormatUI("KingHistoryCount", term.kingdomRound);
        _txtzName.Text = Markup.Literal(AllianceUtil.GetFullName(term.allianceInitial, term.characterName));
        _txtzDatetime.SetTime(term.roundEndTime);
        // The portrait is only a picture here.
        _userThumbnail.Interactable = false;
        _userThumbnail.UpdateProfileImage(term.characterImage);
    }
}
