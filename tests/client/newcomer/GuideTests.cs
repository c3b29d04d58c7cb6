using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>The guides that the story does not lead to. Those that it does are seen in the first hour and in the career.</summary>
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
        Assert.Equal(["Tasks", "Bag", "Alliance", "Memorial"], GuidesSeen);

        OpenAll();
        QuitAndReturn();
        OpenAll();
        Assert.Equal(4, GuidesSeen.Count);

        UIManager.Instance.OpenPopupAsync<UIResearchTreePopup>("UIResearchTreePopup");
        Await(static () => Line is not null);
        Keys.Press(Key.Escape);
        Await(static () => !TutorialManager.HoldsInput, 1);
        Assert.Equal(("UIResearchTreePopup", ""), (Told, Errors()));
    }

    private void OpenAll()
    {
        GoBack();
        foreach (var button in (string[])["quests", "items", "alliance"])
        {
            Tap(button);
            Await(static () => Told != "");
            FollowGuide();
            GoBack();
        }
        var buried = MemorialManager.Instance.Memorials.First(static one => one.State == EMemorialState.Excavatable);
        CameraManager.Instance.MoveToTargetFieldObjectAndSelect(buried).Forget();
        Await(() => Seen("excavate") is not null);
        FollowGuide();
        GoBack();
    }
}
