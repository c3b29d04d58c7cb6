using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>What a player sees when the line breaks in the game itself.</summary>
public class LostLineTests : BootTest
{
    private static bool IsBlocked =>
        Runtime
            .Current.Scenes.Persistent.Roots.Select(root => root.FindBelow<InputBlockUI>())
            .OfType<InputBlockUI>()
            .Any(block => block.IsBlocked.CurrentValue);

    [Fact]
    public void The_game_goes_on_where_it_stood()
    {
        StartGame();
        StartRealm();
        Enter();
        Realm!.CutConnections();
        Until(() => IsBlocked);
        Until(() => GameManager.Instance.IsEndLogin && !IsBlocked, 5);
        Assert.Equal("DefaultScene", SceneId);
        Assert.Equal("", Told);
        var reply = NetworkManager.Instance.Send<SC_PROFILE_VIEW>(new CS_PROFILE_VIEW());
        Until(() => reply.IsCompleted);
        Assert.NotNull(reply.Result);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_target_is_not_gone_because_the_line_was()
    {
        StartGame();
        StartRealm();
        Enter();
        var target = FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectNpcTroop>().First()!;
        var id = target.ObjectId;
        UITroopProcessionLayerPopup.Open(target.GetWorldPosition(), target, ETargetType.Action).Forget();
        Until(() => UIManager.Instance.HasOpened<UITroopProcessionLayerPopup>());
        Realm!.CutConnections();
        Until(() => IsBlocked);
        Until(() => GameManager.Instance.IsEndLogin && !IsBlocked, 5);
        Runtime.Run(2, 1 / 60.0);
        Assert.NotEqual("DespawnedTargetFieldObject", GameStarter.ExtraContextData.LastOpenedToastId);
        Assert.NotNull(FieldObjectContextManager.Instance.GetFieldObject(id));
    }

    /// <summary>With or without the player's hand; a realm that begins anew listens elsewhere.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Without_a_server_the_player_is_asked_and_the_game_goes_on_when_there_is_one(bool presses)
    {
        StartGame();
        StartRealm();
        Enter();
        Realm!.Dispose();
        Until(() => Told == "UIReconnectFailPopup", 120);
        if (presses)
        {
            Press("button1");
            Until(() => Told == "UINetwokReconnectPopup");
        }
        StartRealm();
        Until(() => SceneId != "DefaultScene", 10);
        Enter();
        Assert.Equal("", Told);
        Assert.Equal(presses, Errors().Contains("No server configuration"));
    }
}
