/*
 * Holds the badge tags as dotted paths under one root, so that callers share a field instead of
 * repeating the text. Each string literal turns into a tag by an implicit conversion when the
 * class is initialised, and the fields are read-only from then on. A longer path extends a shorter
 * one: `Reddot.Event.AllianceRanking.Nest` lies three steps below `Reddot`. Field names do not
 * always mirror the paths, so go by the text when looking for a tag's parent.
 */
namespace Verdanth;

/// <summary>Tags for what badges count. Code that changes something calls `ReddotManager.Instance.Refresh` with its tag.</summary>
public static class ReddotTagHelper
{
    /// <summary>
    /// The only path without a dot. The other paths here start with this text and a dot, so
    /// changing it means changing them too.
    /// </summary>
    public static readonly ORVEKGameplayTag RootReddotTag = "Reddot";

    [Listed]
    public static readonly ORVEKGameplayTag ProfileReddotTag = "Reddot.Profile";
    public static readonly ORVEKGameplayTag FreeActionPointReddotTag = "Reddot.Profile.FreeActionPoint";
    public static readonly ORVEKGameplayTag CommanderReddotTag = "Reddot.Commander";
    public static readonly ORVEKGameplayTag DeployReddotTag = "Reddot.Commander.Deploy";
    public static readonly ORVEKGameplayTag ChronicleReddotTag = "Reddot.Chronicle";
    public static readonly ORVEKGameplayTag AllianceReddotTag = "Reddot.Alliance";
    public static readonly ORVEKGameplayTag AllianceStoreReddotTag = "Reddot.Alliance.Store";
    public static readonly ORVEKGameplayTag AllianceEvaluateReddotTag = "Reddot.Alliance.Evaluate";
    public static readonly ORVEKGameplayTag EventReddotTag = "Reddot.Event";
    /// <summary>
    /// The path ends in `OnlyQuests`, while the field says `EventQuest`; a search for the field's
    /// wording will not find the text.
    /// </summary>
    public static readonly ORVEKGameplayTag EventQuestReddotTag = "Reddot.Event.OnlyQuests";
    public static readonly ORVEKGameplayTag EventDailyOpenReddotTag = "Reddot.Event.DailyOpen";
    public static readonly ORVEKGameplayTag EventSwitchPointReddotTag = "Reddot.Event.SwitchPoint";
    public static readonly ORVEKGameplayTag EventStageRankingReddotTag = "Reddot.Event.StageRanking";
    public static readonly ORVEKGameplayTag EventItemExchangeReddotTag = "Reddot.Event.ItemExchange";

    [Listed]
    public static readonly ORVEKGameplayTag EventProbabilityDropReddotTag = "Reddot.Event.ProbabilityDrop";

    [Listed]
    public static readonly ORVEKGameplayTag EventAllianceRankingTag = "Reddot.Event.AllianceRanking";

    /// <summary>
    /// Extends the path of `EventAllianceRankingTag`, as the `Flag` tag does, so a new path for the
    /// ranking has to be repeated in both.
    /// </summary>
    [Listed]
    public static readonly ORVEKGameplayTag EventAllianceRankingNestTag = "Reddot.Event.AllianceRanking.Nest";

    [Listed]
    public static readonly ORVEKGameplayTag EventAllianceRankingFlagTag = "Reddot.Event.AllianceRanking.Flag";
    public static readonly ORVEKGameplayTag InventoryReddotTag = "Reddot.Inventory";
    public static readonly ORVEKGameplayTag ResupplyReddotTag = "Reddot.Resupply";
    public static readonly ORVEKGameplayTag AdventureReddotTag = "Reddot.Adventure";
    public static readonly ORVEKGameplayTag MailReddotTag = "Reddot.Mail";
    public static readonly ORVEKGameplayTag PackageReddotTag = "Reddot.Package";
    public static readonly ORVEKGameplayTag PackageShopReddotTag = "Reddot.Package.Shop";
    public static readonly ORVEKGameplayTag PackageShopPageReddotTag = "Reddot.Package.Shop.Page";
    /// <summary>
    /// The end of a chain, `Package`, `Shop`, `Page`, `Item`, in which every step has a field of
    /// its own.
    /// </summary>
    public static readonly ORVEKGameplayTag PackageShopPageItemReddotTag = "Reddot.Package.Shop.Page.Item";
    public static readonly ORVEKGameplayTag PackageVipReddotTag = "Reddot.Package.Vip";

    [Listed]
    public static readonly ORVEKGameplayTag SpecialPackageReddotTag = "Reddot.Package.Special";
    public static readonly ORVEKGameplayTag SpecialPackagePageReddotTag = "Reddot.Package.Special.Page";
    public static readonly ORVEKGameplayTag SpecialPackageItemReddotTag = "Reddot.Package.Special.Page.Item";
    public static readonly ORVEKGameplayTag DailyGodPackageReddotTag = "Reddot.Package.DailyGod";
    /// <summary>
    /// Lies directly under the root, not under `Reddot.Package`, although the field's name begins
    /// like those of the package tags.
    /// </summary>
    public static readonly ORVEKGameplayTag PackageCRMReddotTag = "Reddot.CRM";

    [Listed]
    public static readonly ORVEKGameplayTag QuestReddotTag = "Reddot.Quest";
    public static readonly ORVEKGameplayTag DailyQuestReddotTag = "Reddot.Quest.Daily";
    public static readonly ORVEKGameplayTag SideQuestReddotTag = "Reddot.Quest.Side";
    public static readonly ORVEKGameplayTag GuideMissionReddotTag = "Reddot.Quest.GuideMission";

    [Listed]
    public static readonly ORVEKGameplayTag VillageReddotTag = "Reddot.Village";
    public static readonly ORVEKGameplayTag ConstructionReddotTag = "Reddot.Village.Construction";

    /// <summary>
    /// Sits below `Reddot.Village.Construction`, and so two steps below `Reddot.Village`.
    /// </summary>
    [Listed]
    public static readonly ORVEKGameplayTag ConstructionDecoReddotTag = "Reddot.Village.Construction.Decoration";
    public static readonly ORVEKGameplayTag ChatReddotTag = "Reddot.Chat";
    public static readonly ORVEKGameplayTag CityActionTag = "Reddot.CityAction";
    /// <summary>
    /// The four battle pass tags are siblings directly under the root; no shared battle pass path
    /// joins them.
    /// </summary>
    public static readonly ORVEKGameplayTag BattlePassRewardTag = "Reddot.BattlePassRewardTag";
    public static readonly ORVEKGameplayTag BattlePassMissionTag = "Reddot.BattlePassMissionTag";
    /// <summary>
    /// Differs from the text of `BattlePassMissionTag` by a single "s", so the two are easily
    /// confused in logs or searches.
    /// </summary>
    public static readonly ORVEKGameplayTag BattlePassAllMissionTag = "Reddot.BattlePassMissionsTag";
    public static readonly ORVEKGameplayTag BattlePassAllTag = "Reddot.BattlePassAllTag";
    public static readonly ORVEKGameplayTag SvSInfoReddotTag = "Reddot.SvSInfo";

    [Listed]
    public static readonly ORVEKGameplayTag HudReddotTag = "Reddot.Hud";
    public static readonly ORVEKGameplayTag HudContentsTypeReddotTag = "Reddot.Hud.ContentsType";
    public static readonly ORVEKGameplayTag HudWeekAttendanceBookReddotTag = "Reddot.Hud.WeekAttendanceBook";
}
