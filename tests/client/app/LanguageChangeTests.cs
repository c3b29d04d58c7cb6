/*
 * Plays a language change twice against a test realm, first refused and then granted. Refuse is
 * hooked into the realm's requests, answers the change with a failure and keeps the language asked
 * for in _asked. Taking the hook away lets the realm answer by itself.
 */
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests what happens when the player chooses another language in the settings.</summary>
public sealed class LanguageChangeTests : BootTest
{
    private ELanguageType _asked;

    /// <summary>
    /// Returning false leaves a message to the realm's usual handling, so logging in still works
    /// while the hook is set.
    /// </summary>
    private bool Refuse(Player player, OBase.Network.INetworkSerializable message)
    {
        if (message is not CS_LANGUAGE_CHANGE change)
            return false;
        _asked = change.gameLanguageCode;
        player.Send(new SC_LANGUAGE_CHANGE { result = EResultCS.FailedInvalidServerId });
        return true;
    }

    private void ChooseTheLast()
    {
        Press("settings");
        Press("language");
        // Both rows bear this name, and the press reaches the last one, which is ko.
        Press("UILanguageSettingPopupItem");
        Press("confirm");
        Runtime.Run(1, 1 / 60.0);
    }

    [Fact]
    public void Only_what_the_server_agrees_to_is_kept_and_begins_the_game_anew()
    {
        StartGame();
        StartRealm();
        Realm!.Requests.Catch = Refuse;
        Enter();
        ChooseTheLast();
        Assert.Equal(("en", ELanguageType.ko, "DefaultScene"), (LanguageManager.Instance.GetISOLanguage(), _asked, SceneId));
        Assert.NotEqual("ko", OrvekPlayerPrefs.GetStringGlobal("Language"));

        UIManager.Instance.ClosePopupAll();
        Runtime.Run(1, 1 / 60.0);
        Realm.Requests.Catch = null;
        ChooseTheLast();
        Enter();
        Assert.Equal("ko", LanguageManager.Instance.GetISOLanguage());
        Assert.Equal("설정", DataCenter.StringTable.GetUIPopupTitleString("UIGameSettingPopup"));
    }
}
