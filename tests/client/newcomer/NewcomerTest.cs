using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// Plays as a new player, beside a realm that is set up as `./play` does it. The player touches only what a finger can reach.
/// </summary>
public abstract class NewcomerTest : BootTest
{
    private const double Frame = 0.1;

    /// <summary>The ids of the guides that have played to their end.</summary>
    protected readonly List<string> GuidesSeen = [];

    /// <summary>The log's lines on templates of the tutorial that had to begin again.</summary>
    protected readonly List<string> Restarts = [];

    protected static ForcedTutorialManager Tutorial => ForcedTutorialManager.Instance;
    protected static GuideMissions Story => QuestManager.Instance.GetGuideMissions();

    /// <summary>Seconds that the player takes for each tap.</summary>
    protected double Pace { get; set; } = 0.5;

    /// <summary>The adviser's line that a tap would end; null for none.</summary>
    protected static UITutorial? Line =>
        UIManager.Instance.TutorialCanvas.Owner.FindAllBelow<UITutorial>().Find(static line => line is { IsActive: true, CanSkip: true });

    /// <summary>The only button that the player may press now, as a guide points at it; null for none.</summary>
    protected static SceneObject? Held =>
        UIManager.Instance.GuideCanvas.Owner.FindAllBelow<UIGuideHolder>().FirstOrDefault()?.GuideEffect?.Owner;

    protected override RealmOptions Adjust(RealmOptions usual) =>
        usual with
        {
            HasTutorial = true,
            IsLively = true,
            IsTrueToLife = true,
            HasWars = true,
            KeepFile = Path.Combine(Folder, "realm.db"),
        };

    /// <summary>Plays until the tutorial's first step.</summary>
    protected void Begin()
    {
        StartTime = new DateTime(2026, 3, 2, 8, 0, 0, DateTimeKind.Utc);
        StartGame();
        StartRealm();
        Arrive();
    }

    /// <summary>Ends game and realm, as closing the window does, and starts both again after a while.</summary>
    protected void QuitAndReturn(double awaySeconds = 1)
    {
        StartTime = GameClock.Provider.GetUtcNow().UtcDateTime.AddSeconds(awaySeconds);
        Realm!.Dispose();
        Realm.Requests.ThrowIfAnyLackedRules();
        StartGame();
        StartRealm();
        Arrive();
    }

    protected override void Hear(LogLine line)
    {
        base.Hear(line);
        if (line.Text.Contains("begins again"))
            Restarts.Add(line.Text);
    }

    protected void Arrive()
    {
        Await(static () => SceneId == "DefaultScene" && VillageManager.Instance.MyVillageInitialized);
        Runtime.Step(5);
    }

    /// <summary>Does what the tutorial or a guide asks for, until the condition holds.</summary>
    protected void Follow(Func<bool> until, [CallerArgumentExpression(nameof(until))] string what = "")
    {
        var giveUpAt = GameClock.RealTime + 600;
        while (!until())
        {
            if (GameClock.RealTime > giveUpAt)
                Fail($"Led in vain to {what}: at {Tutorial.CurrentTemplate?.Id} {Tutorial.CurrentOrder}");
            if (SceneId != "" && Held is { } held)
                TapNow(held.Rect!.OnScreen.Centre);
            else if (SceneId != "" && Line is null && ForcedTutorialManager.IsPlacing && Reach("ConfirmPlace") is { } tick)
                TapNow(tick.Rect!.OnScreen.Centre);
            else if (SceneId != "" && Line is not null)
                TapNow(Screen.Size * new Vector2(0.02f, 0.5f));
            else
                Runtime.Run(Frame, Frame);
        }
    }

    /// <summary>Plays the current guide to its end, if there is one.</summary>
    protected void FollowGuide()
    {
        if (!GameStarter.IsInGame || TutorialManager.Instance.CurrentTutorial is not { } guide)
            return;
        Follow(() => TutorialManager.Instance.CurrentTutorial != guide);
        GuidesSeen.Add(guide.Id);
        Runtime.Run(0.5, Frame);
    }

    /// <summary>
    /// Taps the newest button of that name as soon as a finger can reach it. Plays any guide to its end before and after.
    /// </summary>
    protected void Tap(string name) => Tap(() => Reach(name), name);

    protected void Tap(Func<SceneObject?> find, string what)
    {
        Think();
        Await(
            () =>
            {
                FollowGuide();
                CloseUnasked();
                return find() is not null;
            },
            what: $"'{what}' within reach"
        );
        // A tap would miss a button that is still sliding in.
        Runtime.Run(0.4, Frame);
        FollowGuide();
        CloseUnasked();
        Await(() => find() is not null, what: $"'{what}' to stay");
        var target = find()!;
        TapNow(target.Rect?.OnScreen.Centre ?? Lens.Main!.ToScreen(target.Position));
        FollowGuide();
    }

    /// <summary>Scrolls the topmost window's list from its top until a button of that name can be tapped, and taps it.</summary>
    protected void TapInList(string name)
    {
        Runtime.Run(0.5, Frame);
        for (var turns = 0; turns < 40 && Reach(name) is null; turns++)
        {
            var list = Shown().FindLast(static one => one.Find<ITakesWheel>() is not null && IsWithinReach(one))!;
            Wheel(list.Rect!.OnScreen.Centre, turns == 0 ? 40 : -1);
        }
        Tap(name);
    }

    protected void Wheel(Vector2 place, float amount)
    {
        InputQueue.Current.Add(new RawInput(RawInputKind.Wheel) { Point = place, Amount = new Vector2(0, amount) });
        Runtime.Run(0.4, Frame);
    }

    protected virtual void TapNow(Vector2 place)
    {
        Fingers.Tap(place);
        Runtime.Step(3);
        Runtime.Run(0.4, Frame);
    }

    /// <summary>Presses Escape until only the main screen is left.</summary>
    protected void GoBack()
    {
        for (var presses = 0; presses < 12 && !IsClear(); presses++)
        {
            FollowGuide();
            Keys.Press(Key.Escape);
            Runtime.Run(0.8, Frame);
        }
        Await(IsClear);

        static bool IsClear() =>
            SceneId == "DefaultScene" && Told == "" && !UIManager.Instance.HasOpened<UILayerPopupBase>() && !TutorialManager.HoldsInput;
    }

    /// <summary>Waits until the condition holds. The longer that takes, the longer the frames are.</summary>
    protected void Await(Func<bool> condition, double seconds = 30, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        var start = GameClock.RealTime;
        while (!condition())
        {
            var waited = GameClock.RealTime - start;
            if (waited > seconds)
                Fail($"Waited in vain for {what}");
            var step = Math.Clamp(waited / 10, Frame, 1);
            Runtime.Run(step, step);
        }
    }

    /// <summary>The newest object of that name, if a finger on its middle would touch it; otherwise null.</summary>
    protected SceneObject? Reach(string name) => Shown().LastOrDefault(one => one.Name == name && IsWithinReach(one));

    /// <summary>
    /// The newest object of that name within an object called `outer`, if a finger on its middle would touch it; otherwise null.
    /// </summary>
    protected SceneObject? Reach(string outer, string name) =>
        Shown().LastOrDefault(one => one.Name == name && one.Path.Contains($"/{outer}/") && IsWithinReach(one));

    protected static bool IsWithinReach(SceneObject one)
    {
        var hit = one.Rect is { } rect ? Hits.First(rect.OnScreen.Centre)?.Object : null;
        while (hit is not null && hit != one)
            hit = hit.Parent;
        return hit is not null;
    }

    protected virtual void Fail(string what)
    {
        var buttons = Shown().Where(static one => one.Find<ITakesClick>() is not null && IsWithinReach(one)).Select(static one => one.Name);
        Assert.Fail(
            $"{what}\nscene {SceneId}, window {Told}, last toast {GameStarter.ExtraContextData.LastOpenedToastId}"
                + $"\nwithin reach: {string.Join(' ', buttons)}\n{string.Join('\n', Restarts)}{Errors()}"
        );
    }

    // Closes windows that open by themselves while the player does nothing.
    private void CloseUnasked()
    {
        if (Told is not ("UIAllianceRecommendPopup" or "UINewContentsOpenPopup") && !Told.Contains("Attendance") && !Told.Contains("CRM"))
            return;
        Keys.Press(Key.Escape);
        Runtime.Run(0.8, Frame);
    }

    private void Think() => Runtime.Run(Math.Max(0, Pace - 0.8), 0.5);

    private List<SceneObject> Shown()
    {
        List<SceneObject> shown = [];
        foreach (var root in Runtime.Scenes.All.Append(Runtime.Scenes.Persistent).SelectMany(static scene => scene.Roots))
            Add(root);
        return shown;

        void Add(SceneObject one)
        {
            if (!one.Active)
                return;
            shown.Add(one);
            foreach (var child in one.Children)
                Add(child);
        }
    }
}
