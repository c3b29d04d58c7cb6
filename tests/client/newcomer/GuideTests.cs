/*
 * Plays a grown player's game past the forced tutorial, then opens screens that set off guides and
 * checks what was played. OpenAll visits two such screens, and FollowGuide adds each guide it
 * plays to its end to GuidesSeen, so a guide that plays again lengthens that list.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the guides that the story does not lead to. `FirstHourTests` and `CareerTests` meet the others.</summary>
public sealed class GuideTests : NewcomerTest
{
    protected override bool Grown => true;

    [Fact]
    public void Each_plays_once_also_over_a_restart_and_Escape_moves_its_lines_on()
    {
        Begin();
        Follow(static () => !Tutorial.Force);
        Cheat("FogAllClear");
        OpenAll();
        Assert.Equal(["Alliance", "Memorial"], GuidesSeen);

        // GuidesSeen outlives QuitAndReturn, so a count of 2 after three rounds means that neither
        // the second round nor the one after the restart played a guide again.
        OpenAll();
        QuitAndReturn();
        OpenAll();
        Assert.Equal(2, GuidesSeen.Count);

        UIManager.Instance.OpenPopupAsync<UIHospitalPopup>("UIHospitalPopup");
        Await(static () => Line is not null);
        // The step of the current line is kept, so that the wait below ends only at a different
        // line and not at the same one still showing.
        var first = Line!.StepData;
        Keys.Press(Key.Escape);
        Await(() => Line is { StepData: var next } && next != first, 3);
        var window = UIManager.Instance.GetLastOpenedPopup()!;
        var foot = window.Foot;
        Keys.Press(Key.Escape);
        Await(static () => !TutorialManager.HoldsInput, 1);
        Runtime.Run(0.5);
        // The guide has not moved the window's buttons.
        Assert.Equal(("UIHospitalPopup", foot), (Told, window.Foot));
        // Toasts wait while an adviser speaks below a window, and appear right after that.
        UIToastManager.Instance.ShowToast("Fail_NotForSale");
        Await(static () => !UIToastManager.Instance.IsActiveToastQueueEmpty(EToastPosition.TopMid), 3);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_news_of_a_temple_that_rose_while_the_game_was_closed_follow()
    {
        Begin();
        Follow(static () => !Tutorial.Force);
        // Only the game starts anew here, whereas QuitAndReturn would restart the realm too. The
        // cheat comes before Arrive, so the temple rises before the village is entered.
        StartGame();
        Cheat("BuildingUpgradeByType", "Temple");
        Arrive();
        Await(static () => Told == "UINewContentsOpenPopup");
    }

    private void OpenAll()
    {
        GoBack();
        Tap("alliance");
        // FollowGuide returns at once when no guide is current, so the window has to be open
        // first.
        Await(static () => Told != "");
        FollowGuide();
        GoBack();
        var buried = MemorialManager.Instance.Memorials.First(static one => one.State == EMemorialState.Excavatable);
        CameraManager.Instance.MoveToTargetFieldObjectAndSelect(buried).Forget();
        Await(() => Seen("excavate") is not null);
        FollowGuide();
        GoBack();
    }
}
