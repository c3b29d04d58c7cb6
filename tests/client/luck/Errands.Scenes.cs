using System.Numerics;
using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using static NetworkMessage.EResultCS;

namespace Verdanth.Luck;

/// <summary>The ways to the windows that chance alone would take days to find.</summary>
internal sealed partial class Errands
{
    // Only other data, another server or a smaller city would open these rows, so a shortcut does.
    private static readonly string[] WithoutOpener =
    [
        "UIPopupWarningStopAllianceResearching",
        "UIUpdateInfoPopup",
        "UIUserReturnNoticePopup",
        "PeaceShieldDisappearNotice",
        "MoveConstructionBuildingPopup",
        "Popup_Test_1",
        "UIBanUserInfoPopup",
        "UIGuideMissionChapterTitlePopup",
    ];

    private static readonly (string Popup, EResultCS Reason)[] Refusals =
    [
        ("ErrorMessageNotice", (EResultCS)9999),
        ("UINoServerResponsePopup", FailedServerNotResponse),
        ("UIDuplicateAccountLoginPopup", FailedInvalidOneTimeKey),
        ("UIServerClosePopup", FailedServerNotOpen),
        ("UIServerOverCharPopup", FailedServerOverChar),
        ("UIFailCreateSpawnAreaPopup", FailedCreateSpawnArea),
        ("FailedAuthInvalidBinaryRevision", FailedAuthInvalidBinaryRevision),
        ("FailedAuthInvalidResourceRevision", FailedAuthInvalidResourceRevision),
        ("FailedAuthInvalidNetworkRevision", FailedAuthInvalidNetworkRevision),
    ];

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    private Action Rich => Cheat(Comforts);
    private Action AllianceHome => Rich + Go("OpenAllianceMainPopup");
    private Action Members => AllianceHome + Press("MembersTab");
    private Action Commander => Go("GotoCommanderScene(LevelUp)");
    private Action Account => Call(static () => BWKelvarManager.Instance.Kelvar = new OddKelvar()) + Call(static () => BWKelvarManager.Instance.Initialize().Forget()) + Press("settings", "account");
    private Action King => Cheat("KingdomTitle King");
    private Action Throne => King + Visit(EFieldObjectType.LokiSanctuary) + Press("throne");
    private Action Stranger => Visit(static one => one is CityData city && city.allianceId != AllianceManager.Instance.Info.Id);
    private Action Formation => Cheat("TroopReset") + Visit(EFieldObjectType.GatherObject) + Press("buttons/gather", "organize");

    public IEnumerable<Errand> Scenes() => [.. Troubles(), .. InTheCity(), .. WithCommanders(), .. InTheAlliance(), .. OnTheMap(), .. InTheShops()];

    private static Errand To(string aims, params Action[] steps) => new(aims, steps) { Aims = aims.Split(' ') };

    private IEnumerable<Errand> Troubles() =>
        [
            .. WithoutOpener.Select(id => To(id, Go($"OpenPopup({id})"))),
            .. Refusals.Select(one => To(one.Popup, Refuse<object>(one.Reason), Go("OpenProfilePopup"))),
            To("UIReconnectFailPopup", () => ground.RestartRealm(60, forgets: false)),
            To("UISocketErrorPopup", LogInAtAClosedDoor),
            To(
                "UIMaintenancePopup",
                static () => BWKelvarManager.Instance.Kelvar = new OddKelvar { IsResting = true },
                Call(static () => BWKelvarManager.Instance.CheckMaintenance("1").Forget()),
                static () => BWKelvarManager.Instance.Kelvar = new OddKelvar()
            ),
            To("UIAccountPopup UILogoutPopup", Account, Press("logout")),
            To("UITryAccountClosePopup", Account, Press("delete")),
            To("UISuccessAccountClosePopup", Call(static () => BWKelvarManager.Instance.UnregisterService().Forget()), Press("button1"), Rest(3)),
            To("UIGraphicChangeNoticePopup", Press("settings", "general"), Call(static () => UIManager.Instance.GetLastOpenedPopup()?.FindBelow<Slider>()?.Value = 0)),
            To("UICharacterCreatePopup UICharacterCreateCheckPopup", Press("settings", "characters", "newCharacter", "content/")),
            To("UICharacterChangeCheckPopup", Press("settings", "characters", "newCharacter", "content/", "button1"), Rest(8), Press("settings", "characters"), PressBehind("CharacterRow", "button1")),
            To("UIScheduleTestPopup", Call(static () => CheatManager.Instance.OnActiveCheatMenu(true)), Press("schedules")),
        ];

    private IEnumerable<Errand> InTheCity() =>
        [
            To("UISoldierTraining UIPopupWarningStopTraining", Rich, Select(EBuildingType.InfantryTraining), Press("InfantryTraining/button", "train"), Select(EBuildingType.InfantryTraining), Press("InfantryTraining/button", "StopWork")),
            To("UIPopupWarningStopResearching", Rich, Go("OpenResearchPopup"), PressBehind("Research_", "StartResearch"), Go("OpenResearchPopup"), Press("StopWork")),
            To("UIPopupWarningStopBuilding", Rich, Go("SelectLowestLevelBuilding(Upgrade)"), Press("Upgrade/button", "UpgradeNow"), Go("SelectLowestLevelBuilding(Upgrade)"), Press("Infomation/button", "StopWork")),
            To("UIBuildingWallPopup", Select(EBuildingType.Wall), Press("Wall/button")),
            To("UIWarFrenzyGuidePopup", Select(EBuildingType.Temple), Press("Infomation/button", "frenzy")),
            To("UIBuildingDestroyPopup", Call(static () => BuildingButtons.Actions[EButtonType.Destroy](Buildings.First(static one => one.BuildingType == EBuildingType.Statue)!))),
            To("UIVillageDecoInformationPopup", Call(SelectDecoration), Press("Infomation/button")),
            To("UISpecialShopClosePopup", Call(static () => UIManager.Instance.OpenPopupAsync("UISpecialShopClosePopup"))),
            To("UIResupplyPrePopup", Call(static () => ResupplyUtil.OpenForLack([(EStuffType.Currency, "Gold", int.MaxValue)]))),
            To("UIResourceChargePopup", Call(static () => UIItemUsePopupHelper.OpenCurrencyChargePopup("Gold", int.MaxValue))),
            To("UIItemSelectPopup", ShowItem("Select_Goods"), Press("use")),
            To("BuffDuplicateNotice", ShowItem("Buff_ProductionUp_Food_8H"), Press("use", "use")),
            To("UIVipOverPoint UIVipPopupLevelUp", ShowItem("Material_VIP_1000", 9000), Call(static () => UIManager.Instance.GetLastOpenedPopup()?.FindBelow<Slider>()?.Value = 9000), Press("use")),
            To("UIGuideMissionRewardPopup", Cheat("StoryChapter 1"), Go("OpenPopup(UIGuideMissionPopup)"), Press("claim", "claim", "claim", "claim", "claim", "FinishChapter")),
            To("UIEventRankingRewardPopup", Go("OpenEventPopup(GreatGames)"), Press("EventRanking", "Total", "EventPrizes")),
            To("UIEventStageRankingRewardPopup", Go("OpenEventPopup(GreatGames)"), Press("EventRanking", "EventPrizes")),
            To("UIMailRankRewardPopup", Cheat("MailSamples"), Press("mail", "tabs/Reward"), PressBehind("MailRow", "ranking")),
            To("UIResourcePlunderPopup", Cheat("MailSamples"), Press("mail", "Report"), PressBehind("MailBattleRow", "loot")),
            To("UIAdventureTroopLayerPopup UIAdventureStageGiveupPopup", Go("GoToScene(AdventureScene)"), Press("Challenge"), Rest(3), Call(TapEnemy), Press("start"), Rest(2), Press("back")),
        ];

    private IEnumerable<Errand> WithCommanders() =>
        [
            To("CommanderGradeScene UICommanderGradeUpInfoPopup", Cheat("CommanderCreateAll 10 1 1 0"), Commander, Press("GradeUp", "AllGrades")),
            To("CommanderGradeUpScene", Cheat("CommanderCreateAll 10 1 1 0", "ItemCreate Material_Star_Legend 500"), Rich, Commander, Press("GradeUp", "Material_Star", "Material_Star", "Material_Star", "Upgrade"), Rest(3)),
            To("CommanderSkillScene UICommanderStatueExchangePopup", Commander, Press("Skills"), Rest(1), Press("Exchange")),
            To("UIAbilityResetPopup", Commander, Press("Abilities"), Rest(1), PressBehind("Node0", "Learn"), Press("reset", "reset")),
            To("UIPopupEXPWasteNotice", Cheat("ItemCreate Material_EXP_MAX 5"), Commander, Press("MoreExp", "Use_Material_EXP_MAX")),
            To("UIMileageRewardPopup UIGetMileageRewardEffectPopup", Go("GoToScene(Pub)"), Press("Claim"), Rest(3), Press("Effect", "Effect"), Rest(3)),
                        To("UIConfirmDeployChangePopup", Press("deploy", "DeployCommander/button", "PutInCharge", "DeployBuilding", "DeployCommander/button", "PutInCharge")),
            To("UIDispatchCancelInfoPopup", Select(EBuildingType.ObservationPost), Press("Dispatch/button", "BeginMission", "MissionCommander", "MissionCommander", "SendOut", "CancelMission")),
            To("UIDispatchCompletePopup", Cheat("DispatchComplete"), Select(EBuildingType.ObservationPost), Press("Dispatch/button", "ClaimMission")),
            To("UIOrganizeTroopDeckRewritePopup", Formation, Press("SavePreset", "Preset", "SavePreset", "Preset")),
            To("UIOrganizeTroopDeckDeletePopup", Formation, Press("SavePreset", "Preset", "LoadPreset", "DeletePreset")),
        ];

    private IEnumerable<Errand> InTheAlliance() =>
        [
            To("UIAllianceRecommendPopup", Cheat("AllianceLeave"), Call(static () => AllianceManager.Instance.ActiveAllianceRecommendSystem(EAllianceRecommendActiveReason.AllianceLeave)), Rest(3)),
            To("UIAllianceStartupPopup UIAllianceCreatePopup", Cheat("AllianceLeave"), Go("OpenAllianceStartupPopup"), Press("Create")),
            To("UIAllianceInitialChangePopup", AllianceHome, Press("Settings", "ChangeInitial")),
            To("UIAllianceNameChangePopup", AllianceHome, Press("Settings", "ChangeName")),
            To("UIAllianceStoreGoodsAddPopup", AllianceHome, Press("Store", "Restock")),
            To("UIAllianceDisbandPopup", AllianceHome, Press("Disband")),
            To("UIAllianceMemberKickWarningPopup UIAllianceMemberKickReasonPopup", Members, PressBehind("Member", "remove"), Press("button1")),
            To("UIAllianceAppointmentPopup UIAllianceLeaderAppointmentPopup", Members, PressBehind("Member", "appoint"), Press("Leader", "Confirm")),
            To("UIAllianceTempMailNoticePopup", AllianceHome, Press("Letter", "body/letter"), Type("Muster"), Press("close", "RowLayout/Letter")),
            To("UIAllianceSupportTroopPopup UIAllianceSupportTroopLogPopup", Select(EBuildingType.SupportCenter), Press("Support/button", "history")),
            To("UIAllianceSupportTroopExpelPopup", Rich, Cheat("NeighbourWar Support"), Rest(60), Select(EBuildingType.SupportCenter), Press("Support/button", "expel")),
            To("UIAllianceBuildingConstructionPopup UIAllianceBuildingPreviewLayerPopup", Rich, Go("OpenAllianceTerritoryPopup"), Press("build"), Rest(3), Press("build")),
            To("UIRallyCancel UIRallyJoinUserExpel", Rich, Cheat("TroopReset", "RallyBuildingPreset"), Visit(EFieldObjectType.MonsterNest), Press("rally", "rallyPanel/rally", "March"), Rest(25), Go("OpenRallyPopup"), Press("details", "expel", "button2", "close", "callOff")),
            To("UIRallyJoinCancel", Rich, Cheat("TroopReset", "NeighbourWar AllyRally"), Go("OpenRallyPopup"), Press("join"), Rest(2), Press("organize", "March"), Go("OpenRallyPopup"), Press("details", "withdraw")),
            To("UIRallyJoinNoticeMinuteOver", Call(static () => RallyManager.Instance.CheckRallyTime(TimeSpan.FromHours(1), static () => { }))),
        ];

    private IEnumerable<Errand> OnTheMap() =>
        [
            To("UIFogExplorationLayerPopup", Call(static () => FogManager.Instance.Select(Me.CityPosition + new Vector2(300, 300)))),
            To("UIFieldObjectMemorialBeforeRestoreLayerPopup", Cheat("FogAllClear", "MemorialState Restorable"), Visit(static () => Memorial(isRestored: false))),
            To("UIFieldObjectMemorialAfterRestoreLayerPopup", Cheat("FogAllClear", "MemorialWake 2"), Visit(static () => Memorial(isRestored: true))),
            To("UIFieldObjectNpcTroopCommonLayerPopup", ShowItem("Material_OgreHorn"), Press("Use"), Rest(3), Visit(static one => one is NPCData { npcType: not ENPCType.Barbarian })),
            To("UIFailedTeleportPopup", Formation, Press("March"), Visit(static () => Me.CityPosition + new Vector2(40, 40)), Press("teleport")),
            To("UIAutoTeleportNoticePopup", Cheat("TroopReset", "CityBurnDown"), Rest(5)),
            To("WarFrenzyActivateAlertPopup", Cheat("BuffAdd PeaceShield_8H"), Stranger, Press("scout", "send")),
            To("UILokiSanctuaryPopup UIKingHistoryPopup", Throne, Press("kings")),
            To("UIKingdomTitlePopup UIKingdomTitleHelpPopup", Throne, Press("titles", "help")),
            To("UIKingdomTempMailNoticePopup", Throne, Press("decree", "body/letter"), Type("Hear"), Press("close", "decree")),
            To("UIKingdomTitleAppointPopup UIKingdomTitleAppointConfirm UIKingdomTitleRemoveConfirm", King, Stranger, Press("appoint", "Title", "appoint", "button1"), Stranger, Press("appoint"), PressBehind("TitleCard", "remove")),
            To("WorldInfoScene UIWorldDetailInfoPopup", Go("GoToScene(WorldInfoScene)"), Press("WorldCell")),
            To("UISvSKingdomColorPopup UISvSKingdomColorSettingPopup", King, Cheat("SeasonState Open"), Press("season", "way", "paint")),
            To("UITeleportSvSEnterFailedPopup", Rich, Cheat("SeasonState Open", "TroopReset", "ItemCreate Material_SeasonTicket 9"), Press("season", "goToWar"), Refuse<object>(FailedUnknownReason), Press("payTicket")),
            To("UITeleportSvSLeaveFailedPopup", Cheat("SeasonState Open", "TroopReset"), Press("season", "goToWar", "payTicket"), Rest(8), Press("season", "goHome"), Refuse<CS_RETURN_SERVER>(FailedUnknownReason), Press("button1")),
        ];

    private IEnumerable<Errand> InTheShops() =>
        [
            To("UIFirstPurchasePopup", Press("HudVip"), Press([.. Enumerable.Repeat("Lower", 16), "PackageBox"])),
            To("UIPopupWarningVIPLevel", Call(static () => PackageHelper.ShowPurchaseFailAlert(new(default, ECauseReason.RequiredVipLevel)))),
            To("UICRMPackagePopup", () => ground.Cheat($"OfferOpen {OneOf(DataContext.Tables.PackageCRM.DataList).TemplateId}"), Rest(3)),
            To("UIPopupDailyGodList", Go("Package(Page_Gem)"), Press("DailyGod", "Gods")),
            To("MileageChangePopup", () => Send(new SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE { spendPointAmount = 30, reward = ground.World.ToStuff(EStuffType.Currency, "Gold", 300)! })(), Rest(1)),
        ];

    private static Vector2? Memorial(bool isRestored) =>
        MemorialManager.Instance.Memorials.FirstOrDefault(one => one.IsRestored == isRestored && one.State != EMemorialState.UnDiscovered)?.GetWorldPosition();

    private static void SelectDecoration() => ConstructionManager.Instance.Tiler?.GetVillageObjects<Decoration>().FirstOrDefault()?.ReverseSelector();

    private void LogInAtAClosedDoor()
    {
        NetworkRun.Current.ConnectionInfo.GatewayPort = 1;
        GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
        ground.Run(15);
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)ground.Realm.GatewayPort;
    }

    private void TapEnemy()
    {
        if (FieldObjectContextManager.Instance.FieldObjects.FirstOrDefault(static one => one is FieldObjectNpcTroop) is { } enemy)
            TapGround(enemy.GetWorldPosition());
    }
}
