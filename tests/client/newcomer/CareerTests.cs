/*
 * Runs one long scenario whose steps build on each other, so their order matters. The story comes
 * first, with a restart in the middle, and then a list of activities that use the alliance and the
 * goods gained on the way. The helpers find controls by name and tap them, and Await lets the game
 * run until the client's own data show the result. Errors and restarts are checked once, at the
 * end of the whole career.
 */
using System.Numerics;
using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// Plays one player's career from the tutorial's first line to a visit to another world, by taps alone and without cheats. Only the camera
/// is set directly to where the player would drag it.
/// </summary>
public sealed class CareerTests : StoryPlayer
{
    private static AllianceManager Alliance => AllianceManager.Instance;
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    [Fact]
    public void A_newcomer_plays_the_whole_story_and_everything_beside_it()
    {
        PlayTutorial();
        while (Story.CurrentChapterIdx < 4)
            PlayOn();
        // Restarting between two chapters makes the rest of the story continue from what the realm
        // has kept.
        Restart();
        while (!Story.IsAllChapterCleared)
            PlayOn();
        Assert.Equal(10, Me.MyCityData!.TempleLevel);
        Assert.Contains("Chapter_Castle", GuidesSeen);

        // EarnRank must come before PlantFlag, which needs the right to build for the alliance.
        // The method names also serve as notes on the progress.
        Action[] life = [OpenChest, ClaimEventRewards, BuyGems, Chat, WriteLetter, EarnRank, PlantFlag, Rally, Teleport, VisitAnotherWorld];
        foreach (var step in life)
        {
            Note(step.Method.Name);
            GoBack();
            step();
        }
        Assert.Empty(Restarts);
        Assert.Equal("", Errors());
    }

    private void Restart()
    {
        GoBack();
        var before = Possessions();
        QuitAndReturn(awaySeconds: 600);
        Assert.Equal(before, Possessions());

        // A tuple compares by value even as an object, so a single assertion covers all six
        // figures.
        static object Possessions() =>
            (
                Story.MainAttainmentData!.QuestId,
                GovernorManager.Instance.CharacterInfo.GodPower,
                Alliance.Info.Id,
                Owned(ECurrencyType.Gem),
                Owned(ECurrencyType.Stone),
                AdventureManager.Instance.GetUserTotalEarnedStar()
            );
    }

    private void OpenChest()
    {
        var keys = InBag("Material_GoldenKey");
        Open(EBuildingType.Pub, "Pub");
        Await(static () => SceneId == "Pub");
        OpenGoldChest("OpenFree");
        OpenGoldChest("OpenOne");
        // Only the second chest costs a key; the first one is free.
        Assert.Equal(keys - 1, InBag("Material_GoldenKey"));

        void OpenGoldChest(string way)
        {
            // Looks for the button inside the part for the gold chest.
            Tap(() => Reach(nameof(EChestType.GoldChest), way), way);
            Await(() => (Reach("Welcome") ?? Reach("Confirm")) is not null);
            // Each new commander in the chest is introduced by a window of its own. The number
            // varies, so the loop closes them until only "Confirm" is left.
            while (Reach("Welcome") is not null)
            {
                Tap("Welcome");
                Await(() => (Reach("Welcome") ?? Reach("Confirm")) is not null);
            }
            Tap("Confirm");
        }
    }

    private void ClaimEventRewards()
    {
        Tap("HUDEvents");
        Tap("TakeAll");
        Await(static () => Told == "UIPubRewardPopup");
    }

    private void BuyGems()
    {
        var gems = Owned(ECurrencyType.Gem);
        Tap("HudShop");
        Tap("Tab_Page_Gem");
        Tap(() => Reach("Gems_1", "Buy"), "the first pack of gems");
        Tap("button1");
        Await(() => Owned(ECurrencyType.Gem) > gems);

        // The first purchase also brings a commander. Windows on its other gifts come before the one that introduces him.
        for (var windows = 0; windows < 6; windows++)
        {
            // The windows open one after another, so each round gives the next one four seconds to
            // appear.
            Runtime.Run(4, 0.1);
            if (Reach("Welcome") is not null)
                Tap("Welcome");
            else
                GoBack();
        }
    }

    private void Chat()
    {
        const string Greeting = "Good day, all!";
        Tap("chatStrip");
        Write("words", Greeting);
        Keys.Press(Key.Enter);
        // Reads the room's data, not the text field, so the greeting must have been accepted as a
        // message. An empty room has no latest message, hence the null check.
        Await(static () => UIManager.Instance.GetOpenedUI<UIChatPopupBase>()!.CurrSelectedChatRoom!.LatestChatData?.Message == Greeting);
    }

    private void WriteLetter()
    {
        var letters = MailManager.Instance.GetMailsOfCategory(EMailCategory.Personal);
        Tap("mail");
        Tap("Personal");
        Tap("write");
        Write("subject", "Hello");
        Write("letter", "Good morning");
        Tap("addRecipients");
        Write("search", Alliance.Info.MemberList.First(static one => one.characterId != Me.CharacterId)!.name);
        Tap("add");
        Tap("confirm");
        Tap("send");
        // `letters` was taken before the letter was sent and must show later mail as well. The
        // pattern holds once the first mail of the first group is a reply. The ally may take up to
        // two minutes to answer.
        Await(() => letters.MailGroups is [{ RawMails: [PersonalMailData { SummaryData.isReply: true }, ..] }, ..], 120);
    }

    // Helps allies and funds research until the alliance's leader has given the player a rank that may build.
    private void EarnRank()
    {
        for (var visits = 0; !MayBuild(); visits++)
        {
            // Keeps the loop from going on for ever: the visits 0 to 15 may run, and a seventeenth
            // fails the test.
            Assert.InRange(visits, 0, 15);
            if (Reach("helpAllies") is not null)
                Tap("helpAllies");
            Tap("alliance");
            Tap("Research");
            Await(static () => Told == "UIAllianceResearchTreePopup");
            // Falls back on a fixed research when the alliance recommends none.
            Tap(Alliance.Research.Get(Alliance.Research.RecommendTemplateId)?.Id ?? "Alliance_Hammers");
            // Ends early when the rank has come or the button is gone, for instance because
            // nothing more can be funded.
            for (var gifts = 0; gifts < 20 && !MayBuild() && Reach("Fund") is not null; gifts++)
                Tap("Fund");
            GoBack();
            // Waits ten minutes: by then allies ask for help again, and the leader has begun the research that is fully funded.
            var again = Now.AddMinutes(10);
            // Ten minutes are 600 seconds, so the second condition is met before the limit of 700
            // and a visit without a new rank does not fail here.
            Await(() => MayBuild() || Now >= again, 700);
            GoBack();
        }

        static bool MayBuild() => Alliance.May(EAllianceAuthority.AllianceBuildingConstruct);
    }

    private void PlantFlag()
    {
        var flags = Alliance.GetBuildings(EAllianceBuildingType.AllianceFlag).ToList();
        // The alliance's flag nearest to the city. There must be at least one, since MinBy gives
        // null for an empty list.
        var edge = flags.MinBy(static one => Vector2.Distance(one!.position, Me.CityPosition))!.position;
        Look(edge);
        Tap("alliance");
        Tap("Territory");
        Await(static () => Told == "UIAllianceTerritoryPopup");
        Runtime.Run(1, 0.1);
        Wheel(Screen.Size / 2, -60);
        Tap("head");
        Wheel(Screen.Size / 2, -60);
        Tap("build");
        Await(static () => FieldObjectConstructionManager.Instance.TemporaryAllianceBuilding is not null);
        Runtime.Run(1.5, 0.1);
        var preview = FieldObjectConstructionManager.Instance.TemporaryAllianceBuilding!;
        // Tries an 11 by 11 grid around the old flag, 10 apart and up to 50 away on each axis. For
        // i = 0 the offset is (-50, -50), and for i = 60 it is (0, 0), since 60 % 11 and 60 / 11
        // are both 5. The nearest place where the check returns 0 wins; First throws if there is
        // none.
        var free = Enumerable
            .Range(0, 121)
            .Select(i => edge + new Vector2(i % 11 - 5, i / 11 - 5) * 10)
            .OrderBy(place => Vector2.Distance(place, edge))
            .First(place => AllianceUtil.CanConstructionAllianceBuilding(preview.Node!, Alliance.Info.Id, place, preview) == 0);
        Drag(OnScreen(preview.GetWorldPosition()), OnScreen(free));
        Tap("build");
        // Dragging on the screen does not hit the place exactly, so a flag less than one grid step
        // away counts.
        Await(() => Alliance.GetBuildings(EAllianceBuildingType.AllianceFlag).Any(one => Vector2.Distance(one!.position, free) < 10));
    }

    private void Rally()
    {
        // Nests lie at random positions, so the player looks around for one that the alliance can beat.
        const int MaxNestLevel = 4;
        // A 7 by 7 grid with steps of 180, up to 540 from the city on each axis. For i = 24 the
        // offset is (0, 0), the city itself, and sorting by length begins the search there.
        var steps = Enumerable.Range(0, 49).Select(static i => new Vector2(i % 7 - 3, i / 7 - 3) * 180);
        FieldObjectMonsterNest? nest = null;
        foreach (var step in steps.OrderBy(static step => step.Length()))
        {
            Look(Me.CityPosition + step);
            // Takes the weakest nest in view that nobody rallies against yet. MinBy gives null
            // when there is none, and the search moves on to the next place.
            nest = FieldObjectContextManager
                .Instance.FieldObjects.OfType<FieldObjectMonsterNest>()
                .Where(static one => one.GetLevel() <= MaxNestLevel && FieldGame.Current.IsAreaVisible(one.Position, 0))
                .Where(static one => !RallyManager.IsRallyTarget(one.ObjectId))
                .MinBy(static one => one.GetLevel());
            if (nest is not null)
                break;
        }
        Assert.NotNull(nest);
        Look(nest.Position);
        TapOnMap(nest.ObjectId);
        Tap("rally");
        Tap("rally");
        Tap("March");
        // The rally must be seen to begin first, because the next condition, no rally and no
        // troops, also holds before the march.
        Await(RallyManager.Instance.HaveMyRallyTroop);
        Await(static () => !RallyManager.Instance.HaveMyRallyTroop() && !Troops.Any(), 900);
        var reports = MailManager.Instance.GetMailsOfCategory(EMailCategory.Report).MailGroups;
        Assert.Contains(reports, static group => group.MailContentsType == EMailContentsType.RallyReward);
    }

    private void Teleport()
    {
        const string Scroll = "Material_Teleport_Random";
        var home = Me.CityPosition;
        // The story and the alliance's research may have used up the goods that the building costs.
        do
        {
            if (!CameraManager.Instance.IsCurrentViewCityMine)
                Tap("switch");
            Tap("BuildMenu");
            TapInList("Build_Shop");
            // Either the game says that goods are missing or the building can be placed. In the
            // first case IsShort() sends the loop round again, back to the city view if need be.
            Await(() => Told.Contains("Resupply") || Reach("ConfirmPlace") is not null);
        } while (IsShort());
        Tap("ConfirmPlace");
        Await(static () => VillageManager.Instance.GetMyBuilding(EBuildingType.Shop) is { IsUnderConstruction: false }, 120);
        Open(EBuildingType.Shop, "Shop");
        Tap("Etc");
        Tap(Scroll);
        Tap("Pay");
        Tap("button1");
        // Counts on a bag without such a scroll before the purchase.
        Await(static () => InBag(Scroll) == 1);
        GoBack();
        Tap("items");
        Tap("Etc");
        Tap(Scroll);
        Tap("Use");
        // A new position alone is not enough: the teleport must also have ended before the next
        // step begins.
        Await(() => Me.CityPosition != home && !FieldObjectConstructionManager.Instance.IsMyCityTeleporting);
    }

    private void VisitAnotherWorld()
    {
        // Turns the wheel in small steps until the button for the worlds appears, but at most 30
        // times. If it is still missing then, the tap below has nothing to find.
        for (var turns = 0; turns < 30 && Reach("worlds") is null; turns++)
            Wheel(Screen.Size / 2, -3);
        Tap("worlds");
        Await(() => Seen("WorldCell") is not null);
        Runtime.Run(1, 0.1);
        // Half of the width and 28 percent of the height: on a screen of 1000 by 1000 this is the
        // point (500, 280).
        TapNow(Screen.Size * new Vector2(0.5f, 0.28f));
        Tap("visit");
        Await(static () => IsIn(SocialServerManager.ESocialState.Visit));
        Tap("home");
        Await(static () => IsIn(SocialServerManager.ESocialState.World) && SceneId == "DefaultScene");
        Runtime.Run(3, 0.1);
        // The temple's level from the end of the story shows that the player's own city is loaded
        // again.
        Assert.Equal(10, Me.MyCityData!.TempleLevel);

        // The state alone does not tell that loading is over, so the game must be running as well.
        static bool IsIn(SocialServerManager.ESocialState state) =>
            GameStarter.IsInGame && SocialServerManager.Instance.SocialState == state;
    }

    private static long InBag(string item) => InventoryManager.Instance.GetItemHaveAmount(item);

    private static Vector2 OnScreen(Vector2 place) => Lens.Main!.ToScreen(new Vector3(place, 0));

    /// <summary>
    /// Moves the camera at once instead of letting it fly, always at the same distance, and then
    /// gives the game two seconds to show what lies there.
    /// </summary>
    private void Look(Vector2 place)
    {
        CameraManager.Instance.DistanceFromViewPoint = 600;
        CameraManager.Instance.SetViewPointOnField(place, teleport: true);
        Runtime.Run(2, 0.1);
    }

    private void Open(EBuildingType type, string button)
    {
        var building = VillageManager.Instance.GetMyBuilding(type)!;
        CameraManager.Instance.FocusTo(building).Forget();
        Runtime.Run(1.5, 0.1);
        TapOn(building);
        // The balloon over a building in front may cover the middle of this one. Then a tap nearer to the roof selects it.
        if (!building.IsSelected)
        {
            // Closes what the first tap may have opened instead, so that it does not catch the
            // second tap.
            GoBack();
            TapOn(building, height: 2.6f);
        }
        Tap(button);
    }

    private void Write(string field, string text)
    {
        // Keys go to the field that has the focus, so the tap must come before the typing.
        Tap(field);
        Keys.Type(text);
        Runtime.Step(3);
    }
}
