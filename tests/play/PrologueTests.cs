/*
 * Plays the prologue film in the running game, once to its end and once interrupted by the
 * question whether to skip it. Both tests first wait until the default scene stands and no scene
 * is changing, then tell the prologue and follow the time of its video player.
 */
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

public sealed class PrologueTests : GameTest
{
    [Fact]
    public void The_film_lasts_about_twenty_seconds_and_ends_in_the_land_of_the_chosen_people()
    {
        Until(() => Seen("DefaultScene") is not null && !UISceneManager.Instance.IsSceneChanging);
        MyCharacterContextManager.TellPrologue(ECivilizationType.Egypt);
        Until(() => Seen("PrologueFilm") is not null);
        var player = Find("PrologueScene").FindBelow<VideoPlayer>()!;
        Assert.InRange(player.Length, 18, 24);
        foreach (var second in (double[])[2.5, 7, 11.5, 14, 16.3, 19])
        {
            Until(() => player.Time >= second);
            // The time is written in tenths of a second with three digits: 2.5 becomes 025 and
            // 16.3 becomes 163.
            Picture($"prologue-{second * 10:000}");
        }
        Assert.Equal(Assets.Get<Sprite>("towns-Egypt/town").EndWith(player.Life).Value, Find("town").Find<Picture>()!.Sprite);
    }

    [Fact]
    public void The_story_waits_for_the_answer_whether_to_skip_it()
    {
        Until(() => Seen("DefaultScene") is not null && !UISceneManager.Instance.IsSceneChanging);
        MyCharacterContextManager.TellPrologue(ECivilizationType.Greece);
        Until(() => Seen("PrologueFilm") is not null);
        var player = Find("PrologueScene").FindBelow<VideoPlayer>()!;
        Until(() => player.Time > 1);
        Press("skip");
        Until(() => UIManager.Instance.GetLastOpenedPopup() is not null);
        var asked = player.Time;
        Wait(2);
        // Two seconds have passed on the game's clock, yet the film must stand at exactly the same
        // time.
        Assert.Equal(asked, player.Time);
        UIManager.Instance.GetLastOpenedPopup()!.OnCloseClicked();
        Until(() => player.Time > asked + 0.5);
    }
}
