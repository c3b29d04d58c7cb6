/*
 * Shows one applicant's profile on a card and reports the player's verdict, true for accept and
 * false for reject, through a callback that the owner of the list supplies; the row itself sends
 * no request.
 */
namespace Verdanth;

/// <summary>The row of one applicant, with buttons to accept and to reject.</summary>
public sealed class UIAllianceApplicantListItem : UIWidget
{
    [Required]
    private UIProfileInfoWidget _card;
    private UIORVEKButton? _acceptBtn,
        _rejectBtn;
    private Action<bool>? _decide;

    public void SetData(AllianceApplicantData data, EUIButtonState state, Action<bool> decide)
    {
        // The click handlers from `CheckBindings` read this field at the moment of the click, so
        // calling `SetData` again points both buttons at the new applicant without another
        // subscription.
        _decide = decide;
        _card.SetData(
            new(
                "",
                data.name,
                data.applicantId,
                data.characterImage,
                0,
                data.godPower,
                data.killCount,
                data.civilType,
                ShowAllianceTooltip: false,
                null,
                null
            )
        );
        _acceptBtn.SetStateSafe(state);
        _rejectBtn.SetStateSafe(state);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _acceptBtn?.OnClick.Listen(Life, () => _decide?.Invoke(true));
        _rejectBtn?.OnClick.Listen(Life, () => _decide?.Invoke(false));
    }
}
