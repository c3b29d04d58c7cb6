using Engine;
using Xunit;

namespace Verdanth.Tests;

/// From the icon into the game, and through every kind of teardown.
public class StartTests : BootTest
{
    /// What is alive, by its path. The start-up scene itself is gone after a reconnect.
    private string Living()
    {
        var names = new List<string>();
        foreach (var scene in Runtime.Scenes.All.Append(Runtime.Scenes.Persistent).Where(scene => scene.Name != "GameStartup"))
            foreach (var root in scene.Roots) Collect(root, scene.Name);
        names.Sort(StringComparer.Ordinal);
        return string.Join('\n', names);

        void Collect(SceneObject one, string above)
        {
            var path = $"{above}/{one.Name}";
            names.Add($"{path} {string.Join(' ', one.Components.Select(component => component.GetType().Name).Order())}");
            foreach (var child in one.Children) Collect(child, path);
        }
    }

    private void Enter()
    {
        Until(() => SceneId == "DefaultScene");
        Runtime.Run(2, 1 / 60.0);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_restart_and_a_reconnect_leave_nothing_behind()
    {
        StartRealm();
        Enter();
        var living = Living();
        var data = DataManager.Instance;

        GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
        Until(() => SceneId != "DefaultScene");
        Enter();
        Assert.Same(data, DataManager.Instance);
        Assert.Equal(living, Living());

        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => SceneId != "DefaultScene");
        Enter();
        Assert.NotSame(data, DataManager.Instance);
        Assert.Equal(living, Living());
    }
}
