using DataCenter;
using Kind = NetworkMessage.EMailContentsType;

namespace Verdanth;

/// <summary>Chooses the class for each kind of mail.</summary>
public static class MailKinds
{
    /// <summary>Returns null for a kind of mail that the game does not know.</summary>
    public static MailDataBase? Create(Kind kind) =>
        kind switch
        {
            Kind.PersonalUserMessage or Kind.AllianceUserMessage or Kind.KingdomUserMessage => new PersonalMailData(),
            Kind.AllianceMessage => new AllianceMessageMailData(),
            Kind.KingdomMessage => new KingdomMessageMailData(),
            Kind.KingdomTitleRemove => new KingdomTitleRemoveMailData(),
            Kind.BattleReport => new BattleReportMailData(),
            Kind.GatherReport => new GatherReportMailData(),
            Kind.ActionPointReturn => new ActionPointReturnMailData(),
            Kind.FailReportAttack => new FailReportAttackMailData(),
            Kind.FailReportScout => new FailReportScoutMailData(),
            Kind.ScoutSuccessReport => new ScoutSuccessMailData(),
            Kind.ScoutFailedReport => new ScoutFailMailData(),
            Kind.ScoutProtectionByPeaceShield => new ScoutProtectionByPeaceShieldMailData(),
            Kind.ScoutWarningInfo => new ScoutWarningMailData(),
            Kind.AssistSuccess => new AssistSuccessMailData(),
            Kind.AssistFail => new AssistFailMailData(),
            Kind.HospitalCapacityCaution => new HospitalCapacityCautionMailData(),
            Kind.HospitalCapacityExcess => new HospitalCapacityExcessMailData(),
            Kind.RallyReward => new RallyRewardMailData(),
            Kind.RallyNpcReward => new RallyNpcRewardMailData(),
            Kind.ObjectOccupation => new ObjectOccupationMailData(),
            Kind.OccupationDefendFail => new OccupationDefendFailMailData(),
            Kind.Memorial => new MemorialMailData(),
            Kind.FindOccupied => new FindOccupiedMailData(),
            Kind.RewardMemorial => new RewardMemorialMailData(),
            Kind.RewardFirstOccupy => new RewardFirstOccupyMailData(),
            Kind.AllianceBuilding => new AllianceBuildingMailData(),
            Kind.AllianceBuildingAttacked => new AllianceBuildingAttackedMailData(),
            Kind.AllianceBuildingDemolish => new AllianceBuildingDemolishMailData(),
            Kind.AllianceBuildingDestroyed => new AllianceBuildingDestroyedMailData(),
            Kind.AllianceJoin => new AllianceJoinMailData(),
            Kind.AllianceQuit => new AllianceQuitMailData(),
            Kind.AllianceKick => new AllianceKickMailData(),
            Kind.InviteAlliance => new AllianceInviteMailData(),
            Kind.AllianceLeaderChanged => new AllianceLeaderChangedMailData(),
            Kind.AllianceMemberRankChange => new AllianceMemberRankChangeMailData(),
            Kind.FailAllianceApply => new AllianceApplyRejectedMailData(),
            Kind.EventStageRankingRewardRank => new RewardEventStageRankingRankMailData(),
            Kind.EventSwitchRewardRank => new RewardEventSwitchPointRankMailData(),
            Kind.EventProbabilityDropReward => new EventProbabilityDropRewardMailData(),
            Kind.EventProbabilityDropRankingReward => new EventProbabilityDropRankingRewardMailData(),
            Kind.AllianceEventPointReward => new AllianceEventPointRewardMailData(),
            Kind.AllianceEventRankingReward => new EventAllianceRankingRewardMailData(),
            Kind.ItemRemovalReward => new ItemRemovalRewardMailData(),
            Kind.GoodsPackage => new GoodsPackageMailData(),
            Kind.GoodsOpen => new GoodsPackageOpenMailData(),
            Kind.FirstPurchaseRewardReceive => new PackageFirstPurchaseMailData(),
            Kind.RewardVIPDailyChest => new VipDailyRewardMailData(),
            Kind.TempleLevelReward => new TempleLevelRewardMailData(),
            Kind.WebCouponReward => new WebCouponRewardMailData(),
            Kind.GrowthFundUnlock => new GrowthFundPackageUnLockMailData(),
            Kind.HelpCenterResponse => new HelpCenterMailData(),
            Kind.SvSKingdomColorSettingNotice => new SvSKingdomColorSettingNoticeMailData(),
            Kind.SvSPassOpenedReadyNotice => new SvSPassOpenedReadyNoticeMailData(),
            Kind.SvSPassOpenedNotice => new SvSPassOpenedNoticeMailData(),
            // Mails of all other kinds bring their own texts from the server.
            > Kind.PersonalUserMessage and < Kind.Max => new ServerMailData(),
            _ => null,
        };
}
