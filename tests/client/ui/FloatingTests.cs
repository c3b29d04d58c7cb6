/*
 * Checks the tags that float on the screen over objects of the field. The constructor registers
 * tag templates and a table that ties tag ids to a template and to the triggers that open and
 * close them, and then sets up the camera. A test puts a `Tower` into the field, sends a trigger
 * for it through `Tell`, and reads the place, canvas or activity of the tag that comes back.
 * Triggers take effect only over the next frames, so the number of steps between them matters.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using R3;
using Xunit;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Tests;

public class WitnessFloating : UIFloatingTypeBase<FloatingTests.Tower>
{
    public static int Filled;

    protected override void UpdateProperty() => Filled++;

    /// <summary>
    /// The pattern also fails when `Floatable` is null, so a tag without a tower does not count as
    /// wanted.
    /// </summary>
    protected override bool CheckActive() => Floatable is { Wants: true };
}

public class FloatingTests : UITest
{
    /// <summary>
    /// The target of the tags. Its members are switches for the tests: `Seen` reports its changes
    /// by itself, while the plain fields are read only when a tag asks for them.
    /// </summary>
    public sealed class Tower : Component, IFloatable
    {
        public bool Wants = true;
        public ReactiveProperty<bool> Seen { get; } = new(true);

        public ICameraFocusable? Enemy;

        /// <summary>
        /// While this is null, the tag hangs on the tower's own object. Setting it separates the
        /// place of the tag from the place of the marker.
        /// </summary>
        public SceneObject? TagPoint;

        public SceneObject GetTargetTransform() => TagPoint ?? Owner;

        public ICameraFocusable? GetDirectionTarget() => Enemy;

        public ReadOnlyReactiveProperty<bool> OnActiveChanged => Seen;
    }

    private static UIFloatingManager Floatings => UIFloatingManager.Instance;
    private static UIFloatingEventControl Control => Floatings.FloatingEventControl;

    public FloatingTests()
    {
        Template("Tag", """<WitnessFloating size="60 20"><Label id="name" size="60 20" Text="Tower" /></WitnessFloating>""");
        Template("Near", """<WitnessFloating size="60 20" _visibleLODs="LOD1, LOD2, LOD3, LOD4, LOD5" />""");
        // The order of the two pictures matters, because the test of the direction takes them by
        // index: the line is child 0 and the moving part is child 1.
        Template(
            "Pointer",
            """
            <WitnessFloating size="60 20" _directionType="Reverse" _directionMoveContent="part" _directionPositionDistance="30" _defaultPosition="0 5" _followLine="line">
              <Picture id="line" size="4 4" /><Picture id="part" size="10 10" at="0 5" />
            </WitnessFloating>
            """
        );
        Template("CameraManagerObject", File.ReadAllText(Path.Combine(Content, "templates/field/CameraManagerObject.xml")));
        Settings<CameraSettingResource>();
        Settings<LODViewResource>();
        // A condition may follow the trigger's name after a colon, as in `BattleText: !IsCity`.
        // Several rows share the template "Tag", so a test has to look a tag up by the row's key
        // and not by its template.
        Settings<UIFloatingResource>(
            """
            <UIFloatingResource>
              <Value of="_floatingUIDataMap">
                <Item key="CityNameTag" _assetAddress="Tag" SortingOrder="30" OpenEvent="CitySpawn" CloseEvent="CityDespawn" />
                <Item key="CityBattlePortrait" _assetAddress="Near" OpenEvent="CityUpdate: LOD1..LOD5 | IsCity" Duration="2" IgnoreFloatableActiveChange="true" />
                <Item key="TroopBalloon" _assetAddress="Pointer" OpenEvent="TroopSelect" />
                <Item key="BattleText" _assetAddress="Tag" OpenEvent="BattleText: !IsCity" />
                <Item key="FilterMapTag" _assetAddress="Tag" TargetCanvas="OnTheFog_WhenFogCleared" OpenEvent="FilterMapPassSpawn" />
              </Value>
            </UIFloatingResource>
            """
        );
        // Runs after the camera's template and settings have been registered, and before `Look`
        // moves the camera on that field.
        CameraManager.Instance.ChangeField(new FieldChangeCameraDataBase(EClientFieldType.Kingdom, true, true));
        Look(400);
    }

    /// <summary>
    /// Looks at (4000, 4000), where `Put` places a tower by default, so such a tower is in the
    /// middle of the screen. The three steps let the tags follow before a test reads them.
    /// </summary>
    private void Look(float distance)
    {
        CameraManager.Instance.DistanceFromViewPoint = distance;
        CameraManager.Instance.SetViewPointOnField(new Vector2(4000, 4000), teleport: true);
        Runtime.Step(3);
    }

    private static Tower Put(float x = 4000, float y = 4000)
    {
        var one = new SceneObject("Tower") { Position = new Vector3(x, y, 0) };
        return one.Add<Tower>();
    }

    /// <summary>
    /// Returns null if the trigger opened nothing or closed the tag, and the tests use that as a
    /// result. `id` has to name the row that reacts to the trigger, since only that tag is looked
    /// up.
    /// </summary>
    private UIFloatingBase? Tell(EFloatingEventTriggerType what, Tower tower, EFloatingId id = EFloatingId.CityNameTag)
    {
        Control.ExecuteTrigger(what, tower);
        Runtime.Step(2);
        return Floatings.GetFloating(tower, id);
    }

    [Fact]
    public void Rows_say_what_opens_and_closes_it_and_it_stays_over_its_target()
    {
        var tower = Put();
        var tag = Tell(CitySpawn, tower)!;
        Assert.Equal(new Vector2(640, 360), tag.Owner.MakeRect().OnScreen.Centre);
        // A second opening trigger for the same target gives the tag that is already there, not
        // another one.
        Assert.Same(tag, Tell(CitySpawn, tower));
        Assert.Equal("SortingOrder : 30", tag.Owner.Parent!.Name);
        tower.Owner.Position += new Vector3(10, 0, 0);
        Runtime.Step();
        // The tag sits on whole units, so the projected place has to be rounded before the two are
        // compared.
        Assert.Equal(MathF.Round(CameraManager.Instance.FieldToScreenPoint(tower.Owner.Position).X), tag.Owner.Position.X);
        Assert.Null(Tell(CityDespawn, tower));
        Assert.Empty(Floatings.GetFloatings(tower));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void What_closes_it_also_stops_what_is_about_to_open()
    {
        var tower = Put();
        // No frame passes before the closing trigger, so the tag is still about to open when it is
        // told to close.
        Control.ExecuteTrigger(CitySpawn, tower);
        Assert.Null(Tell(CityDespawn, tower));
        Control.ExecuteTrigger(CitySpawn, tower);
        tower.Owner.Destroy();
        Runtime.Step(3);
        // Searches by id alone, because a tag that opened late would belong to a target that no
        // longer exists.
        Assert.Null(Floatings.GetFloating(EFloatingId.CityNameTag));
    }

    /// <summary>
    /// On the plan of the world a tag hangs hundreds of units below its marker. The fog at the marker counts, not the fog at the tag.
    /// </summary>
    [Fact]
    public void It_lies_over_the_fog_where_that_has_gone_from_its_target()
    {
        var tower = Put();
        tower.TagPoint = new SceneObject("tag") { Position = new Vector3(4000, 3700, 0) };
        var tag = Tell(FilterMapPassSpawn, tower, EFloatingId.FilterMapTag)!;
        // The row asks for the canvas over the fog, but the tag starts under it, since nothing has
        // been uncovered yet.
        Assert.Equal(EFloatingTargetCanvas.UnderTheFog_Default, tag.CurrentTargetCanvas);
        // Only the cell at the marker is uncovered. The tag hangs 300 units lower, so a check of
        // its own place would leave it under the fog.
        FogManager.Instance.FogData.Uncover(FogData.IndexAt(new Vector2(4000, 4000)));
        Look(500);
        Assert.Equal(EFloatingTargetCanvas.OnTheFog_WhenFogCleared, tag.CurrentTargetCanvas);
    }

    [Fact]
    public void It_is_hidden_with_its_target_and_goes_with_it()
    {
        var tower = Put();
        var tag = Tell(CitySpawn, tower)!;
        // No step follows: the tag has to react to the change itself and not in the next frame.
        tower.Seen.Value = false;
        Assert.False(tag.Owner.Active);
        tower.Seen.Value = true;
        Assert.True(tag.Owner.Active);
        tower.Wants = false;
        // `Wants` is a plain field that tells nobody of a change, so the tag has to be made to ask
        // `CheckActive` again.
        tag.UpdateActive();
        Assert.False(tag.Owner.Active);
        tower.Owner.Destroy();
        Runtime.Step(2);
        Assert.Null(Floatings.GetFloating(EFloatingId.CityNameTag));
    }

    [Fact]
    public void Levels_hide_it_and_show_it_again_and_it_ends_after_its_time()
    {
        var tower = Put();
        // The first list of conditions holds. The second list is about another moment.
        var near = Tell(CityUpdate, tower, EFloatingId.CityBattlePortrait)!;
        Assert.True(near.Owner.Active);
        // This distance lies outside the levels that the template lists. The tag becomes inactive
        // but is not closed, so coming back shows the same object.
        Look(3000);
        Assert.False(near.Owner.Active);
        Look(400);
        Assert.True(near.Owner.Active);
        // The row ignores changes of the target's activity, so the tag stays although the tower is
        // no longer seen.
        tower.Seen.Value = false;
        Assert.True(near.Owner.Active);
        Runtime.Run(2, 0.1);
        Assert.Null(Floatings.GetFloating(tower, EFloatingId.CityBattlePortrait));
        // The condition `!IsCity` does not hold for this tower, so the trigger opens nothing.
        Assert.Null(Tell(BattleText, tower, EFloatingId.BattleText));
    }

    [Fact]
    public void A_part_of_it_points_away_from_the_enemy()
    {
        var tower = Put();
        var parts = Tell(TroopSelect, tower, EFloatingId.TroopBalloon)!.Owner.Children;
        var (line, part) = (parts[0], parts[1].Rect!);
        Assert.Equal((new Vector2(0, 5), false), (part.Offset, line.Active));
        tower.Enemy = new CameraShortcutByServerData(CameraActionTargetType.City, 1, new Vector2(4010, 4000), EFieldObjectType.City);
        Runtime.Step();
        // The enemy stands 10 units to the right and the direction is reversed, so the part goes
        // 30 to the left, to (-30, 0). The line is shown and becomes as long as that distance.
        Assert.Equal((new Vector2(-30, 0), 30, true), (part.Offset, line.Rect!.Height, line.Active));
        tower.Enemy = null;
        Runtime.Step();
        Assert.Equal((new Vector2(0, 5), false), (part.Offset, line.Active));
    }

    [Fact]
    public void Two_hundred_follow_the_camera_and_leave_no_garbage()
    {
        // Spreads the towers over x from 3990 to 4009 and y from 3995 to just under 4005, close
        // around the view point.
        for (var i = 0; i < 200; i++)
            Control.ExecuteTrigger(CitySpawn, Put(3990 + i % 20, 3995 + i / 20f));
        Runtime.RunUntil(() => Floatings.GetFloatings(EFloatingId.CityNameTag).Count() == 200, 5);
        // A first pass lets whatever is created once come into being, so that the second pass
        // measures only what moving costs in each frame.
        Move(4000);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Move(4006);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Move(float from)
        {
            for (var i = 0; i < 60; i++)
            {
                CameraManager.Instance.SetViewPointOnField(new Vector2(from + i / 10f, 4000));
                Runtime.Step();
            }
        }
    }
}
