using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The values that a mail's view model may have. The type of each value is set where the value is bound.</summary>
public enum EMailCommonPropertyID
{
    Id,
    ContentsType,
    Category,
    DateTime,
    TimeAgo,
    Rewards,
    ListIcon,
    CoverImage,
    FirstTitle,
    SecondTitle,
    Body,
    DetailDataURL,
    Sender,
    TranslateInfo,
    PositionInfo,
    RankInfo,
    RankRewardInfo,
    InteractState,
    Receivers,
    IsTemporaryMail,
    CanReceiveRewards,
    CanDeleteMail,
    IsRead,
    IsSentMail,
    IsReplyMail,
    IsRankReward,
    IsStackable,
    IsVisible,
    ShowClaimButton,
    ShowClaimText,
    PinnedRecipients,
    NormalRecipients,
    SummaryData,
    DetailData,
    BattleReportVersion,
    BaseURL,
    SVSPointRewards,
    ProfileImageIndex,
    DetailState,
}
