/*
 * Drives panels with simulated fingers and reads whether they are still open and what they still
 * hold. The constructor registers one panel template with four rows, which differ in hiding the
 * HUD and in allowing drags. `Open` waits until a panel is fully open, since touches before that
 * would test something else. Zoom locks and the hidden scene are shared state, so they have to be
 * given back however a panel ends.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests panels over the map, which close as soon as the player touches the map again.</summary>
public class LayerPopupTests : UITest
{
    /// <summary>
    /// The panel is 300 by 200, so around the screen's centre it reaches from 490 to 790 across.
    /// This point lies well outside it.
    /// </summary>
    private static readonly Vector2 OnMap = new(200, 200);
    private static readonly Vector2 OnPanel = new(640, 360);

    public LayerPopupTests()
    {
        Template(
            "Panel",
            """<UILayerPopupBase size="300 200"><With><Canvas SortingLayerName="UI" /><Picture /></With></UILayerPopupBase>"""
        );
        // Exactly one row hides the HUD and one allows drags. The comparisons write `True` or
        // `False` into the attributes.
        Rows(
            "UILayerPopup",
            string.Concat(
                ((string[])["Plain", "Other", "Hiding", "Dragged"]).Select(id =>
                    $"<Data id='{id}' asset='Panel' isHideHUD='{id == "Hiding"}' isUseDrag='{id == "Dragged"}' isAllianceIndependant='true'/>"
                )
            )
        );
        Template("Question", """<UIPopupBase><With><Canvas SortingLayerName="UI" /></With></UIPopupBase>""");
        Popups(("Question", ""));
        _ = NewInputManager.Instance;
    }

    private UILayerPopupBase Open(string id)
    {
        UILayerPopupBase? opened = null;
        Manager.OpenLayerPopupAsync<UILayerPopupBase>(id).Then(popup => opened = popup);
        // Fails here if the panel does not open in time, instead of handing null to the test.
        Assert.True(Runtime.RunUntil(() => opened?.State == UIBase.EState.Opened, 5));
        return opened!;
    }

    /// <summary>
    /// Moves 100 units to the right in five moves with a frame between them, so that it is a drag
    /// and not a jump. From the panel it ends at x = 740, still on the panel; from the map at 300,
    /// still beside it.
    /// </summary>
    private void Drag(Vector2 from)
    {
        Fingers.Down(from);
        for (var i = 1; i <= 5; i++)
        {
            Runtime.Step();
            Fingers.Move(from + new Vector2(20 * i, 0));
        }
        Runtime.Step();
        Fingers.Up();
        Runtime.Step(2);
    }

    private static void AssertNothingIsLeft()
    {
        Assert.False(Manager.HasOpened<UIBase>());
        Assert.False(CameraManager.Instance.ZoomLocks.IsHeld.CurrentValue);
        Assert.False(UISceneManager.Instance.IsHideScene());
    }

    [Fact]
    public void A_tap_on_the_map_closes_it_and_one_on_itself_does_not()
    {
        var popup = Open("Hiding");
        Assert.True(CameraManager.Instance.ZoomLocks.IsHeld.CurrentValue && UISceneManager.Instance.IsHideScene());
        Fingers.Tap(OnPanel);
        Runtime.Step(3);
        Assert.Equal(UIBase.EState.Opened, popup.State);
        Fingers.Tap(OnMap);
        Runtime.Step(3);
        Assert.True(popup.IsDead);
        AssertNothingIsLeft();
        Assert.Equal("", Errors());
    }

    [Theory]
    [InlineData("Plain", true), InlineData("Dragged", false)]
    public void Moving_the_map_closes_it_unless_its_row_lets_it_stay(string id, bool closes)
    {
        var popup = Open(id);
        Drag(OnPanel);
        // A drag that starts on the panel must not close it, whatever its row says.
        Assert.False(popup.IsDead);
        Drag(OnMap);
        Assert.Equal(closes, popup.IsDead);
    }

    [Fact]
    public void The_next_one_takes_its_place()
    {
        var (first, second) = (Open("Hiding"), Open("Plain"));
        Assert.True(first.IsDead);
        Assert.False(UISceneManager.Instance.IsHideScene());
        // Destroys the object without closing the panel first, and even then no lock or open entry
        // may remain.
        second.Owner.DestroyNow();
        AssertNothingIsLeft();
    }

    [Fact]
    public void A_window_that_opened_first_lies_over_it()
    {
        UIPopupBase? window = null;
        Manager.OpenPopupAsync<UIPopupBase>("Question").Then(popup => window = popup);
        Assert.True(Runtime.RunUntil(() => window?.State == UIBase.EState.Opened, 5));
        var panel = Open("Plain");
        // The panel was opened later and still has the lower order, so the order does not simply
        // follow the time of opening.
        Assert.True(window!.Find<Canvas>()!.SortingOrder > panel.Find<Canvas>()!.SortingOrder);
    }
}
