using DataCenter;

namespace Verdanth;

/// <summary>
/// A group of players who can be chosen as recipients: recent correspondents, or one rank of the alliance. The box beside its heading ticks
/// all of them.
/// </summary>
public sealed class UIMailRecipientGroup : UIBase
{
    [Required]
    private UIBaseItemList MemberList;

    [Required]
    private Toggle CheckButton;
    private Label? RankText,
        MemberCountText;

    public void SetData(string? heading, List<MailUserInfo> users, MailRecipients recipients)
    {
        RankText.SetTextSafe(heading);
        MemberCountText.SetTextSafe(users.Count.ToThousandSeperated());
        MemberList.MakeAnew<MailUserInfo, UIMailRecipientItemBase>(users, (user, row) => row.SetMailUserInfo(user, recipients));
        CheckButton.Changed.Listen(_disposables, isOn => recipients.Choose(users, isOn));
        recipients.OnChanged.Listen(_disposables, ShowTick);
        ShowTick();

        void ShowTick() => CheckButton.SetQuietly(users.Count > 0 && users.TrueForAll(recipients.Has));
    }
}
