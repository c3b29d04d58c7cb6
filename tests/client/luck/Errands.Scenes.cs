/*
 * Builds the errands that bring up windows by name: each pairs the ids of its windows with the
 * steps that should make them appear. Scenes joins the groups into one list, and To turns a string
 * of ids and some actions into an Errand. Building the list only prepares actions; the cheats,
 * presses and waits happen when the steps are played in order, so a step may rely on what those
 * before it have done. The steps act on the shared ground with its realm and on the game's own
 * singletons, and what they change there outlasts the errand unless a later step puts it back.
 */
using System.Numerics;
using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using static NetworkMessage.EResultCS;

namespace Verdanth.Luck;

/// <summary>The errands to windows that random presses would take days to find.</summary>
internal sealed partial class Errands
{
    // Windows that never open with this content, this server and a grown city. A shortcut opens them directly.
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
        "Preferences_NotSaved",
        "Preferences_NotRead",
        "Preferences_Damaged",
        "UIAccountShutPopup",
        "UIAccountDamagedPopup",
    ];

    /// <summary>
    /// Pairs a window with the result code that should bring it up. Troubles makes one errand of
    /// each pair: it sets up the refusal with Reason, then asks for the profile, so that this
    /// request meets the refusal. For a further window of this kind, a further pair is enough.
    /// </summary>
    private static readonly (string Popup, EResultCS Reason)[] Refusals =
    [
        ("ErrorMessageNotice", (EResultCS)9999),
        ("UINoServerResponsePopup", FailedServerNotResponse),
        ("UIDuplicateAccountLoginPopup", FailedInvalidOneTimeKey),
        ("UIServerClosePopup", FailedServerNotOpen),
        ("UIWorldNotKeptPopup", FailedInvalidDbJob),
        ("UIServerOverCharPopup", FailedServerOverChar),
        ("UIFailCreateSpawnAreaPopup", FailedCreateSpawnArea),
        ("FailedAuthInvalidBinaryRevision", FailedAuthInvalidBinaryRevision),
        ("FailedAuthInvalidResourceRevision", FailedAuthInvalidResourceRevision),
        ("FailedAuthInvalidNetworkRevision", FailedAuthInvalidNetworkRevision),
    ];

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    private Action Rich => Cheat(Comforts);
    /// <summary>
    /// Adding two actions gives one that runs them from left to right, so the comforts are there
    /// before the alliance window is asked for. The sum counts as a single step of an errand. If
    /// the left part throws, the right part does not run.
    /// </summary>
    private Action AllianceHome => Rich + Go("OpenAllianceMainPopup");
    private Action Members => AllianceHome + Press("MembersTab");
    private Action Commander => Go("GotoCommanderScene(LevelUp)");
    /// <summary>
    /// The odd Kelvar must be in place before Initialize runs, and both come before the account
    /// window is opened. Initialize is only started here and not awaited. The Kelvar stays in the
    /// shared manager after the errand.
    /// </summary>
    private Action Account =>
        Call(static () => BWKelvarManager.Instance.Kelvar = new OddKelvar())
        + Call(static () => BWKelvarManager.Instance.Initialize().Forget())
        + Press("settings", "account");
    /// <summary>
    /// Opens the season and hands out tickets, because the errands that start with this go on to
    /// press payTicket.
    /// </summary>
    private Action Season => Cheat("SeasonState Open", "TroopReset", "ItemCreate Material_SeasonTicket 9");
    /// <summary>
    /// The predicate asks for the alliance id when the map is searched, not when the errand is
    /// built, so it follows a player who has joined another alliance since.
    /// </summary>
    private Action OwnAllianceBuilding =>
        Visit(static one => one is AllianceBuildingData site && site.allianceId == AllianceManager.Instance.Info.Id);
    /// <summary>
    /// Kept apart from Throne, since some errands need the title but not the walk to the sanctuary.
    /// </summary>
    private Action King => Cheat("KingdomTitle King");
    private Action Throne => King + Visit(EFieldObjectType.LokiSanctuary) + Press("throne");
    /// <summary>
    /// Takes a city whose alliance id differs from the player's own. With own id 7, cities with id
    /// 3 and id 0 both pass and one with id 7 does not. An errand that needs a city without any
    /// alliance has to ask for id 0 itself, as the one for InviteAlliancePopup does.
    /// </summary>
    private Action Stranger => Visit(static one => one is CityData city && city.allianceId != AllianceManager.Instance.Info.Id);
    /// <summary>
    /// Ends in the window where troops are organized, before anything marches. Errands go on from
    /// there with March or SavePreset. The reset comes first so that the result depends less on
    /// troops that earlier errands have sent out.
    /// </summary>
    private Action Formation => Cheat("TroopReset") + Visit(static one => one is NPCData { npcLevel: 1 }) + Press("attack", "organize");

    /// <summary>
    /// The spreads run at once, so a call returns a finished list with newly built errands.
    /// Whatever should depend on the state of the game at play time must therefore stand inside a
    /// lambda or a method that is passed as a step, not in an argument that is computed here.
    /// </summary>
    public IEnumerable<Errand> Scenes() =>
        [.. Troubles(), .. InTheCity(), .. WithCommanders(), .. InTheAlliance(), .. OnTheMap(), .. InTheShops()];

    /// <summary>
    /// The whole string becomes the name and its parts become the aims: "UIAccountPopup
    /// UILogoutPopup" gives one errand of that name with two aims. The ids must be parted by
    /// exactly one space, since Split would turn a second one into an empty aim. The ids also have
    /// to match those of the windows, or the player goes on preferring the errand.
    /// </summary>
    private static Errand To(string aims, params Action[] steps) => new(aims, steps) { Aims = aims.Split(' ') };

    /// <summary>
    /// Windows about failed connections, refusals, maintenance, accounts and characters. Refuse has
    /// to stand before the step whose request it should hit. The maintenance errand puts a resting
    /// Kelvar into the shared manager, starts the check and then swaps in a fresh one; without that
    /// last step, later errands would still meet the resting one.
    /// </summary>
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
            To(
                "UISuccessAccountClosePopup",
                Call(static () => BWKelvarManager.Instance.UnregisterService().Forget()),
                Press("button1"),
                Rest(3)
            ),
            To("UIGraphicChangeNoticePopup", Press("settings", "general"), SlideToStart()),
            To("UICharacterCreatePopup UICharacterCreateCheckPopup", Press("settings", "characters", "newCharacter", "found")),
            To(
                "UICharacterChangeCheckPopup",
                Press("settings", "characters", "newCharacter"),
                PressBehind("found", "button1"),
                Rest(8),
                Press("settings", "characters"),
                PressBehind("content/CharacterRow", "button1")
            ),
            To("UIScheduleTestPopup", Call(static () => CheatManager.Instance.OnActiveCheatMenu(true)), Press("schedules")),
        ];

    /// <summary>
    /// Windows that start from buildings, items, mails and events of the city. Warnings about
    /// stopping work need work that is under way, so those errands first train, research or build
    /// and then come back to press StopWork. The windows about a lack of goods are asked for
    /// int.MaxValue Gold, so that the stock does not cover it.
    /// </summary>
    private IEnumerable<Errand> InTheCity() =>
        [
            To(
                "UISoldierTraining UIPopupWarningStopTraining",
                Rich,
                Select(EBuildingType.InfantryTraining),
                Press("InfantryTraining/button", "train"),
                Select(EBuildingType.InfantryTraining),
                Press("InfantryTraining/button", "StopWork")
            ),
            To(
                "UIPopupWarningStopResearching",
                Rich,
                Go("OpenResearchPopup"),
                PressBehind("Research_", "StartResearch", back: true),
                Go("OpenResearchPopup"),
                PressBehind("Research_", "StopWork", back: true)
            ),
            To(
                "UIPopupWarningStopBuilding",
                Rich,
                Go("SelectLowestLevelBuilding(Upgrade)"),
                Press("Upgrade/button", "UpgradeNow"),
                Press("Builder1", "StopWork")
            ),
            To("UIBuildingWallPopup", Select(EBuildingType.Wall), Press("Wall/button")),
            To("UIWarFrenzyGuidePopup", Select(EBuildingType.Temple), Press("Infomation/button", "frenzy")),
            To("UIBuildingDestroyPopup", Call(OfferToDestroyTheStatue)),
            To("UIShopPopup", Select(EBuildingType.Shop), Press("Shop/button")),
            To("MailReplyPopup", Cheat("MailSamples"), Press("mail", "tabs/Personal"), PressBehind("Mail", "reply")),
            To("UIVillageDecoInformationPopup", Call(SelectDecoration), Press("Infomation/button")),
            To("UISpecialShopClosePopup", Call(static () => UIManager.Instance.OpenPopupAsync("UISpecialShopClosePopup"))),
            To("UIResupplyPrePopup", Call(static () => ResupplyUtil.OpenForLack([(EStuffType.Currency, "Gold", int.MaxValue)]))),
            To("UIResourceChargePopup", Call(static () => UIItemUsePopupHelper.OpenCurrencyChargePopup("Gold", int.MaxValue))),
            To("UIItemSelectPopup", ShowItem("Select_Goods"), Press("use")),
            To("BuffDuplicateNotice", Cheat("BuffAdd TroopsUp_02"), ShowItem("Buff_TroopsUp_01"), Press("use")),
            To("UIVipOverPoint UIVipPopupLevelUp", LoseVip, ShowItem("Material_VIP_1000", 9000), Call(UseAllMedals), Press("button1")),
            To(
                "UIGuideMissionRewardPopup",
                Cheat("StoryChapter 1"),
                ClaimAllMissions,
                Go("OpenPopup(UIGuideMissionPopup)"),
                Press("FinishChapter")
            ),
            To("UIEventRankingRewardPopup", Go("OpenEventPopup(MarketDays)"), Press("EventRanking", "EventPrizes")),
            To(
                "UIItemExchangeNoticePopup",
                Cheat("ItemCreate Token_Apple 500", "ItemCreate Token_GoldenApple 50"),
                Go("OpenEventPopup(AppleFair)"),
                Press("Exchange")
            ),
            To("UIEventStageRankingRewardPopup", Go("OpenEventPopup(GreatGames)"), Press("EventRanking", "EventPrizes")),
            To("UIBattleTroopInfoPopup", Cheat("MailSamples"), Press("mail", "Report"), PressBehind("MailBattleRow", "mine/troops")),
            To("UIMailRankRewardPopup", Cheat("MailSamples"), Press("mail", "tabs/Reward"), PressBehind("MailRow", "ranking")),
            To("UIResourcePlunderPopup", Cheat("MailSamples"), Press("mail", "Report"), PressBehind("MailBattleRow", "loot")),
            To(
                "UIAdventureTroopLayerPopup UIAdventureStageGiveupPopup",
                Go("GoToScene(AdventureScene)"),
                Press("Challenge"),
                Rest(3),
                Call(TapEnemy),
                Press("start"),
                Rest(2),
                Press("back")
            ),
        ];

    /// <summary>
    /// Windows about commanders, the pub, dispatches and troop presets. Some presses are repeated
    /// to get to a question that the first round may not raise: the deploy errand presses "deploy"
    /// and then three names six times, 19 presses in all, and the preset errand presses two names
    /// eight times, 16 in all.
    /// </summary>
    private IEnumerable<Errand> WithCommanders() =>
        [
            To(
                "CommanderGradeScene UICommanderGradeUpInfoPopup",
                Cheat("CommanderCreateAll 10 1 1 0"),
                Commander,
                Press("GradeUp", "AllGrades")
            ),
            To(
                "CommanderGradeUpScene",
                Cheat("CommanderCreateAll 10 1 1 0", "ItemCreate Material_Star_Legend 500"),
                Rich,
                Commander,
                Press("GradeUp", "Upgrade"),
                Rest(3)
            ),
            To("CommanderSkillScene UICommanderStatueExchangePopup", Commander, Press("Skills"), Rest(1), Press("Exchange")),
            To(
                "UIAbilityResetPopup",
                Cheat("CommanderCreateAll 30 3 1 0"),
                Commander,
                Press("Abilities"),
                Rest(1),
                PressBehind("Node0", "Learn"),
                Press("ToolTip", "Picture/Reset")
            ),
            To(
                "UIPopupEXPWasteNotice",
                Cheat("ItemCreate Material_EXP_10000 5"),
                Cheat("CommanderCreateAll 9 1 1 0"),
                Commander,
                Press("MoreExp", "Use_Material_EXP_10000")
            ),
            To(
                "UIMileageRewardPopup UIGetMileageRewardEffectPopup",
                Cheat("PointCreate LowPubMileage 500", "PointCreate HighPubMileage 500", "ItemCreate Material_SilverKey 20"),
                Go("GoToScene(Pub)"),
                Press("Claim"),
                Rest(5),
                Go("GoToScene(Pub)"),
                Press("Ways/"),
                Rest(12)
            ),
            To(
                "UIConfirmDeployChangePopup",
                Press([
                    "deploy",
                    .. Enumerable
                        .Repeat<string[]>(["DeployBuilding", "DeployCommander/button", "PutInCharge"], 6)
                        .SelectMany(static names => names),
                ])
            ),
            To(
                "UIDispatchCancelInfoPopup",
                Cheat("TroopReset", "CommanderCreateAll 30 3 1 0"),
                Select(EBuildingType.ObservationPost),
                Press("Dispatch/button", "BeginMission", "MissionCommander", "MissionCommander", "SendOut", "CancelMission")
            ),
            To(
                "UIDispatchCompletePopup",
                Cheat("DispatchComplete"),
                Select(EBuildingType.ObservationPost),
                Press("Dispatch/button", "ClaimMission")
            ),
            To(
                "UIOrganizeTroopDeckRewritePopup",
                Formation,
                Press([.. Enumerable.Repeat<string[]>(["SavePreset", "PresetRow"], 8).SelectMany(static names => names)])
            ),
            To("UIOrganizeTroopDeckDeletePopup", Formation, Press("SavePreset"), PressBehind("PresetRow/", "DeletePreset")),
        ];

    /// <summary>
    /// Windows of alliance life, from founding one to rallies and support troops. Several errands
    /// leave or join an alliance by cheat, so an errand should set up the membership that it needs
    /// and not count on the one before. For the notice about an unfinished letter, text is typed,
    /// the window is closed and the letter is opened again.
    /// </summary>
    private IEnumerable<Errand> InTheAlliance() =>
        [
            To("UIAllianceRecommendPopup", Cheat("AllianceLeave"), WaitForAnOffer),
            To("UIAllianceStartupPopup UIAllianceCreatePopup", Cheat("AllianceLeave"), Go("OpenAllianceStartupPopup"), Press("Create")),
            To("UIAllianceInitialChangePopup", AllianceHome, Press("Settings", "ChangeInitial")),
            To("UIAllianceNameChangePopup", AllianceHome, Press("Settings", "ChangeName")),
            To("UIAllianceStoreGoodsAddPopup", AllianceHome, Press("Store", "Restock")),
            To("UIAllianceQuitPopup", Cheat("AllianceJoin", "AllianceRank Rank1"), Go("OpenAllianceMainPopup"), Press("Quit")),
            To(
                "UIAllianceGiftDelete",
                Rich,
                Go("OpenAllianceGiftPopup"),
                Press("ClaimAll"),
                Rest(2),
                Go("OpenAllianceGiftPopup"),
                Press("ClearGifts")
            ),
            To(
                "InviteAlliancePopup",
                Rich,
                Cheat("FogAllClear"),
                Visit(static one => one is CityData { allianceId: 0 }),
                Press("scene/profile", "alliance")
            ),
            To("UIAllianceBuildingInfoPopup UIAllianceBuildingDestroyPopup", Rich, OwnAllianceBuilding, Press("detail", "remove")),
            To("UIFieldObjectAllianceResourceLayerPopup", Visit(EFieldObjectType.AllianceResourceObject)),
            To(
                "UIAssistPopup",
                Rich,
                Visit(static one => one is CityData city && city.allianceId == AllianceManager.Instance.Info.Id),
                Press("assist")
            ),
            To("UIAllianceDisbandPopup", AllianceHome, Press("Disband")),
            To(
                "UIAllianceMemberKickWarningPopup UIAllianceMemberKickReasonPopup",
                Members,
                PressBehind("/portrait", "remove"),
                Press("button1")
            ),
            To(
                "UIAllianceAppointmentPopup UIAllianceLeaderAppointmentPopup",
                Members,
                PressBehind("/portrait", "appoint"),
                Press("Rank6", "Confirm")
            ),
            To(
                "UIAllianceTempMailNoticePopup",
                AllianceHome,
                Press("Letter", "body/letter"),
                Type("Muster"),
                Press("close", "RowLayout/Letter")
            ),
            To(
                "UIAllianceSupportTroopPopup UIAllianceSupportTroopLogPopup",
                Select(EBuildingType.SupportCenter),
                Select(EBuildingType.SupportCenter),
                Press("Support/button", "history")
            ),
            To(
                "UIAllianceSupportTroopExpelPopup",
                Rich,
                Cheat("NeighbourWar Support"),
                Rest(60),
                Select(EBuildingType.SupportCenter),
                Select(EBuildingType.SupportCenter),
                Press("Support/button", "expel")
            ),
            To(
                "UIAllianceBuildingConstructionPopup UIAllianceBuildingPreviewLayerPopup",
                Rich,
                Go("OpenAllianceTerritoryPopup"),
                Press("build"),
                Rest(3),
                Press("build")
            ),
            To(
                "UIRallyCancel UIRallyJoinUserExpel",
                Rich,
                Cheat("TroopReset", "RallyBuildingPreset"),
                Visit(EFieldObjectType.MonsterNest),
                Press("rally", "rallyPanel/rally", "March"),
                Rest(25),
                Go("OpenRallyPopup"),
                Press("details", "expel", "button2", "close", "callOff")
            ),
            To(
                "UIRallyJoinCancel",
                Rich,
                Cheat("TroopReset", "NeighbourWar AllyRally"),
                Go("OpenRallyPopup"),
                Press("join"),
                Rest(2),
                Press("organize", "March"),
                Go("OpenRallyPopup"),
                Press("details", "withdraw")
            ),
            To(
                "UIRallyJoinNoticeMinuteOver",
                Call(static () => RallyManager.Instance.CheckRallyTime(TimeSpan.FromHours(1), static () => { }))
            ),
        ];

    /// <summary>
    /// Windows that start from places on the world map. Memorials are looked up in a lambda because
    /// the cheats before it change their state. In the season errands, the place of Refuse matters:
    /// to fail on entering it stands right before payTicket, but to fail on leaving it must come
    /// after the journey there has succeeded, and it names CS_RETURN_SERVER as the request to
    /// refuse.
    /// </summary>
    private IEnumerable<Errand> OnTheMap() =>
        [
            To("UIFogExplorationLayerPopup", Call(static () => FogManager.Instance.Select(Me.CityPosition + new Vector2(300, 300)))),
            To(
                "UIFieldObjectMemorialBeforeRestoreLayerPopup",
                Cheat("FogAllClear", "MemorialState Restorable"),
                Visit(static () => Memorial(isRestored: false))
            ),
            To(
                "UIFieldObjectMemorialAfterRestoreLayerPopup",
                Cheat("FogAllClear", "MemorialWake 2"),
                Visit(static () => Memorial(isRestored: true))
            ),
            To(
                "UIFieldObjectNpcTroopCommonLayerPopup",
                MakeGuardian,
                Visit(static one => one is NPCData { npcType: not ENPCType.Barbarian })
            ),
            To(
                "UIFailedTeleportPopup",
                Formation,
                Press("March"),
                Cheat("FogAllClear"),
                Call(static () => UIEmptyFieldLayerPopup.Open(Me.CityPosition + new Vector2(60, 0)).Forget()),
                Press("teleport")
            ),
            To("UIAutoTeleportNoticePopup", Cheat("TroopReset", "CityBurnDown"), Rest(5)),
            To("WarFrenzyActivatePopup", Stranger, Press("scout", "send")),
            To("WarFrenzyActivateAlertPopup", Cheat("BuffAdd PeaceShield_8H"), Stranger, Press("scout", "send")),
            To("UILokiSanctuaryPopup UIKingHistoryPopup", Throne, Press("kings")),
            To("UIKingdomTitlePopup UIKingdomTitleHelpPopup", Throne, Press("titles", "help")),
            To("UIKingdomTempMailNoticePopup", Throne, Press("decree", "body/letter"), Type("Hear"), Press("close", "decree")),
            To(
                "UIKingdomTitleAppointPopup UIKingdomTitleAppointConfirm UIKingdomTitleRemoveConfirm",
                King,
                Stranger,
                Press("appoint", "Title", "appoint", "button1"),
                Stranger,
                Press("appoint"),
                PressBehind("TitleCard", "remove")
            ),
            To("WorldInfoScene UIWorldDetailInfoPopup", Call(static () => UIMainMenu.OpenWorldList().Forget()), Press("WorldCell")),
            To(
                "UISvSKingdomColorPopup UISvSKingdomColorSettingPopup",
                King,
                Season,
                Press("war/season", "goToWar", "payTicket"),
                Rest(15),
                Press("war/season"),
                Go("OpenPopup(UISvSKingdomColorPopup)"),
                Press("paint")
            ),
            To(
                "UITeleportSvSEnterFailedPopup",
                Season,
                Press("season", "goToWar"),
                Refuse<object>(FailedUnknownReason),
                Press("payTicket")
            ),
            To(
                "UITeleportSvSLeaveFailedPopup",
                Season,
                Press("season", "goToWar", "payTicket"),
                Rest(15),
                Press("war/season", "goHome"),
                Refuse<CS_RETURN_SERVER>(FailedUnknownReason),
                Press("button1")
            ),
        ];

    /// <summary>
    /// Windows about purchases and packages. The offer's row is picked inside the lambda, so it is
    /// chosen when the step is played. The mileage message is also built only then, because its
    /// reward comes from the ground's world; the trailing brackets run the action that Send
    /// returns. The first errand presses Lower 16 times before it reaches for PackageBox.
    /// </summary>
    private IEnumerable<Errand> InTheShops() =>
        [
            To("UIFirstPurchasePopup", Press("HudVip"), Press([.. Enumerable.Repeat("Lower", 16), "PackageBox"])),
            To(
                "UIPopupWarningVIPLevel",
                Call(static () => PackageHelper.ShowPurchaseFailAlert(new(default, ECauseReason.RequiredVipLevel)))
            ),
            To("UICRMPackagePopup", () => ground.Cheat($"OfferOpen {OneOf(DataContext.Tables.PackageCRM.DataList).TemplateId}"), Rest(3)),
            To("UIPopupDailyGodList", Go("Package(Page_Gem)"), Press("DailyGod", "Gods")),
            To(
                "MileageChangePopup",
                () =>
                    Send(
                        new SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE
                        {
                            spendPointAmount = 30,
                            reward = ground.World.ToStuff(EStuffType.Currency, "Gold", 300)!,
                        }
                    )(),
                Rest(1)
            ),
        ];

    /// <summary>
    /// Gives the place of the first memorial in the wanted condition, or null if there is none.
    /// Undiscovered ones are passed over even when an unrestored one is wanted: of two unrestored
    /// memorials, the first undiscovered and the second restorable, the second is taken.
    /// </summary>
    private static Vector2? Memorial(bool isRestored) =>
        MemorialManager
            .Instance.Memorials.FirstOrDefault(one => one.IsRestored == isRestored && one.State != EMemorialState.UnDiscovered)
            ?.GetWorldPosition();

    /// <summary>
    /// Works on the first decoration in the village and does nothing if there is no tiler or no
    /// decoration. The errand then presses the information button of what was selected.
    /// </summary>
    private static void SelectDecoration() =>
        ConstructionManager.Instance.Tiler?.GetVillageObjects<Decoration>().FirstOrDefault()?.ReverseSelector();

    /// <summary>
    /// Makes a reconnect fail by pointing the game at a port other than the realm's, and afterwards
    /// restores the port so that later logins reach the realm again.
    /// </summary>
    private void LogInAtAClosedDoor()
    {
        NetworkRun.Current.ConnectionInfo.GatewayPort = 1;
        // Only starts the reconnect. It moves on while the ground runs, so the wrong port has to
        // stay set until that run is over.
        GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
        ground.Run(15);
        // Reads the port from the realm itself instead of a remembered value. The cast is needed
        // because the connection keeps it as a ushort, which holds the whole range of ports up to
        // 65535.
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)ground.Realm.GatewayPort;
    }

    /// <summary>
    /// Marks the missions of the first chapter as claimed directly in the realm, without playing
    /// them, so that the errand can press FinishChapter. The errand sets the story to chapter 1
    /// beforehand, and the two must name the same chapter.
    /// </summary>
    private void ClaimAllMissions() =>
        ground.InRealm(player =>
        {
            // UnionWith adds only the ids that are missing, so missions already claimed stay as
            // they are and a second run changes nothing.
            player
                .Part<Realm.Story>()
                .Claimed.UnionWith(DataContext.Tables.GuideMission.ChapterList[0].QuestList.Select(static row => row.TemplateId));
            // Login has to come after the change, so that the feature works with the new set of
            // claimed missions. LoseVip keeps the same order.
            ground.World.Feature<Realm.StoryFeature>().Login(player);
        });

    // Turns the camp farthest from the city into one of guardians, since the realm itself only makes barbarians.
    private void MakeGuardian() =>
        MapObjects.OfType<NPCData>().MaxBy(static one => Vector2.Distance(one.position, Me.CityPosition))?.npcType = ENPCType.Guardian;

    /// <summary>
    /// Takes away all VIP points in the realm, so that the medals used later in the same errand
    /// start from zero and have levels to climb.
    /// </summary>
    private void LoseVip() =>
        ground.InRealm(player =>
        {
            player.Part<Realm.Vip>().Points = 0;
            ground.World.Feature<Realm.VipFeature>().Login(player);
        });

    /// <summary>
    /// Uses up the first stack of medals in one go instead of piece by piece. The errand shows 9000
    /// of them first, so that there is a stack to use.
    /// </summary>
    private static void UseAllMedals()
    {
        // The list pattern matches only if there is at least one entry, and it fails on null as
        // well as on an empty list; then nothing is used. The whole amount of the first entry is
        // passed in a single call, which is started but not awaited.
        if (InventoryManager.Instance.GetItemListById("Material_VIP_1000") is [var medals, ..])
            InventoryManager.Instance.UseVipPoints(medals, medals.Amount).Forget();
    }

    // Waits until the game offers an alliance, which it does after some time without one.
    private void WaitForAnOffer()
    {
        // The setting is divided by 1000 to get seconds, and 100 seconds are added as a margin. A
        // setting of 600000 gives 700, so the loop makes at most 70 rounds of ten seconds.
        var most = EAllianceSetting.AllianceRecommandTimer.GetNodeValue() / 1000 + 100;
        // The window is checked before each round, so the wait ends as soon as the offer is seen
        // and does not begin if it is already open. The check must stay ahead of CloseEverything,
        // which would otherwise close the offer before the errand is done. If no offer comes, the
        // loop simply ends at the limit.
        for (var seconds = 0; seconds < most && Sight.Popup != "UIAllianceRecommendPopup"; seconds += 10)
        {
            Order.CloseEverything(ground);
            // The ten seconds run here must match the step by which the loop counts, or the limit
            // would no longer fit the time that has passed.
            ground.Runtime.Run(10, 1);
        }
    }

    /// <summary>
    /// Calls the action that belongs to the destroy button directly, so the button itself need not
    /// be on the screen. Without a statue in the city nothing happens.
    /// </summary>
    private static void OfferToDestroyTheStatue()
    {
        if (ConstructionManager.Instance.FindBuilding(EBuildingType.Statue) is { } statue)
            BuildingButtons.Actions[EButtonType.Destroy](statue);
    }

    /// <summary>
    /// Taps the first enemy troop on the field. It needs a stage that is already loaded, which is
    /// why the errand presses Challenge and rests before this step.
    /// </summary>
    private void TapEnemy()
    {
        // The type is tested in the predicate, so other field objects are skipped. If no troop is
        // there, the result is null and no tap is made.
        if (FieldObjectContextManager.Instance.FieldObjects.FirstOrDefault(static one => one is FieldObjectNpcTroop) is { } enemy)
            TapGround(enemy.GetWorldPosition());
    }
}
