using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The start as the player sees it, beside a realm in the same process.</summary>
public sealed class StartTests : GameTest
{
    private static string Shown(SceneObject one) => one.Find<Label>()!.Text;

    /// <summary>The start tells what it does, in the player's language from the first step that knows it.</summary>
    protected override bool ChoosesItsLanguage => true;

    [Fact]
    public void The_start_speaks_English_and_after_a_change_Korean()
    {
        Until(() => Seen("step") is { } step && Shown(step) == "Opening the chronicles");
        Picture("start-en");
        Until(() => Seen("LoginScene") is not null);
        Picture("login");
        Until(static () => UISceneManager.Instance.IsCurrentUISceneOfType<UIHUD>());
        // Nobody sees the map around the city yet, and what its trees and armies take would drive out the main screen's own pictures.
        Assert.DoesNotContain(Assets.Atlases, static one => one is { Name: "stands" or "small", Bytes: > 0 });
        Until(IsInGame);

        LanguageManager.Instance.SetLanguage("ko");
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => Seen("step") is { } step && Shown(step) == "연대기를 펼치는 중");
        Picture("start-ko");
        Until(IsInGame);

        GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
        Until(() => Seen("ReconnectLoading") is not null);
        Wait(0.1);
        Picture("reconnect");
        Until(IsInGame);
        Until(() => Seen("ReconnectLoading") is null);
    }
}
