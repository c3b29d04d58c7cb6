using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>The player chooses another language in the settings.</summary>
public sealed class LanguageChangeTests : BootTest
{
    private sealed class Answer : Feature
    {
        public EResultCS Result = EResultCS.FailedInvalidServerId;
        public ELanguageType Asked;

        protected override void Begin() =>
            On<CS_LANGUAGE_CHANGE>(
                (player, message) =>
                {
                    Asked = message.gameLanguageCode;
                    player.Send(new SC_LANGUAGE_CHANGE { result = Result });
                }
            );
    }

    private void ChooseTheLast()
    {
        Press("settings");
        Press("language");
        Press("UILanguageSettingPopupItem");
        Press("confirm");
        Runtime.Run(1, 1 / 60.0);
    }

    [Fact]
    public void Only_what_the_server_agrees_to_is_kept_and_begins_the_game_anew()
    {
        var server = new Answer();
        StartGame();
        StartRealm(server);
        Enter();
        ChooseTheLast();
        Assert.Equal(("en", ELanguageType.ko, "DefaultScene"), (LanguageManager.Instance.GetISOLanguage(), server.Asked, SceneId));
        Assert.NotEqual("ko", OrvekPlayerPrefs.GetStringGlobal("Language"));

        UIManager.Instance.ClosePopupAll();
        Runtime.Run(1, 1 / 60.0);
        server.Result = EResultCS.Success;
        ChooseTheLast();
        Enter();
        Assert.Equal("ko", LanguageManager.Instance.GetISOLanguage());
        Assert.Equal("설정", DataCenter.StringTable.GetUIPopupTitleString("UIGameSettingPopup"));
    }
}
