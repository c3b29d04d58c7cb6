/*
 * Opens each active event in the event window, then the chronicle, the attendance book and the
 * playtime gifts, and takes a picture of each in two languages. Look runs the game for a moment
 * before its picture, and Leave closes all windows so that the next button of the main screen can
 * be pressed.
 */
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>Every page of the events, the chronicle, the attendance book and the statue's gifts, to be looked at.</summary>
public sealed class EventPlayTests() : GameTest(grown: true)
{
    /// <summary>
    /// May be null in spite of the mark, as long as the window isn't open; the test waits for that.
    /// </summary>
    private static UIEventPopup Window => UIManager.Instance.GetOpenedUI<UIEventPopup>()!;

    [Theory]
    [InlineData("en")]
    [InlineData("ko")]
    public void Every_window_of_the_calendar_is_seen(string language)
    {
        AwaitMainScreen(language);
        Runtime.Run(3, 0.1);
        Cheat("PlayTime", "17");
        Look("hud");
        Press("HUDEvents");
        Until(() => Window is not null);
        foreach (var one in EventManager.Instance.GetActiveEvents())
        {
            Window.SetTabIndexByEventData(one);
            Look(one.DataNode.Id);
            // A ranking is opened only for these three events, and only if its button is seen.
            if (Seen("EventRanking") is null || one.DataNode.Id is not ("GreatGames" or "MarketDays" or "NestHunt"))
                continue;
            Press("EventRanking");
            Look($"{one.DataNode.Id}-ranking");
        }
        // The help belongs to the event that the loop showed last.
        Press("EventHelp");
        Look("help");
        Leave();

        Press("HUDChronicle");
        Look("chronicle");
        Leave();
        Press("HUDAttendance");
        Look("attendance");
        Leave();
        MyCharacterContextManager.Instance.AccessTimeReward.OpenPopup().Forget();
        Look("playtime");

        void Look(string name)
        {
            Runtime.Run(0.5, 0.1);
            Picture($"events-{language}-{name}");
        }

        void Leave()
        {
            UIManager.Instance.CloseAll();
            Wait(0.4);
        }
    }
}
