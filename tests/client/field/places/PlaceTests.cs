/*
 * Runs the whole game beside a realm and checks how places on the field follow the realm's state.
 * The constructor starts both, enters and sets the camera distance. Most tests then change
 * something by Cheat, a search or a record and let Until run the game until the client shows it,
 * because the effect comes some time later. The two tests of the gathering estimate instead feed
 * FieldObjectGatherUpdater directly and pass it the time, so they need no waiting.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests conquered buildings, memorials, gathering and the search for targets, in the whole game beside a realm.</summary>
public sealed class PlaceTests : BootTest
{
    public PlaceTests()
    {
        StartGame();
        StartRealm();
        Enter();
        CameraManager.Instance.DistanceFromViewPoint = 600;
        Runtime.Run(1, 0.1);
    }

    private static FieldObjectContextManager Objects => FieldObjectContextManager.Instance;
    private static Vector2 Home => MyCharacterContextManager.Instance.CityPosition;

    [Fact]
    public void A_crack_follows_its_states_and_its_land_follows_its_holder()
    {
        Cheat("FogAllClear");
        // Takes the crack spot nearest to the city, so the test does not depend on where the city
        // was placed.
        var place = FieldMapResource
            .GetStaticSpotGroupNode(EFieldObjectType.Crack)!
            .SpotDataList.Select(spot => new Vector2(spot.Position.X, spot.Position.Y))
            .MinBy(spot => Vector2.Distance(spot, Home));
        // The city lands beside the crack, 120 away along x, so its Y equals that of the spot. The
        // command gets whole numbers, and the exact comparison below therefore needs a spot whose
        // Y has no fraction.
        Cheat("CityMove", $"{(int)place.X + 120} {(int)place.Y}");
        Until(() => Home.Y == place.Y && !FieldObjectConstructionManager.Instance.IsMyCityTeleporting);
        // The crack becomes an object only when the camera looks at its place, hence the jump
        // before the wait.
        CameraManager.Instance.SetViewPointOnField(place, teleport: true);
        Until(() => Crack() is not null);

        Cheat("OccupiedBuildingState", "OpenWait");
        Until(() => Crack()!.BuildingState == EOccupiedBuildingState.OpenWait);
        Assert.Equal("FailedOccupiedBuildingProtect", Crack()!.GetAttackRefusal(isRally: false)?.ToastId);
        Assert.True(Crack()!.GetNextStateDateTime() > TimeUtil.Now);

        Cheat("OccupiedBuildingTaken");
        Until(() => Crack()!.BuildingState == EOccupiedBuildingState.Closed);
        Assert.NotEqual(0, Crack()!.AllianceId);
        // The land is kept apart from the building and may follow later, so it gets its own wait.
        // The pattern also lets the wait go on while no territory is known at the place.
        Until(() => TerrainManager.Instance.GetOriginTerritory(place) is { } cell && cell.OwnAllianceId == Crack()!.AllianceId);

        // Looks the building up anew on each call, because it is missing until it comes into view
        // and a new record can replace the object.
        FieldObjectOccupiedBuilding? Crack() =>
            Objects.FieldObjects.OfType<FieldObjectOccupiedBuilding>().FirstOrDefault(one => one.GetWorldPosition() == place);
    }

    [Fact]
    public void A_memorial_takes_its_new_state_and_never_enters_the_register_of_objects()
    {
        var nearest = MemorialManager.Instance.Memorials.MinBy(one => Vector2.Distance(one.GetWorldPosition(), Home))!;
        CameraManager.Instance.SetViewPointOnField(nearest.GetWorldPosition(), teleport: true);
        Runtime.Run(1, 1 / 30d);
        Cheat("MemorialState", "Active");
        Until(() => nearest.State == EMemorialState.Active);
        // Runs on after the new state has arrived, so that a memorial wrongly entered in the
        // register would have time to show up.
        Runtime.Run(3, 1 / 30d);
        Assert.DoesNotContain(Objects.FieldObjects, one => one is FieldObjectMemorial);
    }

    [Fact]
    public void A_search_finds_its_level_even_where_none_stood()
    {
        var row = FieldSearchRows.GetLevels(EFieldSearchType.Woodland)[^1];
        FieldObjectManager.Instance.Search(row).Forget();
        // The list is fetched while the search is still running, so the wait below relies on the
        // results being added to this same list.
        var finds = FieldObjectManager.Instance.LatestFieldSearchInfo.SearchResultList;
        // A find alone is not enough: the level can be read only once the object itself has been
        // created.
        Until(() => finds.Count > 0 && FieldObjectManager.Instance.GetFieldObject(finds[0].objectId) is not null);
        Assert.Equal(row.Level, Objects.GetFieldObject(finds[0].objectId)!.GetLevel());
    }

    [Fact]
    public void The_estimate_of_gathering_stays_within_the_load_and_the_deposit()
    {
        using var updater = new FieldObjectGatherUpdater();
        // One row for each type of deposit is enough, as the estimate must hold for all types
        // alike.
        var rows = DataContext.Tables.FieldObjectGatherLevel.DataList.DistinctBy(static row => row.GatherObjectType);
        foreach (var row in rows)
        {
            var now = TimeUtil.Now;
            // One unit a second for 30 seconds fills the load of 30 exactly and empties the
            // deposit of 30.
            var work = new GatherData
            {
                startTime = now,
                endTime = now.AddSeconds(30),
                speedUpGathering = 1,
                maxLoadAmount = 30,
            };
            updater.UpdateData(
                1,
                new()
                {
                    balance = 30,
                    levelTemplateId = row.TemplateId,
                    gathererCharacterName = "Ada",
                    gatherData = work,
                }
            );
            // After 10.5 seconds 10.5 units are reckoned. Only whole ones count, so 10 are loaded
            // and 30 - 10 = 20 remain.
            updater.Update(now.AddSeconds(10.5));
            Assert.Equal((10, 20), (updater.CurrentLoadAmount, updater.CurrentBalanceAmount));
            // An hour would give 3600 units; the load stops at 30 and the balance at 0.
            updater.Update(now.AddHours(1));
            Assert.Equal((30, 0), (updater.CurrentLoadAmount, updater.CurrentBalanceAmount));
        }
        // With level id -1 and empty gathering data there is nothing to reckon: the balance of 7
        // is shown as given and the progress is 0.
        updater.UpdateData(
            1,
            new()
            {
                balance = 7,
                levelTemplateId = -1,
                gathererCharacterName = "Ada",
                gatherData = new(),
            }
        );
        Assert.Equal((7, 0f), (updater.CurrentBalanceAmount, updater.ProgressRatio));
    }

    [Fact]
    public void The_next_gem_is_due_when_the_countdown_ends_also_with_a_bonus()
    {
        // One gem in 30 seconds with 5 percent more speed, which makes about 28.6 seconds for each
        // gem.
        const double Speed = 1.05 / 30;
        using var updater = new FieldObjectGatherUpdater();
        var row = DataContext.Tables.FieldObjectGatherLevel.DataList.First(static row =>
            row.GatherObjectType == EGatherObjectType.GemMine
        )!;
        var now = TimeUtil.Now;
        // The start lies 20.5 gems back, about 586 seconds, so 20 are complete and the next is
        // half done.
        var work = new GatherData
        {
            amount = 20,
            startTime = now.AddSeconds(-20.5 / Speed),
            speedUpGathering = Speed,
            maxLoadAmount = 50,
        };
        updater.UpdateData(
            1,
            new()
            {
                balance = 30,
                levelTemplateId = row.TemplateId,
                gathererCharacterName = "Ada",
                gatherData = work,
            }
        );
        // EndDate is the moment of the next gem, not of the full load: half a gem is left, 0.5 /
        // 0.035, or about 14.3 seconds.
        Assert.Equal(0.5 / Speed, (updater.EndDate - now).TotalSeconds, tolerance: 0.1);
        // One second early the sum is about 20.97, which still counts as 20. The tenth of a second
        // added afterwards carries it safely past 21 in spite of rounding.
        updater.Update(updater.EndDate.AddSeconds(-1));
        Assert.Equal(20, updater.CurrentLoadAmount);
        updater.Update(updater.EndDate.AddSeconds(0.1));
        Assert.Equal(21, updater.CurrentLoadAmount);
    }

    [Fact]
    public void Scouts_carriages_and_rallies_come_into_view_and_leave_it()
    {
        var place = Home + new Vector2(25, 0);
        // At speed 1 the way of 40 takes 40 seconds.
        var move = Records.Move(1, place, place + new Vector2(40, 0));
        var rally = new RallyObjectData
        {
            type = EFieldObjectType.RallyTroop,
            state = ERallyStateType.Move,
            troopData = new()
            {
                moveData = move,
                targetRelationData = new(),
                soldierData = [new() { templateId = 1, amount = 500 }],
            },
        };
        FieldObjectData[] records =
        [
            new ScoutObjectData { type = EFieldObjectType.Scout, moveData = move },
            new AssistCarriageObjectData { type = EFieldObjectType.AssistCarriage, moveData = move },
            rally,
        ];
        // Fills in what the three records have in common. The number gives each its own id from
        // 900000 upwards.
        foreach (var (number, record) in records.Index())
        {
            (record.objectId, record.position, record.battleData) = (900_000 + number, place, new());
            Objects.CreateFieldObject(record, isFieldSpawnInView: false);
            // CreateFieldObject is called on the context manager, while the object is looked for
            // in FieldObjectManager, where it turns up and disappears only as the game runs. Both
            // directions are therefore waited for.
            Until(() => FieldObjectManager.Instance.GetFieldObject(record.objectId) is not null, what: record.type.ToString());
            Objects.DestroyFieldObject(record.objectId, EDestroyReason.OutOfViewSync);
            Until(() => FieldObjectManager.Instance.GetFieldObject(record.objectId) is null);
        }
    }
}
