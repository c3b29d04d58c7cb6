using Engine;
using R3;
using Xunit;

namespace Verdanth.Tests;

/// Writes down its hooks, and fails in the one that it is told to.
public class WitnessPopup : UIPopupBase
{
    public static List<string> Events = [];
    public static string Fails = "";

    protected override void HandleInitializeAsync() { Note("async"); base.HandleInitializeAsync(); }
    protected override void SubscribeEvents() { Note("subscribe"); base.SubscribeEvents(); }
    protected override void HandleOpen() { Note("open"); base.HandleOpen(); }
    protected override void HandleInitialize() { Note("fill"); base.HandleInitialize(); }
    protected override void HandleOpenComplete() { Note("opened"); base.HandleOpenComplete(); }
    protected override void HandleClose() { Note("close"); base.HandleClose(); }
    protected override void HandleRelease() { Note("release"); base.HandleRelease(); }
    protected override void HandleCloseComplete() { Note("closed"); base.HandleCloseComplete(); }
    protected override void UnsubscribeEvents() { Note("unsubscribe"); base.UnsubscribeEvents(); }

    private static void Note(string hook)
    {
        Events.Add(hook);
        if (hook == Fails) throw new InvalidOperationException(hook);
    }
}

public class PopupTests : UITest
{
    private const string Hooks = "async subscribe open fill opened close release closed unsubscribe";

    public PopupTests()
    {
        WitnessPopup.Events = Events;
        WitnessPopup.Fails = "";
        Template("Bare", """<WitnessPopup><With><Canvas SortingLayerName="Popup" /></With></WitnessPopup>""");
        Template("Framed", """<WitnessPopup from="PopupFrame" />""");
        Popups(("Bare", ""), ("Framed", "isCloseButton"), ("Hiding", "/Bare isHidePrePopup isHUDHide"), ("Chained", "/Bare >Bare"));
    }

    private WitnessPopup Open(string id)
    {
        WitnessPopup? opened = null;
        Manager.OpenPopupAsync<WitnessPopup>(id).Subscribe(popup => opened = popup);
        Assert.True(Runtime.RunUntil(() => opened?.State == UIBase.EState.Opened, 5));
        return opened!;
    }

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
        Manager.OpenPopupAsync<WitnessPopup>("Bare", _ => Events.Add("opener")).Subscribe(popup => Events.Add($"{popup!.State}:{popup.PopupNode!.Id}"));
        Assert.Equal("", Happened());
        Runtime.RunUntil(Manager.HasOpened<WitnessPopup>);
        Assert.Equal("opener async None:Bare subscribe open fill opened", Happened());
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
        Assert.Equal(Hooks, Happened());
        Assert.Contains(hook, Errors());
        Assert.True(popup.IsDead);
        AssertNothingIsLeft();
    }
}
