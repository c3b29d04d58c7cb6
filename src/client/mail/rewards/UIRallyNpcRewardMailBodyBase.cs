using DataCenter;

namespace Verdanth;

/// <summary>
/// The body of the mail with an ogre's rewards: those of the rally's leader, then those of its members, starting with the player. A button
/// shows some more members at each tap.
/// </summary>
public sealed class UIRallyNpcRewardMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIMailRewardShare Leader;

    [Required]
    private UIBaseItemList ParticipantRewardSectionList;

    [Required]
    private UIORVEKButton ShowMoreParticipantButton;
    private SceneObject? LeaderRewardSection;

    // The members whose rewards are not shown yet.
    private Queue<RallyNpcPersonalRewardSchema> _cachedParticipantInfo = [];

    private static bool IsMe(long characterId) => MyCharacterContextManager.Instance.IsMyCharacter(characterId);

    protected override void SetupProperties()
    {
        base.SetupProperties();
        LeaderRewardSection.SetActiveSafe(false);
        ShowMoreParticipantButton.SetActiveSafe(false);
        ParticipantRewardSectionList.RemoveItemAll();
        ShowMoreParticipantButton.OnClick.Listen(Bindings, ShowParticipantRewardInfo);
        Bind<RallyNpcRewardMailDetailSchema>(EMailCommonPropertyID.DetailData, SetRallyNpcRewardInfo);
    }

    private void SetRallyNpcRewardInfo(RallyNpcRewardMailDetailSchema detail)
    {
        var leaderImage = detail.memberRewards.Find(one => one.characterId == detail.leaderId)?.characterImage ?? 0;
        LeaderRewardSection.SetActiveSafe(detail.leaderRewards.Count > 0);
        Leader.SetData(detail.leaderName, leaderImage, IsMe(detail.leaderId), detail.leaderRewards);
        List<RallyNpcPersonalRewardSchema> members = [.. detail.memberRewards];
        // Moves the player to the front, by swapping places with the first member.
        if (members.FindIndex(static one => IsMe(one.characterId)) is var mine and > 0)
            (members[0], members[mine]) = (members[mine], members[0]);
        _cachedParticipantInfo = new(members);
        ShowMoreParticipantButton.SetActiveSafe(true);
    }

    private void ShowParticipantRewardInfo()
    {
        if (_cachedParticipantInfo.Count == 0)
        {
            UIToastManager.Instance.ShowToast("FailedMailRewardListLoad");
            ShowMoreParticipantButton.SetActiveSafe(false);
        }
        var page = Math.Min(_cachedParticipantInfo.Count, EGeneralSetting.MailRewardListLoadSize.GetNodeValue());
        for (var i = 0; i < page; i++)
        {
            var member = _cachedParticipantInfo.Dequeue();
            ParticipantRewardSectionList.AddItem<UIMailRewardShare>(row =>
                row.SetData(member.characterName, member.characterImage, IsMe(member.characterId), member.receivedRewards)
            );
        }
    }
}
