/*
 * Offers the ranks that the player may give to one member, and sends the choice when it is
 * confirmed. `Open` stores the member before `HandleInitialize` runs, which notes the member's
 * rank at that moment and marks it as selected. Each click on a rank goes through `Select`, which
 * redraws the choices. `OnClickOk` compares the noted rank with the live one before it sends
 * anything, so a choice based on an outdated rank is refused.
 */
using static NetworkMessage.EAllianceMemberRank;

namespace Verdanth;

/// <summary>The window that gives a member another rank. Only the leader can also appoint officers and hand over the alliance.</summary>
public sealed class UIAllianceAppointmentPopup : UIAlliancePopupBase
{
    [Required]
    private UIBaseItemList _ranks;
    private Label? _nameText;
    private UIORVEKButton? _okButton;

    private long _characterId;
    private string _nickname = "";
    private EAllianceMemberRank _userRank,
        _selected;

    /// <summary>
    /// Looked up afresh on each read, so it follows changes while the window is open. `None` means
    /// that the alliance info has no such member.
    /// </summary>
    private EAllianceMemberRank RankNow => Alliance.Info.GetMember(_characterId)?.rank ?? None;

    public static void Open(long characterId, string nickname) =>
        UIManager.Instance.OpenPopupAsync<UIAllianceAppointmentPopup>(
            "UIAllianceAppointmentPopup",
            popup => (popup._characterId, popup._nickname) = (characterId, nickname)
        );

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _userRank = RankNow;
        _nameText.SetTextSafe(Markup.Literal(_nickname));
        OnClick(_okButton, OnClickOk);
        Select(_userRank);
    }

    private void Select(EAllianceMemberRank chosen)
    {
        _selected = chosen;
        // The number of the highest rank on offer serves as the count of rows. This relies on the
        // ranks being numbered without gaps from `Rank1` = 1: index 0 is `Rank1` and index 2 is
        // `Rank3`, the last one for a player who is not the leader.
        _ranks.AddOrUpdateItems<UIAllianceChoiceItem>(
            (int)(Alliance.MyRank == Leader ? Leader : Rank3),
            (i, item) =>
            {
                var rank = Rank1 + (byte)i;
                item.Owner.Name = $"Rank{i + 1}";
                item.SetData(
                    AllianceUtil.GetRankName(rank),
                    AllianceResource.Instance.GetRankIcon(rank),
                    rank == chosen,
                    () => Select(rank)
                );
            }
        );
    }

    private void OnClickOk()
    {
        // The member being changed is not counted, so a move between `Rank4` and `Rank5` does not
        // need a free place. With a limit of 10 and 10 officers including this member, the count
        // is 9 and the change passes.
        var officers = Alliance.Info.MemberList.Count(one => one.rank is Rank4 or Rank5 && one.characterId != _characterId);
        // Checked first, because the later branches compare with `_userRank`, which must still be
        // true. This case closes the window, while the refusals below leave it open for another
        // choice.
        if (RankNow != _userRank || RankNow == None || !Alliance.May(EAllianceAuthority.AllianceAppointment))
        {
            Toast("ServerError_FailedAllianceRankChange");
            Close();
        }
        else if (_selected == _userRank)
            Toast("ServerError_FailedAllianceMemberAppointmentAlreadyTargetRank");
        else if (_selected is Rank4 or Rank5 && officers >= EAllianceSetting.AllianceOfficerLimit.GetNodeValue())
            Toast("ServerError_FailedAllianceAppointmentNotEnoughOfficer");
        else if (_selected == Leader)
            UIManager.Instance.Ask(
                "UIAllianceLeaderAppointmentPopup",
                () => SendAndClose(Alliance.RequestAllianceChangeLeader(_characterId)),
                Markup.Literal(_nickname)
            );
        else
            SendAndClose(Alliance.RequestAllianceMemberAppointment(_characterId, _selected));
    }

    private void SendAndClose(Task request)
    {
        // The window closes without waiting for the reply, so nothing after this point may depend
        // on the result.
        request.Forget();
        Close();
    }
}
