/*
 * Fetches the alliance's applicants before any window appears, sorts and trims them, and hands the
 * result to the popup through the opening callback. `HandleInitialize` then draws the rows from
 * `_applicantList`. Each row's verdict goes to `Decide`, which sends the request and, once the
 * application is settled, drops that entry and redraws from the local list without fetching it
 * again.
 */
namespace Verdanth;

/// <summary>The players who have applied to join, the strongest first. Officers accept or reject them.</summary>
public sealed class UIAllianceApplicantListPopup : UIAlliancePopupBase
{
    [Required]
    private UIScrollListView _joinRequestInfoList;
    private SceneObject? _emptyObj;
    private List<AllianceApplicantData> _applicantList = [];

    public static async Task Open()
    {
        if (
            await UIManager.Instance.AskBeforeOpening("UIAllianceApplicantPopup", Alliance.RequestAllianceApplicantList) is not { } reply
            || !Alliance.IsJoined
        )
            return;
        // Sorting comes before `Take`, so when there are more applicants than the setting allows,
        // the weakest are left out. Equal power falls back to the name. The query runs only when
        // the callback below spreads it into a list.
        var strongest = reply
            .applicants.OrderByDescending(static one => one.godPower)
            .ThenBy(static one => one.name, StringComparer.CurrentCulture)
            .Take(EAllianceSetting.AllianceApplicantListCount.GetNodeValue());
        _ = UIManager.Instance.OpenPopupAsync<UIAllianceApplicantListPopup>(
            "UIAllianceApplicantPopup",
            popup => popup._applicantList = [.. strongest]
        );
        Alliance.OnAllianceEvaluateNotify(false);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        UpdateProperty();
    }

    private void UpdateProperty()
    {
        var state = StateOf(Alliance.May(EAllianceAuthority.AllianceApproval));
        _emptyObj.SetActiveSafe(_applicantList.Count == 0);
        _joinRequestInfoList.Show<UIAllianceApplicantListItem, AllianceApplicantData>(
            _applicantList,
            (row, applicant) => row.SetData(applicant, state, isAccepted => Decide(applicant, isAccepted).Forget()),
            keepPlace: true
        );
    }

    // Accepts or rejects an applicant. One who could not be accepted because the alliance is full stays in the list.
    private async Task Decide(AllianceApplicantData applicant, bool isAccepted)
    {
        // `UpdateProperty` worked out the button state when it last drew the rows, and the
        // player's rank may have changed since, so the right is checked again here.
        if (!Alliance.May(EAllianceAuthority.AllianceApproval))
        {
            UIManager.Instance.ShowServerError(EResultCS.FailedAllianceAuthorityCheckAllianceApproval);
            return;
        }
        var id = applicant.applicantId;
        var result = isAccepted ? (await Alliance.RequestApplicantAccept(id))?.result : (await Alliance.RequestApplicantCancel(id))?.result;
        // Success, an application that no longer exists and an applicant who already has an
        // alliance all mean that there is nothing left to decide. Any other result, or no reply,
        // keeps the row.
        var isGone = result is EResultCS.Success or EResultCS.FailedAllianceNotExistsApplicant or EResultCS.FailedAllianceAlreadyJoined;
        if (!isGone || !IsStillOpen)
            return;
        // `FindAll` makes a new list instead of changing the one that the scroll view was given.
        _applicantList = _applicantList.FindAll(one => one != applicant);
        UpdateProperty();
    }
}
