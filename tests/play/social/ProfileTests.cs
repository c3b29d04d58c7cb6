using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

public sealed class ProfileTests() : GameTest(grown: true)
{
    [Fact]
    public void The_own_profile_leads_to_portraits_a_new_name_statistics_boards_and_other_players()
    {
        Until(() => FindOrNull("DefaultScene") is not null && !UISceneManager.Instance.IsSceneChanging);
        Wait(3);
        ScreenShortcuts.OpenProfilePopup(MyCharacterContextManager.Instance.CharacterId).Forget();
        Look("UIProfilePopup");
        foreach (var (button, window) in ((string, string)[])[("rename", "UIChangeNicknamePopup"), ("more", "UIMoreInfoPopup")])
        {
            Tap(button);
            Look(window);
            Tap("close");
            Wait(0.5);
        }

        Tap("repaint");
        Until(() => FindOrNull("ProfileListItem") is not null);
        Wait(0.5);
        Tap("ProfileListItem");
        Look("UIProfileListPopup");
        Tap("use");
        Until(() => MyCharacterContextManager.Instance.ProfileImageIndex > 1);
        Wait(0.5);

        Tap("rankings");
        Look("UIRankingPopup");
        Tap("IndividualGodPower");
        Look("UIRankingDetailPopup");
        Tap(new System.Numerics.Vector2(640, 400));
        Until(() => FindOrNull("chat") is not null);
        Look("UIProfilePopup", "-other");
    }

    private void Look(string window, string note = "")
    {
        Until(() => FindOrNull(window) is not null, what: $"{window} is open");
        Wait(0.6);
        Picture($"profile-{window}{note}");
    }
}
