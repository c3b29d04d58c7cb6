using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Players under a heading, whose box ticks them all: the recent correspondents, or one rank of the alliance.</summary>
public sealed class UIMailRecipientGroup : UIBase
{
    [Required]
    private UIBaseItemList MemberList = null!;

    [Required]
    private Toggle CheckButton = null!;
    private Label? RankText,
        MemberCountText;

    public void SetData(string? heading, List<MailUserInfo> users, MailRecipients recipients)
    {
        RankText.SetTextSafe(heading);
        MemberCountText.SetTextSafe(users.Count.ToThousandSeperated());
        MemberList.Fill<MailUserInfo, UIMailRecipientItemBase>(users, (user, row) => row.SetMailUserInfo(user, recipients));
        CheckButton.Changed.Listen(_disposables, isOn => recipients.Choose(users, isOn));
        recipients.OnChanged.Listen(_disposables, ShowTick);
        ShowTick();

        void ShowTick() => CheckButton.SetQuietly(users.Count > 0 && users.TrueForAll(recipients.Has));
    }
}
