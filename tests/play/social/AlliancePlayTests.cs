/*
 * Plays three stories through the alliance's windows by pressing, typing and dragging, then
 * compares the managers' state with what the presses should have caused. Each story calls Enter
 * first, which sets the language and waits for the main screen, and uses cheats to create
 * situations that need other players. Touch, Write, Search and Back drive the windows. See waits
 * for a popup to be on top and takes its picture, so the order of the steps is also the order of
 * the windows.
 */
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The alliance's windows under real fingers, as a seeker, a member and the leader.</summary>
public sealed class AlliancePlayTests() : GameTest(grown: true)
{
    /// <summary>
    /// Begins the name of each picture, so the same window in two languages gives two pictures.
    /// Enter sets it.
    /// </summary>
    private string _language = "en";

    private static AllianceManager Alliance => AllianceManager.Instance;
    /// <summary>
    /// An empty string means that no popup is open, and the tests wait for that to know that they
    /// are back on the main screen.
    /// </summary>
    private static string Top => UIManager.Instance.GetLastOpenedPopup()?.PopupNode?.Id ?? "";
    private static long Credit => MyCharacterContextManager.Instance.GetResourceAmount(ECurrencyType.IndividualCredit);

    [Fact]
    public void A_player_applies_joins_leaves_founds_and_disbands()
    {
        Enter("en");
        // Leaves the alliance first, because the next window expected is the one for a player
        // without an alliance.
        Cheat("AllianceLeave");
        Touch("alliance");
        See("UIAllianceStartupPopup", "startup");
        Touch("Join");
        See("UIAllianceListPopup", "list");
        Search("lake");
        Touch("Apply");
        See("UIAllianceListPopup", "applied");
        Touch("Withdraw");
        Touch("ViewAlliance");
        See("UIAllianceInfoPopup", "info");
        Back();
        Search("hny");
        Touch("Join");
        // The main popup on top is not enough here: the list that led to it must be closed as
        // well, or a later wait for no popup could not end.
        Until(() => Top == "UIAllianceMainPopup" && !UIManager.Instance.HasOpened<UIAllianceListPopup>());
        Assert.Equal("HNY", MyCharacterContextManager.Instance.MyCityData!.AllianceInitial);
        Touch("Quit", "button1");
        Until(() => Top == "" && !Alliance.IsJoined);

        Touch("alliance", "Create", "ChangeInitial");
        // These initials lead to the picture of a refusal and are not confirmed. The next ones are
        // typed over them in the same field.
        Write("Words", "KTL");
        Touch("Check");
        See("UIAllianceInitialChangePopup", "taken");
        Write("Words", "T#1");
        Touch("Check", "Confirm", "ChangeName");
        // The name carries a markup tag on purpose, so the pictures that follow show how the
        // windows treat it.
        Write("Words", "<s>Teapots");
        Touch("Check", "Confirm", "ChangeColour", "Colour4");
        See("UIAllianceSettingCustomizePopup", "colours");
        Touch("Confirm", "ChangeEntry");
        Write("Notice", "Tea at five. 다섯 시에 차 한잔.");
        See("UIAllianceCreatePopup", "create");
        Touch("Found", "button1");
        See("UIAllianceMainPopup", "founded");
        // Compares the choices made in the windows with the alliance that was founded: the
        // initials typed second, the fourth colour, and entry by approval after one press of
        // ChangeEntry.
        Assert.Equal(
            ("T#1", 4, EAllianceJoinType.Approval),
            (Alliance.Info.Initial, Alliance.Info.Symbol.mainColorTId, Alliance.Info.JoinType)
        );
        // The founder leads the alliance, and a leader is offered no way to quit, only to disband.
        Assert.Null(Seen("Quit"));

        // Two applicants are needed, since one is accepted and the other rejected below.
        Cheat("AllianceNewcomer");
        Cheat("AllianceNewcomer");
        Assert.True(Alliance.HasAllianceEvaluate);
        Touch("Applicants");
        See("UIAllianceApplicantPopup", "applicants");
        Touch("Accept", "Reject");
        // The founder and the accepted applicant make two members, and with the other one rejected
        // nobody is left to judge.
        Assert.Equal((2, false), (Alliance.Info.MemberList.Count, Alliance.HasAllianceEvaluate));
        Back();
        Touch("Settings", "ChangeInitial");
        Write("Words", "TEA");
        // The new initials are paid for and confirmed at once, while the entry rule takes effect
        // with ApplySettings. ChangeEntry turns approval back into instant entry.
        Touch("Check", "Pay", "button1", "ChangeEntry", "ApplySettings");
        Assert.Equal(("TEA", EAllianceJoinType.Instant, "UIAllianceMainPopup"), (Alliance.Info.Initial, Alliance.Info.JoinType, Top));
        Touch("Disband");
        // The keyword comes from the game's own texts, so it is the one that the window asks for
        // in the current language.
        Write("Keyword", StringUtil.FormatUI("AllianceDisband_Keyword"));
        See("UIAllianceDisbandPopup", "disband");
        Touch("button1");
        Until(() => Top == "" && !Alliance.IsJoined);
    }

    [Fact]
    public void The_leader_appoints_removes_and_hands_over_in_Korean()
    {
        Enter("ko");
        Cheat("AllianceRank", "Leader");
        Cheat("AllianceAskHelp", "3");
        Cheat("AllianceGift", "1 2");
        Touch("alliance");
        See("UIAllianceMainPopup", "home");
        Touch("seats");
        See("UIAllianceMainPopup", "seats");
        Touch("title", "MembersTab", "Rights");
        See("UIAllianceAuthorityPopup", "rights");
        Back();
        // At least three members of Rank4 are needed: the first is given another rank, the second
        // is removed and the third becomes the leader.
        var officers = Alliance.Info.GetMemberList(EAllianceMemberRank.Rank4);
        Touch($"{officers[0].name}/portrait");
        See("UIAllianceMainPopup", "members");
        Touch("MemberAppoint", "Rank2");
        See("UIAllianceAppointmentPopup", "appoint");
        Touch("Confirm");
        Assert.Equal(EAllianceMemberRank.Rank2, officers[0].rank);
        Touch($"{officers[1].name}/portrait", "MemberRemove", "button1", "AllianceKickReason3");
        See("UIAllianceMemberKickReasonPopup", "remove");
        Touch("button1");
        Assert.False(Alliance.Info.HasMember(officers[1].characterId));
        // Handing over the leadership takes one more press than an ordinary appointment, for the
        // question that follows Confirm.
        Touch($"{officers[2].name}/portrait", "MemberAppoint", "Rank6", "Confirm", "button1");
        Assert.True(Alliance.Info.CheckLeader(officers[2].characterId));
        Touch($"{officers[2].name}/portrait");
        // The player has just given the leadership away, so the button to remove a member must be
        // gone.
        Assert.Null(Seen("MemberRemove"));
        Touch("MemberFind");
        // Any member's city within 5 of the view point will do. The popups must be closed too,
        // since the map is what the player should now see.
        Until(() =>
            Top == ""
            && Alliance
                .MemberCities.ToList()
                .Exists(city => System.Numerics.Vector2.Distance(city.position, CameraManager.Instance.ViewPointOnField) < 5)
        );
    }

    [Fact]
    public void A_member_helps_funds_buys_and_opens_gifts()
    {
        Enter("en");
        var academy = ResearchManager.Instance;
        // Starts a research of the player's own before the alliance is opened. The result is not
        // awaited; the Wait below gives it time.
        academy.StartUpgrade(academy.GetFirstResearchable()!, instant: false).Forget();
        Cheat("AllianceAskHelp", "3");
        Wait(1);
        Picture($"alliance/{_language}-hud");
        // The academy stands under the shop's button until the city is dragged aside.
        Drag(new System.Numerics.Vector2(700, 420), new(-160, 160));
        Wait(2);
        Touch("Promote_Academy", "alliance", "Help");
        See("UIAllySupportPopup", "help");
        Touch("HelpAll");
        // Helping with all requests must leand exactly 30 credits and no open request, so the
        // player has to start without credits.
        Assert.Equal((30, 0), (Credit, Alliance.SupportSystem.RegisteredSupportCount.Value));

        Touch("Research");
        See("UIAllianceResearchTreePopup", "tree");
        Touch("Alliance_Hammers", "FundGems", "button1", "Fund");
        See("UIAllianceResearchUpgradePopup", "funding");
        // The number of payments is not fixed. The loop goes on until the Fund button has
        // vanished, which happens when the research is fully funded.
        while (Seen("Fund") is not null)
            Touch("Fund");
        Cheat("AllianceResearchFinish");
        See("UIAllianceResearchUpgradePopup", "ready");
        Touch("StartResearch");
        Assert.True(Alliance.Research.Get("Alliance_Hammers")!.Progressed);
        // The same cheat serves twice: before, it made the funded research ready to start, and now
        // it ends the running one, so that its bonus of 1 counts.
        Cheat("AllianceResearchFinish");
        Assert.Equal(1, StatManager.Instance.GetStatValueByReason("SpeedUp_Building", EStatReason.AllianceResearch).GetIntValue());
        Back();
        Touch("TerritoryTab", "Alliance_Cellars");
        See("UIAllianceResearchUpgradePopup", "locked");
        Touch("AllLevels");
        See("UIAllianceResearchUpgradePopup", "levels");
        // The second press of AllLevels leaves the list of levels. The unmet need then leads on to
        // another research, which is recommended.
        Touch("AllLevels", "AllianceResearchNeed", "Alliance_Banners", "Recommend");
        Assert.Equal("Alliance_Banners", Alliance.Research.Get(Alliance.Research.RecommendTemplateId)!.Id);
        // Two windows lie over the main popup, the research and its tree, and each needs its own
        // step back.
        Back();
        Back();

        Cheat("CurrencyCreate", "IndividualCredit 2000");
        // Read before the order, so the check does not depend on what the player owned. More
        // raises the order from one to two, hence the 2 added below.
        var had = StuffUtil.GetAmount(EStuffType.Item, "Accelerate_ALL_60M");
        Touch("Store", "Accelerate_ALL_60M", "More");
        See("UIAllianceStorePopup", "store");
        Touch("Order", "button1");
        Assert.Equal(had + 2, StuffUtil.GetAmount(EStuffType.Item, "Accelerate_ALL_60M"));
        Touch("Restock", "Material_SilverKey", "Order", "button1");
        See("UIAllianceStoreGoodsAddPopup", "stock");
        Touch("HistoryTab");
        See("UIAllianceStoreGoodsAddPopup", "history");
        Back();
        Back();
        // Looking at the stock and its history must have cleared the mark for new goods.
        Assert.Equal(0, Alliance.HasReddotStoreNewGoods());
        Touch("Storage");
        See("UIAllianceStoragePopup", "storage");
        Back();

        Cheat("AllianceGift", "2 8");
        Touch("Gifts", "GiftIcon");
        See("UIAllianceGiftPopup", "chances");
        Touch("title");
        // Taps the button in the first row through the list itself, so one gift is claimed alone
        // before ClaimAll takes the rest.
        Tap(PlaceOf(Find("UIAllianceGiftPopup").FindBelow<UIScrollListView>()!.RowOf(0)!.Root.ChildAt("waiting/Claim")!));
        See("UIAllianceGiftPopup", "gifts");
        Touch("ClaimAll");
        See("NormalRewardPopup", "rewards");
        Back();
        Touch("ClearGifts", "button1");
        Assert.Empty(Alliance.Gift.GiftLists.Gifts(EAllianceGiftType.Normal));
        Assert.Equal(40, Alliance.Gift.GiftLists.AccumulatedExp);
        Cheat("AllianceLeave");
        Until(() => Top == "");
    }

    private void Enter(string language)
    {
        _language = language;
        Until(() => GameStarter.GameState == GameStarter.EGameState.Ingame, 60);
        // Another language takes effect through a restart of the game, so it is set before the
        // restart. English needs neither.
        if (language != "en")
        {
            LanguageManager.Instance.SetLanguage(language);
            GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
            // Gives the restart time to begin. Otherwise the wait below could be met by the main
            // screen that is about to go.
            Wait(1);
        }
        Until(() => Seen("alliance") is not null && VillageManager.Instance.MyVillageInitialized, 60);
        Wait(2);
    }

    /// <summary>
    /// Presses the named things in turn. The pause after each lets a window open or change before
    /// the next name is looked for.
    /// </summary>
    private void Touch(params string[] names)
    {
        foreach (var name in names)
        {
            Press(name);
            Wait(0.4);
        }
    }

    /// <summary>
    /// Closes only the popup on top, as its own close button would. One must be open.
    /// </summary>
    private void Back()
    {
        UIManager.Instance.GetLastOpenedPopup()!.OnCloseClicked();
        Wait(0.3);
    }

    /// <summary>
    /// The touch gives the field the focus, and selecting its content makes the typed text replace
    /// what was there instead of adding to it.
    /// </summary>
    private void Write(string field, string text)
    {
        Touch(field);
        Find(field).Find<TextField>()!.SelectAll();
        Type(text);
    }

    private void Search(string text)
    {
        Write("Query", text);
        Touch("Search");
    }

    /// <summary>
    /// Asks for the popup on top, so one that is open beneath another does not count. The short
    /// wait lets it settle before the picture.
    /// </summary>
    private void See(string popup, string picture)
    {
        Until(() => Top == popup, what: $"{popup} in place of {Top}");
        Wait(0.3);
        Picture($"alliance/{_language}-{picture}");
    }
}
