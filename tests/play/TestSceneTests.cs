/*
 * Runs the developers' scenes for troops, effects, the commander and tiles, and works them as a
 * developer would. `SceneTest` opens the scene through the base constructor and gathers errors
 * from the log. Most tests close with `End`, which takes a last picture and fails if an error was
 * gathered until then.
 */
using System.Numerics;
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>A scene for developers, which runs without a server and logs no error.</summary>
public abstract class SceneTest : PlayTest
{
    private readonly List<string> _errors = [];

    protected SceneTest(string scene)
        : base(scene) =>
        Log.Written.Listen(line =>
        {
            if (line.Level >= LogLevel.Error)
                _errors.Add(line.Text);
        });

    /// <summary>
    /// The picture comes before the check, so it is there to look at even when errors make the test
    /// fail.
    /// </summary>
    protected void End(string picture)
    {
        Picture($"tools/{picture}");
        Assert.Equal([], _errors);
    }
}

public sealed class TroopSceneTests() : SceneTest("TestTroops")
{
    [Fact]
    public void Troops_meet_in_pairs_and_cast_skills()
    {
        Until(() => Seen("TroopTest") is not null);
        var troops = Find("TroopTest").FindAllBelow<TroopLight>().ToArray();
        // This holds for an empty array too; the troops read by index below make sure that there
        // are at least four.
        Until(() => Array.TrueForAll(troops, troop => troop.CurrentState == TroopState.Attacking));
        Assert.InRange(Vector2.Distance(troops[0].Position, troops[3].Position), 2, 30);
        Until(() => Seen("SkillFire") is not null);
        Wait(0.5);
        End("troops");
    }
}

public sealed class EffectSceneTests() : SceneTest("TestEffect")
{
    [Fact]
    public void Gold_flies_to_its_counter()
    {
        Until(() => Seen("EffectTest") is not null);
        Wait(2.5);
        End("effect");
    }
}

public sealed class CommanderTestSceneTests() : SceneTest("TestCommander")
{
    [Fact]
    public void A_drag_turns_the_commander_and_a_tap_makes_it_speak_unless_touches_are_blocked()
    {
        Until(() => Seen("CommanderTest") is not null);
        var scene = Find("CommanderTest");
        var (stage, input) = (scene.FindBelow<CommanderScene3DFullBehaviour>()!, scene.Find<InputManager_CommanderSceneTest>()!);
        Wait(10);
        // The same drag is made twice. Blocked, it must leave the angle at 0; unblocked, it must
        // bring the stage to -180.
        input.Block(EInputBlockReason.Tutorial);
        Drag(new Vector2(600, 360), new Vector2(170, 0));
        Assert.Equal(0, stage.Angle);

        input.Unblock(EInputBlockReason.Tutorial);
        Drag(new Vector2(600, 360), new Vector2(170, 0));
        Until(() => stage.Angle == -180);
        // A drag alone must not make the commander speak; only the tap that follows may.
        Assert.Null(Seen("Speech"));
        Tap(new Vector2(600, 360));
        Until(() => Seen("Speech") is not null);
        Wait(0.3);
        End("commander");
        Until(() => Seen("Speech") is null);
    }
}

public sealed class TileSceneTests() : SceneTest("TestTiles")
{
    [Fact]
    public void What_is_painted_is_seen_in_the_world_also_after_a_first_look()
    {
        Wait(0.2);
        var slots = Find("slots").Children.ToArray();
        Assert.Equal(12, slots.Length);
        Tap(PlaceOf(slots[0]));
        Press("GridOrWorld");
        Assert.Equal(["Meadow"], Tiles());

        Press("GridOrWorld");
        // Back in the grid another tile is chosen. Slot 0 is painted over and slot 4 is new, so
        // the world must show two Snowfields and no Meadow.
        Press("PreviousTile");
        Tap(PlaceOf(slots[0]));
        Tap(PlaceOf(slots[4]));
        Picture("tools/tile-editor");
        Press("GridOrWorld");
        Assert.Equal(["Snowfield", "Snowfield"], Tiles());
        Press("ShowTemplate");
        Assert.Contains(Runtime.Scenes.Active.Roots, root => root.Name == "WoodOak");
        End("tiles");

        string[] Tiles() => [.. Enumerable.Select(Find("tiles").Children, tile => tile.Name)];
    }

    /// <summary>
    /// At x = 1, a height of 0.2 still lies in cell (1, 0), while 0.5 has crossed into (2, 1):
    /// straight up, both numbers grow by one. The point (0, -0.5) belongs to (0, 0).
    /// </summary>
    [Theory]
    [InlineData(1, 0, 1, 0), InlineData(0, -0.5, 0, 0), InlineData(1, 0.2, 1, 0), InlineData(1, 0.5, 2, 1)]
    public void A_diamond_is_found_from_its_lower_corner(float x, float y, int cellX, int cellY) =>
        Assert.Equal((cellX, cellY), new SceneObject("grid").Add<GridTest>().WorldPositionToGridPosition(new Vector3(x, y, 0)));
}
