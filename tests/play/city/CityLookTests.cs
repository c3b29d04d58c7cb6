/*
 * Photographs the city at chosen ages, hours and distances for people to judge by eye. The nested
 * classes pick the kind of player through the constructor flags, and their tests share the helpers
 * here. Enter brings the game to a calm noon city, EnterCityOfLevel restarts into a city of
 * another temple level and enters again, and Show lets time pass before taking a named picture.
 * The hour and the camera distance stay as last set, so the order of steps within a test decides
 * what the later pictures look like.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The pictures by which the city's look is judged. They are all named `look-city-...`.</summary>
public abstract class CityLookTests(bool grown = false, bool hasTutorial = false) : GameTest(grown, hasTutorial)
{
    /// <summary>
    /// Hours are places in the sky's day cycle, handed to FixedSampleValue by SetHour, and not
    /// clock times.
    /// </summary>
    private const float Noon = 0.37f;
    private const float Dusk = 0.68f;
    private const float Midnight = 0.87f;

    private static Building Of(EBuildingType type) => VillageManager.Instance.GetMyBuilding(type)!;

    /// <summary>
    /// Waits until the village is ready, since SetHour and the tiler need its scene. Windows are
    /// closed last, once the tiler has let go of the player's attention.
    /// </summary>
    private void Enter()
    {
        Until(static () => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        SetHour(Noon);
        Runtime.Run(6, 0.1);
        Until(static () => !VillageManager.Instance.Tiler!.HoldsAttention);
        UIManager.Instance.CloseAll();
        Runtime.Run(1, 0.1);
    }

    private void EnterCityOfLevel(int templeLevel)
    {
        Cheat("CityPreset", $"{templeLevel}");
        // Kept before the restart, because IsCreated alone could still be answered by the old
        // manager. The wait below ends only when a different instance is there.
        var before = VillageManager.Instance;
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => VillageManager.IsCreated && VillageManager.Instance != before, 60);
        // The restarted game needs its hour fixed and its windows closed anew, so the whole entry
        // is run again.
        Enter();
    }

    /// <summary>
    /// Looks the sky up afresh on each call, so it also works after a restart. First throws if no
    /// loaded scene holds a FieldEnvironment.
    /// </summary>
    private void SetHour(float placeInCycle)
    {
        var sky = Runtime.Scenes.All.SelectMany(scene => scene.Roots).SelectMany(root => root.FindAllBelow<FieldEnvironment>()).First();
        sky.SampleMode = FieldEnvironment.AmbientColorSampleMode.Fixed;
        sky.FixedSampleValue = placeInCycle;
    }

    /// <summary>
    /// The default delay lets the view settle. Callers pass a shorter one to catch a passing
    /// moment, such as 0.45 for the finished level, or a longer one to let work or fire develop.
    /// </summary>
    private void Show(string name, double afterSeconds = 1.2)
    {
        Runtime.Run(afterSeconds, 0.05);
        Picture($"look-city-{name}");
    }

    // As if a finger had dragged it there.
    private void Move(EBuildingType type, int x, int y)
    {
        var (tiler, building) = (VillageManager.Instance.Tiler!, Of(type));
        tiler.OnSelect(building, force: true);
        // The drag is first reported at the building's own position, so that the next call is a
        // movement from there to the target cell.
        tiler.OnMoving(building, building.Owner.Position);
        tiler.OnMoving(building, tiler.GridPositionToWorldPosition(new GridPosition(x, y)));
        tiler.OnMovingEnd(building);
        // The move is asked for and answered later. Unselecting waits until the request is no
        // longer pending.
        Until(() => !building.IsMoveAsked);
        tiler.UnselectBuilding();
    }

    public sealed class Newcomer() : CityLookTests(hasTutorial: true)
    {
        [Fact]
        public void The_first_screen_after_the_tutorial()
        {
            Until(static () => UISceneManager.IsCreated && UISceneManager.Instance.CurrentUIScene is UIHUD, 60);
            // Force is the loop's condition, so it is read only after the tutorial has reached its
            // first order.
            Until(static () => ForcedTutorialManager.Instance.CurrentOrder > 0);
            // Plays the tutorial by tapping whatever it points at. The bound is 700 rounds of 0.3,
            // or 210 in all, so a tutorial that gets stuck ends in the failed assertion below
            // instead of an endless loop.
            for (var step = 0; step < 700 && ForcedTutorialManager.Instance.Force; step++)
            {
                Runtime.Run(0.3, 0.1);
                var ui = UIManager.Instance;
                // The cases are tried in order: confirming a placement comes first, then the
                // guide's target, then a tap in the middle of the screen for a text that can be
                // skipped. If none fits, the round only lets time pass.
                if (ForcedTutorialManager.IsPlacing && Seen("ConfirmPlace") is { ActiveInTree: true } tick)
                    Tap(PlaceOf(tick));
                else if (ui.GuideCanvas.Owner.FindAllBelow<UIGuideHolder>().FirstOrDefault()?.GuideEffect is { } pointedAt)
                    Tap(PlaceOf(pointedAt.Owner));
                else if (ui.TutorialCanvas.Owner.FindAllBelow<UITutorial>().FirstOrDefault() is { CanSkip: true })
                    Tap(Screen.Size / 2);
            }
            Assert.False(ForcedTutorialManager.Instance.Force);
            Enter();
            Show("01-first-screen");
        }
    }

    public sealed class Young : CityLookTests
    {
        [Fact]
        public void Work_in_the_first_age_and_its_end()
        {
            Enter();
            Show("00-new-city");
            SetHour(Midnight);
            Show("08-night-young");
            SetHour(Noon);
            Move(EBuildingType.InfantryTraining, 4, -2);
            Show("16-lane-bends");
            Move(EBuildingType.InfantryTraining, 4, -4);
            Tap(Of(EBuildingType.Temple));
            Show("10-selected");
            Press("Upgrade");
            Runtime.Run(0.6, 0.1);
            Press("UpgradeNow");
            Show("12-under-work", 4);
            // The work has to end by itself here, and the next picture follows closely to catch
            // the moment of completion.
            Until(static () => VillageManager.MyVillageData.TempleLevel == 2, 200);
            Show("13-finished-level", 0.45);

            Runtime.Run(6, 0.1);
            // Whatever the new level has opened is closed first, so that the build menu can be
            // pressed.
            UIManager.Instance.CloseAll();
            Press("BuildMenu");
            Runtime.Run(0.6, 0.1);
            Press("Build_Quarry");
            Show("11-placing");
            Press("ConfirmPlace");
            Show("12-under-work-new", 2);

            EnterCityOfLevel(3);
            Show("02-age-1");
            Cheat("BuildingUpgradeByType", "Temple");
            Show("14-new-age-begins", 1.6);
            Until(() => Seen("newAge") is not null);
            Show("14-new-age", 1.2);
        }

        [Fact]
        public void The_middle_ages()
        {
            // The first city must be standing before EnterCityOfLevel, which remembers the present
            // manager to tell it from the next one.
            Enter();
            EnterCityOfLevel(5);
            Show("03-age-2");
            Move(EBuildingType.InfantryTraining, -1, -7);
            Show("16-street-bends");
            EnterCityOfLevel(9);
            Show("04-age-3");
            Cheat("CityRaid");
            Show("15-burning", 7);
        }

        [Fact]
        public void The_fourth_age()
        {
            Enter();
            EnterCityOfLevel(13);
            Show("05-age-4");
        }
    }

    public sealed class Grown() : CityLookTests(grown: true)
    {
        [Fact]
        public void By_day_and_by_night()
        {
            Enter();
            Show("06-age-5-grown");
            var tiler = VillageManager.Instance.Tiler!;
            // The mark must agree with the rule both ways: a building without a refusal bears it,
            // and one with a refusal does not.
            Assert.All(tiler.GetVillageObjects<Building>(), static one => Assert.Equal(one.UpgradeRefusal is null, one.BearsUpgradeMark));
            SetHour(Midnight);
            Show("09-night-grown");
            SetHour(Noon);
            Tap(Of(EBuildingType.InfantryTraining));
            Show("10-selected-grown");
            // Drops the selection made by the tap above, so that it does not show in the pictures
            // of the whole city.
            VillageManager.Instance.MyVillageUnselect();
            CameraManager.Instance.SetViewPointOnField(MathUtil.SwizzleXY(VillageManager.Instance.MyVillagePosition));
            CameraManager.Instance.DistanceFromViewPoint = 170;
            Show("07-grown-whole");
            SetHour(Dusk);
            Show("07-grown-whole-dusk");
            SetHour(Midnight);
            Show("07-grown-whole-night");
            SetHour(Noon);
            // Only the distance changes, from 170 to 45. The view point is still the village's
            // position set above.
            CameraManager.Instance.DistanceFromViewPoint = 45;
            Show("07-grown-near");
        }
    }
}
