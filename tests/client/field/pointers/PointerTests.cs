/*
 * Checks the signs that lead the player: the arrow to a home out of view and the hand that points
 * at something to press. The constructor brings up the game with a realm and enters it. Tests then
 * ask IndicatorManager for a hand or move the camera, step the runtime so that the signs can
 * react, and look up the result by its object's name with Seen.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public sealed class PointerTests : BootTest
{
    public PointerTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    private static IndicatorManager Pointers => IndicatorManager.Instance;

    [Fact]
    public void Away_from_home_an_arrow_tells_the_distance_and_flies_back()
    {
        var home = MyCharacterContextManager.Instance.CityPosition;
        Assert.Null(Seen("CityArrow"));
        CameraManager.Instance.DistanceFromViewPoint = 500;
        // The view lies 345 units from home along one axis, so the label must read 345 km: one
        // unit counts as one kilometre.
        CameraManager.Instance.SetViewPointOnField(home + new Vector2(0, 345));
        Runtime.Step(5);
        Assert.Equal("345 km", Seen("upperText")!.Find<Label>()!.Text);
        var place = UIManager.Instance.ScreenSize - Seen("CityArrow")!.Rect!.Offset;
        // Takes the smaller distance to the two opposite edges on each axis, so it does not matter
        // from which corner the place is counted.
        var toEdge = Vector2.Min(place, UIManager.Instance.ScreenSize - place);
        Assert.InRange(MathF.Min(toEdge.X, toEdge.Y), 0, 180);
        Press("goHome");
        Until(() => Seen("CityArrow") is null && !CameraManager.Instance.CameraLocked);
        Assert.Equal(home, CameraManager.Instance.ViewPointOnField);
    }

    [Fact]
    public void The_hand_goes_with_its_target_or_with_input_and_comes_again()
    {
        // The card is the element's parent. Hiding the card must hide the hand, though the element
        // itself is not touched.
        var card = new SceneObject("card", UIManager.Instance.RootCanvas.Owner).Add<AlphaGroup>();
        var element = new SceneObject("element", card.Owner);
        Pointers.FocusQuest(element);
        Assert.NotNull(Seen("GuideHand"));
        card.SetActiveVisible(false);
        Runtime.Step(2);
        Assert.Null(Seen("GuideHand"));
        card.SetActiveVisible(true);
        Runtime.Step(2);
        Assert.NotNull(Seen("GuideHand"));
        element.DestroyNow();
        Runtime.Step(2);
        Assert.Null(Seen("GuideHand"));

        Pointers.FocusQuestPosition(new Vector2(100, 200));
        // The hand sits 60 above the given position.
        Assert.Equal(new Vector2(100, 260), Seen("GuideHand")!.Rect!.Offset);
        Fingers.Tap(new Vector2(640, 20));
        Runtime.Step(5);
        Assert.Null(Seen("GuideHand"));
    }

    [Fact]
    public void The_hand_goes_when_a_window_covers_what_it_points_at_and_comes_for_what_is_in_the_window()
    {
        var element = new SceneObject("element", UIManager.Instance.RootCanvas.Owner);
        Pointers.FocusQuest(element);
        Assert.NotNull(Seen("GuideHand"));
        var opening = UIManager.Instance.OpenPopupAsync<UIGuideMissionPopup>("UIGuideMissionPopup");
        Until(() => opening.IsCompleted);
        Runtime.Step(2);
        Assert.Null(Seen("GuideHand"));
        // Asking again does not help while the window still covers the element; only a target
        // inside the window brings the hand back.
        Pointers.FocusQuest(element);
        Runtime.Step(2);
        Assert.Null(Seen("GuideHand"));
        Pointers.FocusQuest(new SceneObject("inside", opening.Result!.Owner));
        Runtime.Step(2);
        Assert.NotNull(Seen("GuideHand"));
    }

    [Fact]
    public void A_newer_hand_in_the_world_is_not_ended_by_the_older_one()
    {
        var place = new SceneObject("place");
        Pointers.FocusQuestToWorldSpace(place);
        Runtime.Run(2, 0.1);
        Pointers.FocusQuestToWorldSpace(place);
        Runtime.Run(2, 0.1);
        // The first hand began 4 seconds ago and the second 2 seconds ago. A hand is gone 3.2
        // seconds after it began, as the last check shows, so the one seen here is the second,
        // which the end of the first must not take away.
        Assert.NotNull(Seen("GuideHand"));
        Runtime.Run(1.2, 0.1);
        Assert.Null(Seen("GuideHand"));
    }

    [Theory]
    [InlineData(640, 360)]
    [InlineData(1180, 30)]
    [InlineData(60, 690)]
    public void The_hand_keeps_off_the_words_of_what_it_points_at_and_on_the_screen(float x, float y)
    {
        var button = new SceneObject("button", UIManager.Instance.RootCanvas.Owner);
        var rect = button.MakeRect();
        (rect.AnchorMin, rect.AnchorMax, rect.Offset, rect.Extra) = (default, default, new Vector2(x, y), new Vector2(120, 50));
        var label = new SceneObject("label", button).Add<Label>();
        label.Text = "Press me";
        label.Rect.Fill();
        Pointers.FocusQuest(button);
        Runtime.Step(3);
        var hand = Seen("GuideHand")!.FindBelow<Picture>()!.Rect.OnScreen;
        // The label fills the button, so the bounds of its letters are used: the hand may cover
        // the button's empty part but not the words.
        var letters = label.Outcome.Letters;
        Assert.False(hand.Overlaps(Area.Between(label.Rect.ToScreen(letters.Min), label.Rect.ToScreen(letters.Max))));
        Assert.True(hand is { X: >= 0, Y: >= 0 } && hand.Right <= Screen.Size.X && hand.Top <= Screen.Size.Y);
    }
}
