/*
 * Opens, closes and destroys popups in a running client and checks which hooks ran, in which
 * order, and what stays behind. The constructor registers two templates and four rows and points
 * the static list of `WitnessPopup` at the test's own `Events`, so the hooks of all its popups end
 * up in one list. A test then opens a popup by its row's id, lets frames pass with `Runtime`, and
 * compares the names that `Happened()` returns. That call also empties the list, and `Errors()`
 * does the same for the log, so each assertion sees what came since the last one. Most tests end
 * with `AssertNothingIsLeft`.
 */
using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>A popup that adds each of its hooks to `Events`, and throws in the hook called `Fails`.</summary>
public class WitnessPopup : UIPopupBase
{
    /// <summary>
    /// Static, because the manager makes the popups from templates and a test has no instance to
    /// configure before the first hooks run.
    /// </summary>
    public static List<string> Events = [];
    public static string Fails = "";

    protected override void HandleInitializeAsync()
    {
        Note("async");
        base.HandleInitializeAsync();
    }

    protected override void SubscribeEvents()
    {
        Note("subscribe");
        base.SubscribeEvents();
    }

    protected override void HandleOpen()
    {
        Note("open");
        base.HandleOpen();
    }

    protected override void HandleInitialize()
    {
        Note("fill");
        base.HandleInitialize();
    }

    protected override void HandleOpenComplete()
    {
        Note("opened");
        base.HandleOpenComplete();
    }

    protected override void HandleClose()
    {
        Note("close");
        base.HandleClose();
    }

    protected override void HandleRelease()
    {
        Note("release");
        base.HandleRelease();
    }

    protected override void HandleCloseComplete()
    {
        Note("closed");
        base.HandleCloseComplete();
    }

    protected override void UnsubscribeEvents()
    {
        Note("unsubscribe");
        base.UnsubscribeEvents();
    }

    /// <summary>
    /// The name is added before the throw, so a failing hook still shows up in the list. The hooks
    /// call this before their base method, so a throw also skips the base part: with `Fails` set to
    /// "open", the list gets "open" and `base.HandleOpen()` does not run.
    /// </summary>
    private static void Note(string hook)
    {
        Events.Add(hook);
        if (hook == Fails)
            throw new InvalidOperationException(hook);
    }
}

public class PopupTests : UITest
{
    /// <summary>
    /// The names must match those passed to `Note`, in the order of one full life from opening to
    /// closing.
    /// </summary>
    private const string Hooks = "async subscribe open fill opened close release closed unsubscribe";

    public PopupTests()
    {
        // Both fields are static and outlive a test. Without the reset, a hook set to fail in one
        // test would also fail in the next.
        WitnessPopup.Events = Events;
        WitnessPopup.Fails = "";
        Template("Bare", """<WitnessPopup><With><Canvas SortingLayerName="Popup" /></With></WitnessPopup>""");
        Template("Framed", """<WitnessPopup from="PopupFrame" />""");
        // The second string holds the row's options. An empty one takes the template with the
        // row's own id, "/Bare" borrows that template for another id, and ">Bare" ties the popup
        // to the one that it closes with.
        Popups(("Bare", ""), ("Framed", "isCloseButton"), ("Hiding", "/Bare isHidePrePopup isHUDHide"), ("Chained", "/Bare >Bare"));
    }

    /// <summary>
    /// Waits until the popup is fully open, so callers start from a settled state. If it does not
    /// open within the limit, the assertion fails here and not later on a null. The opening hooks
    /// stay in the list until someone calls `Happened()`.
    /// </summary>
    private WitnessPopup Open(string id)
    {
        WitnessPopup? opened = null;
        Manager.OpenPopupAsync<WitnessPopup>(id).Then(popup => opened = popup);
        Assert.True(Runtime.RunUntil(() => opened?.State == UIBase.EState.Opened, 5));
        return opened!;
    }

    /// <summary>
    /// Besides the manager's own lists, this checks what a popup holds elsewhere: the camera's zoom
    /// lock, the hidden scene, and whatever would still catch a touch at (640, 360).
    /// </summary>
    private static void AssertNothingIsLeft()
    {
        Assert.Null(Manager.GetLastOpenedPopup());
        Assert.False(Manager.HasOpened<UIBase>());
        Assert.False(CameraManager.Instance.ZoomLocks.IsHeld.CurrentValue);
        Assert.False(UISceneManager.Instance.IsHideScene());
        Assert.False(Manager.TryRaycastForUI(new(640, 360), out _));
    }

    [Fact]
    public void A_popup_runs_through_its_hooks_in_order()
    {
        Manager
            .OpenPopupAsync<WitnessPopup>("Bare", _ => Events.Add("opener"))
            .Then(popup => Events.Add($"{popup!.State}:{popup.PopupNode!.Id}"));
        // The call returns before any hook has run, as the popup is made in later frames.
        Assert.Equal("", Happened());
        Runtime.RunUntil(Manager.HasOpened<WitnessPopup>);
        // The opener's callback gets the popup before its first hook, so it can still set it up.
        // The continuation comes last, when the state is already `Opened`.
        Assert.Equal("opener async subscribe open fill opened Opened:Bare", Happened());
        Assert.True(CameraManager.Instance.ZoomLocks.IsHeld.CurrentValue);
        Keys.Press(Key.Escape);
        Runtime.Step(2);
        Assert.Equal("close release closed unsubscribe", Happened());
        AssertNothingIsLeft();
        Assert.Equal("", Errors());
    }

    [Theory]
    [InlineData("async"), InlineData("subscribe"), InlineData("open"), InlineData("fill"), InlineData("opened")]
    [InlineData("close"), InlineData("release"), InlineData("closed"), InlineData("unsubscribe")]
    public void A_failing_hook_is_logged_and_holds_nothing_up(string hook)
    {
        WitnessPopup.Fails = hook;
        var popup = Open("Bare");
        popup.Close();
        Runtime.Step();
        // The full list is expected whichever hook throws: those after the failing one must run as
        // well, or the popup would keep its locks.
        Assert.Equal(Hooks, Happened());
        Assert.Contains(hook, Errors());
        Assert.True(popup.IsDead);
        AssertNothingIsLeft();
    }

    [Fact]
    public void The_way_back_closes_the_newest_first()
    {
        // A popup that is already open does not stop a second one with the same id. That happens
        // only while the first is loading.
        var (first, second) = (Open("Framed"), Open("Framed"));
        Assert.NotSame(first, second);
        Keys.Press(Key.Escape);
        Runtime.Step();
        // One frame after the key, the newer popup is still in its closing animation and the older
        // one is untouched.
        Assert.Equal((UIBase.EState.Opened, UIBase.EState.Closing), (first.State, second.State));
        // Escape closes the older popup, as the newer one is closing already.
        Keys.Press(Key.Escape);
        Runtime.Run(1, 0.05);
        Assert.True(first.IsDead && second.IsDead);
        AssertNothingIsLeft();
    }

    [Fact]
    public void One_that_is_still_loading_is_not_opened_twice()
    {
        var opened = new List<SceneObject?>();
        Manager.OpenPopupAsync("Bare").Then(opened.Add);
        Manager.OpenPopupAsync("Bare").Then(opened.Add);
        // The second request is answered with null at once, while the first is still waiting, so
        // the list holds just that null.
        Assert.Equal([null], opened);
        Manager.OpenPopupAsync("Bare", isSingleInstance: false).Then(opened.Add);
        Runtime.Step(5);
        Assert.Equal(3, opened.Count);
        // The three answers are one null and two popups. `OfType` drops the null, and the two that
        // remain must be different objects.
        Assert.Equal(2, opened.OfType<SceneObject>().Distinct().Count());
    }

    [Fact]
    public void Rows_say_what_lies_hidden_behind_a_popup()
    {
        var below = Open("Framed");
        Assert.False(UISceneManager.Instance.IsHideScene());
        var hiding = Open("Hiding");
        // The popup below is hidden by switching off its canvas. Its object stays active, so it
        // can be shown again without being opened anew.
        Assert.False(below.Find<Canvas>()!.Enabled);
        Assert.True(below.Owner.Active);
        Assert.True(UISceneManager.Instance.IsHideScene());
        Assert.True(hiding.Find<Canvas>()!.SortingOrder > below.Find<Canvas>()!.SortingOrder);
        hiding.Close();
        // No frame passes between `Close()` and this check, so what was hidden must come back
        // within the call.
        Assert.True(below.Find<Canvas>()!.Enabled);
        Assert.False(UISceneManager.Instance.IsHideScene());

        // When its object is destroyed directly, the popup also shows again what it has hidden.
        Open("Hiding").Owner.DestroyNow();
        Assert.True(below.Find<Canvas>()!.Enabled);
        Assert.False(UISceneManager.Instance.IsHideScene());
    }

    [Fact]
    public void A_popup_closes_with_the_one_that_its_row_names()
    {
        var (bare, chained) = (Open("Bare"), Open("Chained"));
        bare.Close();
        // The tie works at once and in one direction: closing `Bare` takes `Chained` along, while
        // closing `Chained` below leaves `Bare` open.
        Assert.Equal(UIBase.EState.Closed, chained.State);
        (bare, chained) = (Open("Bare"), Open("Chained"));
        chained.Close();
        Assert.Equal(UIBase.EState.Opened, bare.State);
    }

    [Theory]
    [InlineData(false, 3), InlineData(false, 30), InlineData(true, 2)]
    public void Dropped_in_mid_animation_it_leaves_nothing_behind(bool isClosing, int frames)
    {
        WitnessPopup? popup = null;
        Manager.OpenPopupAsync<WitnessPopup>("Framed").Then(opened => popup = opened);
        Runtime.RunUntil(() => popup?.State == (isClosing ? UIBase.EState.Opened : UIBase.EState.Opening));
        if (isClosing)
            popup!.Close();
        Runtime.Step(frames);
        popup!.Owner.DestroyNow();
        // After 3 frames the opening animation is still running, so "opened" is missing. After 30
        // it has ended, and in the closing case the popup was open before. The four closing hooks
        // are expected each time, even where `Close()` was not called and the object was simply
        // destroyed.
        Assert.Equal(
            "async subscribe open fill" + (isClosing || frames > 10 ? " opened" : "") + " close release closed unsubscribe",
            Happened()
        );
        // Gives an animation or callback that outlived the popup enough frames to show itself as
        // an error or a leftover.
        Runtime.Step(60);
        AssertNothingIsLeft();
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Closed_while_it_opens_it_does_not_come_back()
    {
        WitnessPopup? popup = null;
        Manager.OpenPopupAsync<WitnessPopup>("Framed").Then(opened => popup = opened);
        Runtime.RunUntil(() => popup?.State == UIBase.EState.Opening);
        Runtime.Step(3);
        popup!.Close();
        // A second call while the popup is closing must not run the closing hooks twice.
        popup.Close();
        // Sixty frames are more than the opening needs, so the missing "opened" below shows that
        // the interrupted opening does not go on.
        Runtime.Step(60);
        Assert.Equal("async subscribe open fill close release closed unsubscribe", Happened());
        Assert.True(popup.IsDead);
        AssertNothingIsLeft();
    }

    [Fact]
    public void The_opener_can_refuse_it_at_the_last_moment()
    {
        Manager.OpenPopupAsync<WitnessPopup>("Bare", popup => popup.Close());
        Runtime.Step(5);
        // The list is split into names because a plain text search for "open" would also find it
        // in "opened".
        Assert.DoesNotContain("open", Happened().Split(' '));
        AssertNothingIsLeft();
    }

    [Fact]
    public void Without_a_template_it_is_refused_with_one_line_and_may_be_tried_again()
    {
        Popups(("Bare", "/Nowhere"));
        for (var i = 0; i < 2; i++)
        {
            // Starts with an object that is not null, so a null afterwards proves that the answer
            // really came.
            SceneObject?[] opened = [new SceneObject("unset")];
            Manager.OpenPopupAsync("Bare").Then(popup => opened[0] = popup);
            Runtime.Step(5);
            Assert.Null(opened[0]);
            Assert.Single(Errors().Split('\n'));
        }
        AssertNothingIsLeft();
        // An id without a row throws out of the call itself, unlike a missing template, which is
        // answered with null.
        Assert.Throws<NullReferenceException>(() =>
        {
            Manager.OpenPopupAsync("NoRow");
        });
    }

    [Fact]
    public void From_its_pool_a_popup_comes_back_as_new()
    {
        Template(
            "Pooled",
            """<WitnessPopup from="PopupFrame" IsPoolItem="true"><Value of="_button1" Button="go" /><In id="body"><Object id="go" from="GreenButton" /></In></WitnessPopup>"""
        );
        Popups(("Pooled", ""));
        var presses = 0;
        WitnessPopup? first = null;
        Manager
            .OpenPopupAsync<WitnessPopup>(
                "Pooled",
                popup =>
                {
                    popup.OverrideTitle = "Once";
                    popup.SubscribeButtonEvents(_ => presses++);
                }
            )
            .Then(popup => first = popup);
        Runtime.Run(0.5, 0.05);
        var title = first!.Owner.ChildAt("frame/title")!.Find<Label>()!;
        Assert.Equal("Once", title.Text);
        var order = first.Find<Canvas>()!.SortingOrder;
        // Counts the first press and closes the popup, which sends it back to its pool.
        first.OnButton1Clicked();
        Runtime.Run(0.5, 0.05);
        AssertNothingIsLeft();

        var second = Open("Pooled");
        Assert.Same(first, second);
        // The title set for the first use is gone, and the sorting order is the same as before, so
        // it does not climb with each reuse.
        Assert.Equal(("", order), (title.Text, second.Find<Canvas>()!.SortingOrder));
        Fingers.Tap(second.Owner.ChildAt("frame/paper/body/go")!);
        Runtime.Run(0.5, 0.05);
        // The tap closes the popup again, but the listener from the first use must be gone,
        // otherwise this would be 2.
        Assert.Equal(1, presses);
        AssertNothingIsLeft();
    }

    [Fact]
    public void At_the_games_end_everything_is_forgotten()
    {
        var popup = Open("Framed");
        Manager.OpenPopupAsync("Bare");
        // Discards the opening hooks, so that the next check sees what the exit itself causes.
        Happened();
        Manager.CloseAllAtExit();
        // At the exit, "release" comes before "close", the reverse of a normal closing.
        Assert.Equal("release close closed unsubscribe", Happened());
        Assert.Equal(UIBase.EState.Closed, popup.State);
        Assert.False(Manager.HasOpened<UIBase>());
        SceneObject? again = null;
        // `Bare` was still loading at the exit. If that request were remembered, this one would be
        // refused with null.
        Manager.OpenPopupAsync("Bare").Then(opened => again = opened);
        Runtime.Step(5);
        Assert.NotNull(again);
    }

    [Fact]
    public void Opening_and_closing_again_and_again_leaves_memory_as_it_was()
    {
        Popups([.. Enumerable.Range(0, 10).Select(i => ("P" + i, i % 2 == 0 ? "/NoticePopup" : "/PopupFrame isHidePrePopup"))]);
        // A first batch fills pools and caches, so that the measurement compares two settled
        // states.
        Round(20);
        var before = GC.GetTotalMemory(true);
        // These are 200 rounds of 10 popups, so the limit of 300,000 bytes allows about 150 bytes
        // for each opening.
        Round(200);
        Assert.InRange(GC.GetTotalMemory(true) - before, long.MinValue, 300_000); // what earlier tests left may go meanwhile
        AssertNothingIsLeft();

        void Round(int times)
        {
            for (; times > 0; times--)
            {
                for (var i = 0; i < 10; i++)
                    Manager.OpenPopupAsync("P" + i);
                Runtime.Step(3);
                Manager.ClosePopupAll();
                Runtime.Run(0.3, 0.05);
            }
        }
    }
}
