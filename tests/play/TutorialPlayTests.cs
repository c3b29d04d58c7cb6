/*
 * Plays the forced tutorial as a newcomer, tapping only what the guide points at. Each test calls
 * `Begin` and then `Follow`, which looks, taps and waits until its condition holds. `_restarts`
 * gathers log lines saying that something begins again, and such a line ends `Follow` with a
 * failure. The tests cover the straight way to the end, leaving by cheat, and restarts in the
 * middle.
 */
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>A newcomer who touches only what is pointed at.</summary>
public sealed class TutorialPlayTests() : GameTest(hasTutorial: true)
{
    private readonly List<string> _restarts = [];
    private int _pictures;

    /// <summary>
    /// Asked anew each time, because a restart of the game puts another instance in its place.
    /// </summary>
    private static ForcedTutorialManager Tutorial => ForcedTutorialManager.Instance;
    private static GuideMissions Story => QuestManager.Instance.GetGuideMissions();

    [Fact]
    public void The_tutorial_leads_to_its_end_and_the_story_goes_on()
    {
        Begin();
        Follow(until: static () => !Tutorial.Force, takesPictures: true);

        Assert.Empty(_restarts);
        Assert.True(Story.GetGuideMissionAttainmentData(101)!.IsRewareded);
        Assert.All([102, 103, 104], mission => Assert.True(Story.GetGuideMissionAttainmentData(mission)!.IsCompelete));
        // The last hand is advice, and points at the story.
        if (TutorialScreen.Registered("Receive_102") is null)
            Tap(PlaceOf(TutorialScreen.Registered("HUD_Story")!.Owner));
        foreach (var mission in (int[])[102, 103, 104])
        {
            Wait(1.5);
            // A reward can be taken only through its registered button, so each is awaited, tapped
            // and checked before the next mission.
            Tap(PlaceOf(TutorialScreen.Registered($"Receive_{mission}")!.Owner));
            Until(() => Story.GetGuideMissionAttainmentData(mission)!.IsRewareded);
        }
    }

    [Fact]
    public void Escape_only_asks_and_the_cheat_leaves_the_battle_and_a_guide_plays_once()
    {
        Begin();
        Follow(until: static () => Tutorial.CurrentOrder == 6);
        Wait(1);
        Press(Key.Escape);
        Until(static () => TutorialScreen.IsInterrupted);
        Wait(0.5);
        Picture("tutorial-quit");
        // A second Escape answers the question, and the tutorial must then go on from order 6 to
        // order 12.
        Press(Key.Escape);
        Follow(until: static () => Tutorial.CurrentOrder == 12);

        CheatCommand.CheatTutorialClear();
        Follow(until: static () => !Tutorial.Force);
        Assert.Empty(_restarts);
        Assert.Equal(EClientFieldType.Kingdom, FieldManager.Instance.GetCurrFieldType());

        // The hospital's guide must play when the popup is first opened and stay away the second
        // time. `Follow` then returns at once if input is not held.
        foreach (var isFirst in (bool[])[true, false])
        {
            UIManager.Instance.ClosePopupAll();
            Wait(1);
            UIManager.Instance.OpenPopupAsync<UIHospitalPopup>("UIHospitalPopup");
            Wait(1);
            Assert.Equal(isFirst, TutorialManager.Instance.HasPlayingTutorial);
            Follow(until: static () => !TutorialManager.HoldsInput);
        }
    }

    [Fact]
    public void A_restart_in_the_middle_of_each_template_goes_on_to_the_end()
    {
        Begin();
        LanguageManager.Instance.SetLanguage("ko");
        LanguageManager.Instance.SaveLanguageSetting();
        // Each pair is a template and the order from which to restart. Template 6 is left twice,
        // at 8 and at 14.
        foreach (var (template, order) in ((int, int)[])[(1, 12), (2, 9), (3, 7), (4, 6), (5, 6), (6, 8), (6, 14), (7, 3)])
        {
            // The order may move on between two looks, so a later one in the same template will do
            // as well.
            Follow(until: () => Tutorial.CurrentTemplate?.TemplateId == template && Tutorial.CurrentOrder >= order);
            var before = Tutorial;
            GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
            // Another instance shows that the restart has really taken place, and `Force` that the
            // tutorial holds the player again.
            Until(() => GameStarter.IsInGame && Tutorial != before && Tutorial.Force, seconds: 60);
        }
        Follow(until: static () => !Tutorial.Force, takesPictures: true);

        Assert.Equal(2, ConstructionManager.Instance.FindBuildings(NetworkMessage.EBuildingType.Orchard).Count());
        Assert.True(Story.GetGuideMissionAttainmentData(104)!.IsCompelete);

        UIManager.Instance.ClosePopupAll();
        Wait(1);
        var barracks = ConstructionManager.Instance.FindBuilding(NetworkMessage.EBuildingType.InfantryTraining)!;
        var recruits = new DataCenter.TrainingOrder(DataCenter.DataContext.Tables.Soldier.GetDataNode("Infantry_1")!, 20);
        TrainingManager.Instance.Training(barracks, recruits, instant: false).Forget();
        Until(static () => TutorialManager.Instance.ConditionalForce);
        // Filled by the condition below. `Follow` returns only once the effect was found, so it is
        // not null afterwards.
        GuideEffect? hurry = null;
        var button = EButtonType.AccelerateSoldierTraining.Group().ToString();
        Follow(until: () => ShortcutManager.Instance.TryGetGuideEffect(button, out hurry), takesPictures: true);
        Wait(1);
        Tap(PlaceOf(hurry!.Owner));
        Until(UIManager.Instance.HasOpened<UIItemUsePopupBase>);
    }

    private void Begin()
    {
        Log.Written.Listen(line =>
        {
            if (line.Text.Contains("begins again"))
                _restarts.Add(line.Text);
        });
        // `IsCreated` is asked first, so the manager's instance is not touched before it exists.
        // An order above 0 means that the tutorial has begun.
        Until(
            static () => UISceneManager.IsCreated && UISceneManager.Instance.CurrentUIScene is UIHUD && Tutorial.CurrentOrder > 0,
            seconds: 60
        );
    }

    private void Follow(Func<bool> until, bool takesPictures = false)
    {
        // The limit is 200 s of the game's clock for each call, not for the whole test.
        var giveUpAt = GameClock.Time + 200;
        while (!until())
        {
            if (GameClock.Time > giveUpAt || _restarts.Count > 0)
                Assert.Fail($"Stuck in {Tutorial.CurrentTemplate?.Id} {Tutorial.CurrentOrder}: see {Picture("tutorial-stuck")}");
            Runtime.Run(0.3, 0.1);
            // A building being placed waits for its confirmation, which goes before any hand.
            // `continue` then asks the condition again before another tap.
            if (ForcedTutorialManager.IsPlacing && Seen("ConfirmPlace") is { ActiveInTree: true } tick)
            {
                Tap(PlaceOf(tick));
                continue;
            }
            var held = UIManager.Instance.GuideCanvas.Owner.FindAllBelow<UIGuideHolder>().FirstOrDefault()?.GuideEffect;
            // Without a hand there is something to tap only if a tutorial is shown that can be
            // skipped; a missing one fails this pattern too. Otherwise the game is given more
            // time.
            if (
                held is null
                && UIManager.Instance.TutorialCanvas.Owner.FindAllBelow<UITutorial>().FirstOrDefault() is not { CanSkip: true }
            )
                continue;
            if (takesPictures)
                Picture($"tutorial-{LanguageManager.Instance.GetISOLanguage()}-{++_pictures:00}");
            // A hand is followed to the object it points at. Without one, a tap in the middle of
            // the screen moves the skippable tutorial on.
            Tap(held is null ? Screen.Size / 2 : PlaceOf(held.Owner));
        }
    }
}
