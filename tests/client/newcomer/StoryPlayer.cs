using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// Plays as a newcomer who follows the story's panel: presses Go for the top mission, does the obvious thing where that leads, shortens
/// long work with hourglasses from the bag, and claims the reward. Uses no cheats and no gems.
/// </summary>
public abstract class StoryPlayer : NewcomerTest
{
    // Work that takes longer is shortened with hourglasses.
    private const int MaxWorkSeconds = 45;
    private const int LongWaitSeconds = 600;

    // The player quits during an upgrade that takes longer, and comes back at its end.
    private const int MaxUpgradeWaitSeconds = 300;
    private const int TimeoutSeconds = 12 * 3600;
    private const int MaxRounds = 20;

    private DateTimeOffset _lastTap;
    private int _rounds;
    private string _doing = "the tutorial";

    /// <summary>A line for each time that the player had nothing to tap for more than ten minutes.</summary>
    protected readonly List<string> LongWaits = [];

    protected static DateTimeOffset Now => GameClock.Provider.GetUtcNow();
    protected static IEnumerable<FieldObjectUserTroop> Troops => TroopManager.Instance.GetPlayerUserTroops();
    private static TimeJobManager Jobs => TimeJobManager.Instance;

    protected void PlayTutorial()
    {
        Begin();
        _lastTap = Now;
        Follow(static () => !Tutorial.Force);
    }

    /// <summary>Does one thing for the story: a round of work for the top mission, its claim, or the end of a chapter.</summary>
    protected void PlayOn()
    {
        var mission = Story.MainAttainmentData!;
        _doing = $"{mission.QuestNumberTag} {mission.QuestId}";
        if (Story.IsActivatedChapterAttianmentsAllRewarded)
        {
            FinishChapter();
            return;
        }
        if (!mission.IsCompelete)
        {
            _rounds++;
            if (_rounds > MaxRounds)
                Fail("The mission does not get done");
            Note($"{_doing} at {mission.CurrentAmount}");
            WorkOn(mission);
            return;
        }
        _rounds = 0;
        OpenStory();
        TapGuide($"Receive_{mission.TemplateId}");
        Await(() => mission.IsRewareded);
        Runtime.Run(1, 0.1);
        Note($"{_doing} claimed");
    }

    /// <summary>Writes a line with the time and the player's goods into the test's output, which is shown with a failure.</summary>
    protected void Note(string what)
    {
        var stock = new[] { ECurrencyType.Food, ECurrencyType.Wood, ECurrencyType.Stone, ECurrencyType.Gold }.Select(Owned);
        TestContext.Current.TestOutputHelper!.WriteLine($"{Now:dd HH:mm:ss} {what} ({string.Join(' ', stock)})");
    }

    protected static long Owned(ECurrencyType type) => MyCharacterContextManager.Instance.GetResourceAmount(type);

    protected override void TapNow(Vector2 place)
    {
        EndWait();
        base.TapNow(place);
    }

    protected void Drag(Vector2 from, Vector2 to)
    {
        const int Steps = 12;
        EndWait();
        Fingers.Down(from);
        for (var step = 1; step <= Steps; step++)
        {
            Runtime.Step(2);
            Fingers.Move(Vector2.Lerp(from, to, (float)step / Steps));
        }
        Runtime.Step(2);
        Fingers.Up();
        Runtime.Run(0.5, 0.1);
    }

    private void EndWait()
    {
        if ((Now - _lastTap).TotalSeconds is > LongWaitSeconds and var waited)
        {
            LongWaits.Add($"{waited:0} s in {_doing}");
            Note($"waited {LongWaits[^1]}");
        }
        _lastTap = Now;
    }

    protected override void Fail(string what) => base.Fail($"{_doing}: {what}");

    /// <summary>Taps the object of the map with this id as soon as a finger can reach it.</summary>
    protected void TapOnMap(long objectId)
    {
        Await(() => Find() is not null);
        Tap(() => Find()?.Owner, "the object on the map");

        FieldObjectBase? Find() =>
            FieldObjectContextManager.Instance.GetFieldObject(objectId) is { } one
                ? FieldObjectManager.Instance.GetFieldObject(one.ViewId)
                : null;
    }

    /// <summary>Taps a building in its middle, or with a larger `height` nearer to its roof.</summary>
    protected void TapOn(Building building, float height = 1)
    {
        var place = building.Owner.Position + new Vector3(0, GridPosition.HeightCriterion * building.Size * height, 0);
        TapNow(CameraManager.Instance.FieldToScreenPoint(place));
    }

    private void FinishChapter()
    {
        var chapter = Story.Current;
        OpenStory();
        Tap("FinishChapter");
        Tap("Continue");
        Await(() =>
        {
            FollowGuide();
            return Story.Current != chapter && Told == (Story.IsAllChapterCleared ? "" : "UIGuideMissionPopup");
        });
        _doing = "what lies beside the story";
    }

    private void OpenStory()
    {
        // The first tap may only claim what has been done. The next one then opens the window.
        for (var taps = 0; Told != "UIGuideMissionPopup" && taps < 3; taps++)
        {
            Runtime.Run(0.5, 0.1);
            GoBack();
            // The panel is hidden while the camera is far out, as it is after a scout was sent.
            if (FindStory() is null && Reach("switch") is not null)
                Tap("switch");
            Tap(
                () =>
                {
                    // Windows on a new age and on offers open by themselves.
                    if (Told != "")
                        GoBack();
                    return FindStory();
                },
                "the story's panel"
            );
            Runtime.Run(1, 0.1);
        }
    }

    private void TapGuide(string id) => Tap(() => FindGuide(id), id);

    private static SceneObject? FindGuide(string id) =>
        TutorialScreen.Registered(id)?.Owner is { } button && IsWithinReach(button) ? button : null;

    private SceneObject? FindStory() => Reach("Story") ?? Reach("SmallStory");

    private void Go(GuideMissionAttainmentData mission)
    {
        OpenStory();
        TapGuide($"Guide_{mission.TemplateId}");
        Runtime.Run(1.5, 0.1);
    }

    private void WorkOn(GuideMissionAttainmentData mission)
    {
        var counted = DataContext.Tables.Attainment.GetDataNode(mission.Id)!.ParameterList.Select(static one => one.Value).ToArray();
        Go(mission);
        switch (counted[0])
        {
            case "BuildingCount":
                Build(counted[1]);
                break;
            case "BuildingLevel" or "Power":
                Upgrade();
                break;
            case "Trained":
                Train(mission);
                break;
            case "Researched":
                Research(mission, ResearchManager.Instance.GetFirstResearchable());
                break;
            case "ResearchLevel":
                Research(mission, NextFor(DataContext.Tables.ResearchLevel.GetDataNode(counted[1])!));
                break;
            case "Healed":
                Heal(mission);
                break;
            case "Beaten":
                SearchAndMarch(mission, "Npc_Attack");
                break;
            case "Gathered":
                SearchAndMarch(mission, "Gather_Start");
                break;
            // The harvest has already been collected on the way to the orchard.
            case "Collected":
                break;
            case "Scouted":
                Scout(mission);
                break;
            case "AllianceJoined":
                Tap("Join");
                Tap(() => Reach("Apply") ?? Reach("Join"), "the way into the first alliance");
                Await(static () => AllianceManager.Instance.IsJoined, TimeoutSeconds);
                break;
            case "Helped":
                Await(static () => AllianceManager.Instance.SupportSystem.RegisteredSupportCount.Value > 0, TimeoutSeconds);
                Tap("HelpAll");
                break;
            case "CommanderLevel":
                RaiseCommander(mission);
                break;
            case "StageCleared":
                WinStage();
                break;
            default:
                Fail($"The player does not know how to get {counted[0]} done");
                break;
        }
        Runtime.Run(0.5, 0.1);
    }

    private void Build(string type)
    {
        Tap($"Build_{type}");
        if (IsShort())
            return;
        Tap("ConfirmPlace");
        Await(static () => !BuildManager.Instance.CanConstruct());
        Await(static () => BuildManager.Instance.CanConstruct(), TimeoutSeconds);
    }

    // Upgrades the selected building, or first the building that its next level needs.
    private void Upgrade()
    {
        Await(() => Reach("Upgrade") is not null);
        var building = (Building)VillageManager.Instance.Tiler!.SelectedVillageObject!;
        Tap("Upgrade");
        Await(() => (Reach("UpgradeNow") ?? Reach("need1")) is not null || TutorialManager.HoldsInput);
        FollowGuide();
        if (Reach("need1") is not null)
        {
            Tap("need1");
            Upgrade();
            return;
        }
        var level = building.Level;
        Tap("UpgradeNow");
        if (IsShort())
            return;
        Await(() => building.IsUnderConstruction || building.Level > level);
        Hurry(
            Jobs.GetBuildJob(building.ObjectId),
            () =>
            {
                Tap("Builder1");
                if (Told != "UIItemUsePopup")
                    Tap(() => Reach("SpeedUp") ?? Reach("AccelerateBuilding"), "the way to the hourglasses");
            }
        );
        if (Jobs.GetBuildJob(building.ObjectId)?.GetRemainSeconds() is > MaxUpgradeWaitSeconds and var left)
            QuitAndReturn(left);
        else
            Await(() => building.Level > level, MaxUpgradeWaitSeconds + 10);
    }

    private void Train(GuideMissionAttainmentData mission)
    {
        Tap("InfantryTraining");
        Tap("Train");
        if (IsShort())
            return;
        Finish(ETimeJobType.SoldierTraining, mission, "AccelerateSoldierTraining");
    }

    // Returns the wanted research, or the one that must be done before it.
    private static ResearchData? NextFor(DataCenter.ResearchLevel.DataNode wanted)
    {
        var research = ResearchManager.Instance.Find(wanted.ResearchId)!;
        var missing = research.ResearchLevelConditions.Find(static need => !need.Condition && need.ResearchLevelData is not null);
        return missing.ResearchLevelData is { } first ? NextFor(first) : research;
    }

    private void Research(GuideMissionAttainmentData mission, ResearchData? research)
    {
        if (research is null)
        {
            Fail("Nothing can be researched");
            return;
        }
        Tap(research.Id);
        Tap("StartResearch");
        if (IsShort())
            return;
        Finish(ETimeJobType.Research, mission, "SpeedUp");
    }

    private void Heal(GuideMissionAttainmentData mission)
    {
        Tap("SoldierCure");
        Tap("Heal");
        if (IsShort())
            return;
        Finish(ETimeJobType.Cure, mission, "AccelerateSoldierCure");
    }

    // Shortens and awaits the work that the mission counts. While the work runs, the mission's Go leads there.
    private void Finish(ETimeJobType type, GuideMissionAttainmentData mission, string speedUp)
    {
        Await(() => (Jobs.GetTimerJob(type) ?? Jobs.GetFinishWaitingJob(type)) is not null);
        var before = mission.CurrentAmount;
        Hurry(
            Jobs.GetTimerJob(type),
            () =>
            {
                Go(mission);
                Tap(speedUp);
            }
        );
        Await(() => Jobs.GetTimerJob(type)?.IsDone() != false, TimeoutSeconds);
        Runtime.Run(1.5, 0.1);
        // Finished work counts once it is collected. A tap on the story's panel may do that, or else the mission's Go.
        if (mission.CurrentAmount == before)
            OpenStory();
        if (mission.CurrentAmount == before)
            Go(mission);
        // Research that was only done because the wanted one needs it does not count for the mission.
        Await(() => mission.CurrentAmount > before || (Jobs.GetTimerJob(type) ?? Jobs.GetFinishWaitingJob(type)) is null);
    }

    private void Hurry(TimerJob? job, Action openHourglasses)
    {
        Runtime.Run(0.5, 0.1);
        FollowGuide();
        while (job is not null && !job.IsDone() && job.GetRemainSeconds() > MaxWorkSeconds && HourglassFor(job) is { } hourglass)
        {
            if (Told != "UIItemUsePopup")
                openHourglasses();
            Await(static () => Told == "UIItemUsePopup");
            var reduced = job.TimeReduced;
            Use(hourglass.Id);
            Await(() => job.TimeReduced > reduced || Jobs.FindTimerJob(job.JobId) is null);
            if (Jobs.FindTimerJob(job.JobId) is null)
                return;
        }
    }

    // Uses one item from the open window's list, even if the game warns that a part of it is wasted.
    private void Use(string itemId)
    {
        TapInList($"Use_{itemId}");
        if (Told is "UIPopupWarningExceedAccelerationTime" or "UIPopupEXPWasteNotice")
            Tap("button1");
        UITooltip.CloseAllTooltip();
    }

    // Returns the largest hourglass that wastes less than a minute, or else the smallest. Of two equal ones, that for this kind of work
    // comes before that for any work.
    private static ItemNormal? HourglassFor(TimerJob job)
    {
        var owned = InventoryManager
            .Instance.GetResupplyItemsByString(job.AccelerateType.ToString())
            .Where(static item => item.IsOwnItem)
            .OrderBy(static item => item.Id.Contains("_ALL_"))
            .ToList();
        return owned.Where(item => Seconds(item) < job.GetRemainSeconds() + 60).MaxBy(Seconds) ?? owned.MinBy(Seconds);

        static long Seconds(ItemNormal item) => item.Content.AccelerateInfoNode!.AccelerateTime;
    }

    /// <summary>
    /// Returns true when the game has said that goods are missing. Before that, the player waits some hours and collects the harvest.
    /// </summary>
    protected bool IsShort()
    {
        if (!Told.Contains("Resupply"))
            return false;
        Note($"{_doing} is short of goods");
        GoBack();
        QuitAndReturn(awaySeconds: 4 * 3600);
        Harvest();
        return true;
    }

    private void Harvest()
    {
        foreach (
            var type in (EBuildingType[])[EBuildingType.Orchard, EBuildingType.LumberMill, EBuildingType.Quarry, EBuildingType.GoldMining]
        )
        {
            if (VillageManager.Instance.GetMyBuilding(type) is not { } building)
                continue;
            GoBack();
            CameraManager.Instance.FocusTo(building).Forget();
            Runtime.Run(1.5, 0.1);
            if (Reach($"Collect_{type}") is not null)
                Tap($"Collect_{type}");
        }
    }

    private void SearchAndMarch(GuideMissionAttainmentData mission, string order)
    {
        var before = mission.CurrentAmount;
        Await(static () => !Troops.Any(), TimeoutSeconds);
        Tap("find");
        var search = FieldObjectManager.Instance.LatestFieldSearchInfo;
        Await(() => search.SearchResultList.Count > 0 && IndicatorManager.Instance.IsFocusing);
        var shown = (search.SearchResultIndex + search.SearchResultList.Count - 1) % search.SearchResultList.Count;
        var target = search.SearchResultList[shown].objectId;
        TapOnMap(target);
        // A neighbour may reach the target first at any moment. The story's panel then leads to the next target.
        Tap(() => IsThere() ? FindGuide(order) : FindStory(), order);
        if (IsThere())
            Tap(() => IsThere() ? Reach("organize") : FindStory(), "the way to a troop");
        if (!IsThere())
            return;
        Tap("March");
        Await(static () => Troops.Any());
        Await(() => mission.CurrentAmount > before || !Troops.Any(), TimeoutSeconds);

        bool IsThere() => FieldObjectManager.Instance.GetFieldObject(target) is not null;
    }

    private void Scout(GuideMissionAttainmentData mission)
    {
        var before = mission.CurrentAmount;
        Tap("explore");
        Tap("explore");
        // If the player has only one scout, there is none to choose.
        if (ScoutManager.Instance.OnlyScout is null)
            Tap("send");
        Await(() => mission.CurrentAmount > before, TimeoutSeconds);
        Await(() => mission.IsCompelete || !ScoutManager.Instance.Scouts[0].IsProgress, TimeoutSeconds);
    }

    private void RaiseCommander(GuideMissionAttainmentData mission)
    {
        Tap("MoreExp");
        Await(static () => Told != "");
        for (var uses = 0; uses < MaxRounds && !mission.IsCompelete && Book() is { } book; uses++)
            Use(book);

        static string? Book() =>
            UIManager
                .Instance.GetLastOpenedPopup()
                ?.FindAllBelow<UIItemUseListItem>()
                .Find(static row => row is { IsActive: true, Item.IsOwnItem: true })
                ?.Item!.Id;
    }

    private void WinStage()
    {
        Tap("Challenge");
        Await(() => SceneId == "AdventureScene_Instage" && Seen(nameof(UIAdventureSceneChangeAnimation)) is null);
        var field = AdventureFieldStateMachine.Current!;
        if (!field.Stage.MyTroops.OrganizedSlots.Any())
        {
            Tap("Spot");
            Tap("Confirm");
        }
        Tap("StartStage");
        Await(() => field.GetCurrState() == EAdventureFieldState.Ingame && Reach("TroopIcon") is not null);
        Runtime.Run(1, 0.1);
        while (field.GetCurrState() == EAdventureFieldState.Ingame)
        {
            var enemy = field.Stage.Enemies.Slots.Select(static slot => slot.FieldObjectTroop).LastOrDefault(IsStanding);
            if (enemy is not null && Reach("TroopIcon") is { } icon)
                Drag(icon.Rect!.OnScreen.Centre, Lens.Main!.ToScreen(new(enemy.GetWorldPosition(), 0)));
            Await(() => field.GetCurrState() != EAdventureFieldState.Ingame || enemy is not null && !IsStanding(enemy), 600);
        }
        Assert.True(field.Stage.ClearData is not null, "The stage is lost");
        Tap("CloseResult");
        Await(() => SceneId == "AdventureScene" && Seen(nameof(UIAdventureSceneChangeAnimation)) is null);

        static bool IsStanding(FieldObjectTroop? troop) => troop is { CurrentSoldierCount: > 0 };
    }
}
