/*
 * Names the vocabulary of the floating interface in three number spaces: what is displayed, which
 * events open or close it, and which conditions must hold. `FloatingFacts` uses the conditions as
 * dictionary keys: features add one function per condition, and `Ask` runs it on a target or
 * returns null when there is none. The three enums are numbered independently, even where names
 * match: `BattleText` is 40000 as a display and 60000 as an event, so a cast from one enum to
 * another gives a wrong member. Members without a number take the previous one plus 1, so one
 * inserted in the middle of a run renumbers those behind it up to the next explicit value.
 */
namespace Verdanth;

/// What can hang over something in the world. The rows of `UIFloatingResource` say how each of them looks and when it is there.
public enum EFloatingId : ushort
{
    /// <summary>
    /// 0 is a real member here, so a default value means `FieldObjectBattle` and not "none".
    /// `TroopMarchingTime` is 6 and the explicit 8 leaves 7 unused; without it, this member and the
    /// rest of the run, up to `TroopRaidBossHP` at 15, would move down by one.
    /// </summary>
    FieldObjectBattle, TroopNameTag, TroopDetailInfo, TroopLevelTag, TroopFlagNameTag, TroopBalloon, TroopMarchingTime, TroopStateIcon = 8,
    TroopStateIconForNPC, TroopDetailInfoForWorldView, TroopCommanderLevelup, TroopSubCommanderLevelup, TroopIconTag, TroopAdventureNPCTarget,
    TroopRaidBossHP,
    CityNameTag = 10000, CityBattlePortrait,
    GatherObjectLevelTag = 11000, GatherObjectCollectIcon, GatherObjectBattlePortrait,
    MonsterNestLevelTag = 12000, MonsterNestBattlePortrait,
    CrackNameAndLevelTag = 13000, CrackBattlePortrait, CrackMinimalizeLevelTag,
    PassNameAndLevelTag = 14000, PassBattlePortrait, PassMinimalizeLevelTag,
    LokiSanctuaryNameAndLevelTag = 15000, LokiSanctuaryBattlePortrait,
    MemorialBalloon = 16000, MemorialProgress,
    AllianceBuildingNameTag = 17000, AllianceBuildingBattlePortrait, AllianceBuildingMinimalizeNameTag, AllianceBuildingHp,
    /// <summary>
    /// These continue the run from 17000: food is 17004, wood 17005, stone 17006, gold 17007 and
    /// red stone 17008.
    /// </summary>
    AllianceBuildingCollectResourceFood, AllianceBuildingCollectResourceWood, AllianceBuildingCollectResourceStone, AllianceBuildingCollectResourceGold,
    AllianceBuildingCollectResourceRedStone,
    BuildingConstructionConfirmBalloon = 20000, BuildingProgress, BuildingTitle, BuildingBalloonButtons, BuildingCollectResource,
    BuildingVipStoreBallon, BuildingSupportRegisterBalloon, BuildingSupportJoinBalloon, BuildingSoldierCureProgress, BuildingSoldierTrainingProgress,
    BuildingResearchProgress, BuildingPromoteBalloon, BuildingAcquireBalloon, BuildingSpecialShopBalloon, BuildingAccessTimeRewardBalloon,
    FieldObjectBattleResultVictory = 30000, FieldObjectBattleResultDefeat,
    BattleText = 40000,
}

/// What opens and closes them.
public enum EFloatingEventTriggerType : ushort
{
    /// <summary>
    /// `TroopDeselect` is 3 and `TroopGrab` is set to 5, so 4 belongs to no event.
    /// </summary>
    TroopSpawn, TroopDespawn, TroopSelect, TroopDeselect, TroopGrab = 5, TroopGrabRelease, TroopStateMovingChanged, TroopStateAttackingChanged,
    TroopStateHoldingChanged, TroopStateStayingChanged, TroopStateReturningChanged, TroopStateDefeatingChanged, BattleStart, BattleEnd,
    TroopStayChanged, BattleUpdate, ScoutTroopInProgressStart, ScoutTroopInProgressEnd, TroopSkillStart, ScoutTroopUpdate, TroopCommanderLevelup,
    TroopSubCommanderLevelup,
    MonsterNestSpawn = 10000, MonsterNestDespawn,
    GatherObjectSpawn = 11000, GatherObjectDespawn, GatherObjectUpdate,
    CitySpawn = 12000, CityDespawn, CityUpdate, CityTeleportDeparture, CityTeleportArrival,
    AllianceBuildingTemporaryConstructionPrepare = 13000, AllianceBuildingTemporaryConstructionConfirm, AllianceBuildingSpawn, AllianceBuildingDespawn,
    FilterMapAllianceBuildingSpawn, FilterMapAllianceBuildingDespawn, AllianceBuildingStatusUpdate,
    CrackSpawn = 14000, CrackDespawn, CrackUpdate, FilterMapCrackSpawn, FilterMapCrackDespawn,
    PassSpawn = 15000, PassDespawn, PassUpdate, FilterMapPassSpawn, FilterMapPassDespawn,
    LokiSanctuarySpawn = 16000, LokiSanctuaryDespawn, LokiSanctuaryUpdate, FilterMapLokiSanctuarySpawn, FilterMapLokiSanctuaryDespawn,
    MemorialSpawn = 17000, MemorialDespawn, MemorialUpdate, FilterMapMemorialSpawn, FilterMapMemorialDespawn,
    /// <summary>
    /// Food, wood, stone and gold keep this order in each group of four, so a resource's update is
    /// its spawn plus 4, its despawn plus 8 and its inactive update plus 12: wood has 18001, 18005,
    /// 18009 and 18013. Red stone breaks the pattern, with its four events in a row from 18016 to
    /// 18019.
    /// </summary>
    AllianceResourceFoodSpawn = 18000, AllianceResourceWoodSpawn, AllianceResourceStoneSpawn, AllianceResourceGoldSpawn, AllianceResourceFoodUpdate,
    AllianceResourceWoodUpdate, AllianceResourceStoneUpdate, AllianceResourceGoldUpdate, AllianceResourceFoodDespawn, AllianceResourceWoodDespawn,
    AllianceResourceStoneDespawn, AllianceResourceGoldDespawn, AllianceResourceFoodUpdateNotActive, AllianceResourceWoodUpdateNotActive,
    AllianceResourceStoneUpdateNotActive, AllianceResourceGoldUpdateNotActive, AllianceResourceRedStoneSpawn, AllianceResourceRedStoneUpdate,
    AllianceResourceRedStoneDespawn, AllianceResourceRedStoneUpdateNotActive,
    BuildingTemporaryConstructionPrepare = 30000, BuildingTemporaryConstructionConfirm, BuildingConstructionStart, BuildingConstructionComplete,
    BuildingConstructionCancel, BuildingSelect, BuildingUnselect, BuildingMoving, BuildingMovingResult, BulidingMovingEnd,
    BuildUpdate = 31000, ResearchUpdate, ResearchRunnableChange, SoldierCureUpdate, SoldierCureRunnableChange, PubFreeBoxStateChange, TrainingUpdate,
    BuildingBalloonStateChange, BuildingMaterialCollect, RallyUpdate, SpecialShopUpdate, AccessTimeRewardStateChange,
    LODChanged = 40000, AllianceSupportRegister, AllianceSupportJoin, AllianceSupportRegisteredCountChange, HpUpdate, DayPassed,
    FieldObjectBattleResultVictory = 50000, FieldObjectBattleResultDefeat,
    /// <summary>
    /// The underlying `ushort` ends at 65535, so another block 10000 higher would not compile.
    /// </summary>
    BattleText = 60000,
}

/// What else must hold for that; see `UIFloatingExtensions`.
public enum EFloatingEventConditionType : ushort
{
    /// <summary>
    /// Opposites such as `TroopSelected` and `TroopDeselected` are separate keys in
    /// `FloatingFacts`: a function added for one does not answer the other.
    /// </summary>
    TroopUser, TroopNpc, TroopStateMoving, TroopStateReturningHome, TroopStateDefeating, TroopSelected, TroopDeselected, TroopBattleStateInBattle,
    TroopInBattle, TroopStay, TroopIsMine, TroopRally, TroopScout, TroopGrabbed, TroopUngrabbed, TroopRallyNPC, TroopAssistCarriage, TroopRaidBoss,
    ScoutTroopInProgress = 1001, ScoutTroopWaiting,
    GatherObjectInTroop = 10000,
    /// <summary>
    /// From `IsMonsterNest` on, these are also listed in `FloatingFacts.Kinds`, which makes them
    /// false for every target when no feature adds them. `IsCity` and `IsHospital` are not listed
    /// there, so without a function `Ask` returns null for them. A new kind needs an entry there to
    /// get the same fallback.
    /// </summary>
    IsCity = 11000, IsHospital, IsMonsterNest, IsCrack, IsPass, IsAllianceBuilding, IsLokiSanctuary, IsAdvntureNpc,
    IsInBattle = 12000,
    IsEnoughCurePoint = 13000,
    IsAllianceBuildingDisplableInFilterView = 14000, IsAllianceBuildingBurning, IsAllianceBuildingRepairing, IsAllianceBuildingStoppedRepairing,
    IsAllianceResourceActive, IsAllianceBuildingActive, IsAllianceBuildingDeactive, IsAllianceBuildingConstruct, IsFullHp,
    IsAllianceBuildingNeedNameTag,
    IsMemorialExcavatable = 15000, IsMemorialRestorable, IsMemorialRestoring, IsMemorialActivating,
    IsSocialStateWorld = 16000,
    BuildingTemporary = 20000, BuildingCanPromote, BuildingCanAcquire, BuildingCureProgress, BuildingProductionProgress, BuildingResearchProgress,
    BuildingSelected, BuildingUnselected, BuildingUnderConstruction, BuildingCanAllianceSupportRegister, BuildingCanAllianceSupportJoin,
    BuildingCanShowVIP, IsAccPromoteTarget, IsAccPromoteTargetInProgress, BuildingCanShowSpecialShop, IsAccessTimeRewardInProgressOrComplete,
    /// <summary>
    /// The run has no gaps, so the number is 29999 plus the level: `LOD4` is 30003 and `LOD12` is
    /// 30011.
    /// </summary>
    LOD1 = 30000, LOD2, LOD3, LOD4, LOD5, LOD6, LOD7, LOD8, LOD9, LOD10, LOD11, LOD12,
    /// <summary>
    /// `FloatingFacts.IsAnswered` is true for this one even without an added function, while `Ask`
    /// still returns null then.
    /// </summary>
    LODRange = 31000,
}
