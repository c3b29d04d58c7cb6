/*
 * Opens the player's own profile and visits what it leads to: the name, the details, the portraits
 * and the rankings, ending at another player's profile. Look waits for each window by name and
 * takes its picture.
 */
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

public sealed class ProfileTests() : GameTest(grown: true)
{
    [Fact]
    public void The_own_profile_leads_to_portraits_a_new_name_statistics_boards_and_other_players()
    {
        Until(() => Seen("DefaultScene") is not null && !UISceneManager.Instance.IsSceneChanging);
        Wait(3);
        ScreenShortcuts.OpenProfilePopup(MyCharacterContextManager.Instance.CharacterId).Forget();
        Look("UIProfilePopup");
        foreach (var (button, window) in ((string, string)[])[("rename", "UIChangeNicknamePopup"), ("more", "UIMoreInfoPopup")])
        {
            Press(button);
            Look(window);
            Press("close");
            Wait(0.5);
        }

        Press("repaint");
        Until(() => Seen("ProfileListItem") is not null);
        Wait(0.5);
        Press("ProfileListItem");
        Look("UIProfileListPopup");
        Press("use");
        // Pressing the button is not enough: the chosen portrait must have reached the character's
        // data, with an index above 1.
        Until(() => MyCharacterContextManager.Instance.ProfileImageIndex > 1);
        Wait(0.5);

        Press("rankings");
        Look("UIRankingPopup");
        Press("IndividualGodPower");
        Look("UIRankingDetailPopup");
        Tap(new System.Numerics.Vector2(640, 400));
        // The window has the same name for both profiles, so the chat button tells that this one
        // belongs to somebody else.
        Until(() => Seen("chat") is not null);
        Look("UIProfilePopup", "-other");
    }

    /// <summary>
    /// The note keeps a second picture of the same window from replacing the first.
    /// </summary>
    private void Look(string window, string note = "")
    {
        Until(() => Seen(window) is not null, what: $"{window} is open");
        Wait(0.6);
        Picture($"profile-{window}{note}");
    }
}
