/*
 * Walks through the settings popups by touch, switches the language and checks that the game comes
 * back in Korean. Open and Leave are the two steps of the walk: one presses a button and waits for
 * the named popup, the other closes whichever popup was opened last. The final round through the
 * popups runs after the restart, to picture them in the new language.
 */
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The player's way through the settings, up to another language.</summary>
public sealed class SettingsTests : GameTest
{
    private void Open(string button, string popup)
    {
        Press(button);
        Until(() => UIManager.Instance.GetLastOpenedPopup() is { State: UIBase.EState.Opened, PopupNode: { } row } && row.Id == popup);
        // The language code in the name keeps the pictures of both rounds apart.
        Picture($"settings/{popup}-{LanguageManager.Instance.GetISOLanguage()}");
    }

    private void Leave()
    {
        Tap(PlaceOf(UIManager.Instance.GetLastOpenedPopup()!.Owner.ChildAt("frame/close")!));
        Wait(0.2);
    }

    protected override bool ChoosesItsLanguage => true;

    [Fact]
    public void The_game_learns_Korean()
    {
        Until(IsInGame, 60);
        Wait(1);
        Open("settings", "UIGameSettingPopup");
        Open("general", "UINormalSettingPopup");
        Leave();
        Open("community", "CommunityPopup");
        Leave();
        Press("help");
        Wait(0.5);
        Picture("settings/help");
        Open("language", "UILanguageSettingPopup");
        Tap(PlaceOf(Find("rows").Children[1]));
        Picture("settings/chosen");
        Press("confirm");
        // The game must first be seen to leave; otherwise the next wait would pass at once on the
        // old session.
        Until(() => !IsInGame());
        Until(IsInGame);
        Assert.Equal("ko", LanguageManager.Instance.GetISOLanguage());
        Wait(1);
        Open("settings", "UIGameSettingPopup");
        Open("general", "UINormalSettingPopup");
        Leave();
        Open("language", "UILanguageSettingPopup");
    }
}
