using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the monster that players can call during an event.</summary>
public sealed class BoulderTests : ArmyTest
{
    /// <summary>A city that has grown since its last boulder is offered one of a much higher level.</summary>
    [Fact]
    public void The_boulder_is_called_found_and_beaten_also_by_who_has_beaten_only_the_lowest_before()
    {
        InRealm(static player => player.Part<Trophies>().Levels[ENPCType.Vozizid] = 1);
        GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
        Until(() => SceneId != "DefaultScene");
        Enter();
        var events = EventManager.Instance;
        var boulder = events.GetActiveEvents().Single(one => one.DataNode.Id == "Boulder");
        var points = ActionPoints;
        var beaten = boulder.RunningServerData!.clearedLevel;
        events.OpenEventPopup("Boulder");
        Press("Challenge");
        Until(() => FieldObjectManager.Instance.GetFieldObject(boulder.RunningServerData!.objectId) is not null);
        Assert.Equal((points - 10, ""), (ActionPoints, Told));
        // While the camera flies to the boulder, taps do nothing.
        Until(() => !UIManager.Instance.InputBlockReasons.Any());
        events.OpenEventPopup("Boulder");
        Press("SearchMonster");
        Until(() => Told == "");
        Runtime.Run(3);

        LookAtNearest(one => one.objectId == boulder.RunningServerData!.objectId).RequestMarch();
        Press("marchNow");
        Until(() => TroopsOut == 1);
        WaitForAllToBeHome();
        Assert.Equal((beaten + 1, false), (boulder.RunningServerData!.clearedLevel, boulder.RunningServerData.isSpawned));
        events.OpenEventPopup("Boulder");
        Until(() => Seen("Challenge") is not null);
        Assert.Equal("", Errors());
    }
}
