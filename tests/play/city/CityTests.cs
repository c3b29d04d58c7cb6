/*
 * Plays with the city through real finger positions and checks the outcome as well as taking
 * pictures. CityTestBase supplies the login and turns village objects into screen points, which
 * the tests in CityTests tap and drag. One test selects and moves a building and then taps the
 * wall, and the other flies the camera to a neighbour and away again. Both call Enter first,
 * because buildings and camera positions are read from the initialized village.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The player's city in a real window, beside a realm in the same process.</summary>
public abstract class CityTestBase : GameTest
{
    protected static Building Of(EBuildingType type) => VillageManager.Instance.GetMyBuilding(type)!;

    /// <summary>
    /// Projects the object's spot on the ground, at height zero, so the result holds only for the
    /// camera's present view.
    /// </summary>
    protected static Vector2 PlaceOf(VillageObject one) =>
        CameraManager.Instance.FieldToScreenPoint(new Vector3(one.GetWorldPosition(), 0));

    /// <summary>Logs in, until the camera stands at the city.</summary>
    protected void Enter()
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Wait(1);
    }
}

public sealed class CityTests : CityTestBase
{
    [Fact]
    public void After_the_login_stands_the_city()
    {
        Enter();
        Picture("city");

        var barracks = Of(EBuildingType.InfantryTraining);
        Tap(PlaceOf(barracks));
        Wait(0.6);
        Assert.True(barracks.IsSelected);
        Picture("city-selected");

        // To free ground, by way of a place that is taken.
        var (from, old) = (PlaceOf(barracks), barracks.GridPosition);
        // The tiler is asked for a cell that fits the building's size, with (4, -8) as the
        // starting point, so the test does not rely on one particular cell being empty.
        var free = VillageManager.Instance.Tiler!.FindEmptyGridPosition(barracks.Size, 4, -8);
        // The offset runs from the building's present position to the free cell. Added to the
        // ground point under the finger, it moves the finger as far as the building has to go.
        var way = VillageManager.Instance.Tiler.GridPositionToWorldPosition(free) - barracks.Owner.Position;
        var to = CameraManager.Instance.FieldToScreenPoint(new Vector3(barracks.GetWorldPosition(), 0) + way);
        Fingers.Down(from);
        // The finger covers the way in twentieths, with a game step before each: i = 10 is
        // halfway, and i = 20 is exactly on the storehouse.
        for (var i = 1; i <= 20; i++)
        {
            Runtime.Step();
            Fingers.Move(Vector2.Lerp(from, PlaceOf(Of(EBuildingType.Storehouse)), i / 20f));
        }
        Wait(0.2);
        Picture("city-taken");
        for (var i = 1; i <= 20; i++)
        {
            Runtime.Step();
            Fingers.Move(Vector2.Lerp(PlaceOf(Of(EBuildingType.Storehouse)), to, i / 20f));
        }
        Wait(0.2);
        Picture("city-free");
        // Read while the finger is still down, since this is the cell the drag proposes. After the
        // release the building must stand on it, and not on its old cell.
        var dropped = barracks.GetMoveGridPosition();
        Fingers.Up();
        Wait(1);
        Assert.NotEqual(old, barracks.GridPosition);
        Assert.Equal(dropped, barracks.GridPosition);
        Picture("city-moved");

        // The wall is touched where it stands.
        var wall = CameraManager.Instance.FieldToScreenPoint(
            VillageManager.Instance.MyVillagePosition + GridPosition.GridPositionToLocalPosition(-5, -9)
        );
        Tap(wall);
        Wait(0.5);
        Assert.True(Of(EBuildingType.Wall).IsSelected);
        Picture("city-wall");
    }

    [Fact]
    public void A_neighbour_is_visited()
    {
        Enter();
        var home = CameraManager.Instance.ViewPointOnField;
        // The player's own city and those below temple level 2 count as infinitely far rather than
        // being filtered out, so they are chosen only if there is nothing else.
        var neighbour = FieldObjectContextManager
            .Instance.FieldObjects.OfType<FieldObjectCity>()
            .MinBy(one => one.IsMyCity || one.TempleLevel < 2 ? float.MaxValue : Vector2.Distance(one.Position, home))!;
        CameraManager.Instance.SetViewPointOnField(neighbour.Position);
        CameraManager.Instance.DistanceFromViewPoint = 120;
        // The camera's move only starts the visit. The town can be read once the viewed city is
        // somebody else's village and is initialized.
        Until(static () => CameraManager.Instance.CurrentViewCity.CurrentValue is Village { IsMyVillage: false, IsInitialize: true });
        Wait(0.5);
        Picture("visit");
        var town = (Village)CameraManager.Instance.CurrentViewCity.CurrentValue!;
        // Without decorations the sum below would not show that they are built too. With 10
        // buildings and 5 decorations, the tiler must hold 15 objects.
        Assert.NotEmpty(town.Data.Decorations.Layout());
        Assert.Equal(
            town.Data.VillageEntireBuildingsData.Count() + town.Data.Decorations.Layout().Count(),
            town.Tiler.WholeVillageObjects.Count
        );

        // The nearest neighbour lives within sight of home, so the way leads past it.
        CameraManager.Instance.SetViewPointOnField(home + (home - neighbour.Position) / 4);
        // Leaving must also dispose of the visited village, not merely hide it.
        Until(() => !town.IsAlive());
    }
}
