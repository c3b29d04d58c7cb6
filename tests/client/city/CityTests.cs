/*
 * Checks the player's city beside a realm: dragging buildings and roads, messages about buildings,
 * the change between the city and its far picture as the camera moves, and the growth of the
 * ground. For each test of the first class the constructor loads settings, enters the city and
 * sets the camera. Drag then plays a finger's calls on the tiler, and a test steps the runtime
 * until IsMoveAsked is false, since the realm's answer arrives in later frames. Tests of moves
 * then compare the building's cell, its drawn position and the map of cells, which have to agree.
 * The second class checks the grid's arithmetic without entering a city.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Realm;
using Xunit;
using RealmCity = Realm.City;

namespace Verdanth.Tests;

using City = global::Realm.City;

/// <summary>Tests the city's buildings and camera beside a realm, without the game's interface.</summary>
public sealed class CityTests : NetworkTest
{
    public CityTests()
        : base(Verdanth.Game.ContentFolder)
    {
        // xUnit has no instance to dispose of when a constructor throws, so what the base
        // constructor set up is released here before the exception goes on.
        try
        {
            EnterCity();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    private void EnterCity()
    {
        // These settings are initialized by hand, and before Enter. Each asset is taken as
        // present, so a missing one ends the constructor with an exception.
        foreach (
            var settings in new[]
            {
                nameof(CameraSettingResource),
                nameof(LODViewResource),
                nameof(LogicalGridPositionData),
                nameof(VillageResource),
                nameof(BuildingResource),
            }
        )
            Assets.Get<AssetSingletonBase>(settings).Value!.Initialize();
        Enter();
        CameraManager.Instance.ChangeField(new FieldChangeCameraDataBase(EClientFieldType.Kingdom, isExistMyCity: true, useMapSync: false));
        CameraManager.Instance.SetViewPointOnField(MyCharacterContextManager.Instance.CityPosition, teleport: true);
        // At 120 the city itself is shown: a test below expects the city up to 240 and its picture
        // from 250 outwards. Each test therefore begins on the city's side of that border.
        CameraManager.Instance.DistanceFromViewPoint = 120;
        Runtime.Step(5);
    }

    private static VillageManager Villages => VillageManager.Instance;
    private static BuildingTiler Tiler => Villages.Tiler!;

    private static Building Find(EBuildingType type) => Tiler.GetBuilding(type)!;

    /// <summary>
    /// Looked up by the player's character id on each use, so that a test holds no map of its own.
    /// </summary>
    private static CityCells Cells => Villages.CellsOf(MyCharacterContextManager.Instance.CharacterId);

    /// <summary>
    /// A type without a row in the building table ends the test here with a null reference.
    /// </summary>
    private static int TemplateOf(EBuildingType type) => DataCenter.DataContext.Tables.BuildingBasic.GetDataNode(type)!.TemplateId;

    // Drags a building to a cell and lets it go.
    private static void Drag(VillageObject building, GridPosition to)
    {
        // Plays the calls of one gesture in order. The first OnMoving is at the building's present
        // place and the second at the target, so the whole distance is covered in one step. The
        // building stays selected afterwards, and a drop that finds no room is undone when
        // UnselectBuilding is called. No frame passes in here, so the caller has to step the
        // runtime to get the realm's answer.
        Tiler.OnSelect(building, force: true);
        Tiler.OnMoving(building, building.Owner.Position);
        Tiler.OnMoving(building, Tiler.GridPositionToWorldPosition(to));
        Tiler.OnMovingEnd(building);
    }

    /// <summary>
    /// Leaves out the size, so that a test can compare a place with a plain pair. X and Y name the
    /// building's lowest cell: a building of side 3 at (4, -9) covers x 4 to 6 and y -9 to -7.
    /// </summary>
    private static (int, int) Cell(VillageObject one) => (one.GridPosition.X, one.GridPosition.Y);

    [Fact]
    public void Streets_bend_around_a_building_and_no_new_one_stands_in_a_gates_way()
    {
        // The street to the gate runs along y = -1 and 0. At (4, -2) a building of side 3 covers x
        // 4 to 6 and y -2 to 0, so (5, 0) is lost while the gate's end at (8, 0) stays reachable
        // by a bend.
        var barracks = Find(EBuildingType.InfantryTraining);
        var streets = Villages.MyVillage!.Castle!.Streets;
        Runtime.Step(3);
        Assert.True(streets.IsStreet(5, 0));
        Drag(barracks, new GridPosition(4, -2));
        Assert.True(Runtime.RunUntil(() => !barracks.IsMoveAsked, 5));
        Runtime.Step(3);
        Assert.False(streets.IsStreet(5, 0));
        Assert.True(streets.IsStreet(8, 0));
        var gateway = new GridPosition(6, -2, barracks.Size);
        Drag(barracks, gateway);
        // The client refuses this drop by itself, so no request goes out and there is no answer to
        // wait for.
        Assert.False(barracks.IsMoveAsked);
        Assert.Equal((4, -2), Cell(barracks));
        // A city that was saved by an older version may have a building in the gateway.
        Cells.PutBuilding(barracks.GetObjectId(), gateway);
        // PutBuilding wrote to the cells directly, past the check that has just refused the drop.
        // The building now covers x 6 to 8, and with them the last cell before the gate.
        Runtime.Step(3);
        Assert.False(streets.IsStreet(8, 0));
    }

    [Fact]
    public void It_has_all_that_the_realm_knows_and_each_cell_belongs_to_one()
    {
        Assert.Equal(VillageManager.MyVillageData.VillageEntireBuildingsData.Count(), Tiler.WholeVillageObjects.Count);
        // Invisible objects count in the total above but are left out here. The wall is one of
        // them: it belongs to the city, yet has no visual.
        foreach (var building in Tiler.WholeVillageObjects.Where(one => !one.IsInvisible))
        {
            Assert.True(VillageManager.IsInTiler(building.GridPosition, EAge.AGE1));
            // Asking the map for every cell of every building also finds overlaps: a cell gives
            // back one object, so the second building on it would fail.
            Assert.All(building.GridPosition.Cells(), cell => Assert.Same(building, Cells.At(cell)));
        }
        Assert.True(Find(EBuildingType.Wall).IsInvisible);
        Assert.Null(Find(EBuildingType.Wall).Visual);
    }

    [Fact]
    public void A_building_moves_where_there_is_room_and_leaves_its_cells()
    {
        // The old place is taken before the drag and with its size, so that the last check covers
        // the whole square that was left and not just its lowest cell.
        var (barracks, old) = (Find(EBuildingType.InfantryTraining), Find(EBuildingType.InfantryTraining).GridPosition);
        Drag(barracks, new GridPosition(4, -9));
        Assert.True(Runtime.RunUntil(() => !barracks.IsMoveAsked, 5));
        Assert.Equal((4, -9), Cell(barracks));
        Assert.Equal(Tiler.GridPositionToWorldPosition(barracks.GridPosition), barracks.Owner.Position);
        Assert.True(Cells.IsEmpty(old));

        // Dropped onto the temple, the building stays under the player's finger. It goes back to its cell when it is deselected.
        Drag(barracks, new GridPosition(-1, -1));
        // The temple covers -2 to 1 on both axes, so (-1, -1) is taken and the client sends no
        // request. The building is still selected, which is why the next line has to deselect it
        // before its position is compared.
        Assert.False(barracks.IsMoveAsked);
        Tiler.UnselectBuilding();
        Assert.Equal(Tiler.GridPositionToWorldPosition(new GridPosition(4, -9)), barracks.Owner.Position);
        Assert.Equal(EBuildingState.Built, barracks.State);
    }

    [Fact]
    public void Moves_that_follow_one_another_quickly_all_count()
    {
        // No frame passes between the two drags, so both requests are open at once. Each building
        // keeps its own IsMoveAsked, and the wait ends when both are answered.
        var (barracks, store) = (Find(EBuildingType.InfantryTraining), Find(EBuildingType.Storehouse));
        Drag(barracks, new GridPosition(4, -9));
        Drag(store, new GridPosition(-9, 5));
        Assert.True(Runtime.RunUntil(() => !barracks.IsMoveAsked && !store.IsMoveAsked, 5));
        Assert.Equal(((4, -9), (-9, 5)), (Cell(barracks), Cell(store)));
    }

    [Fact]
    public void What_is_dragged_on_before_the_answer_ends_where_it_was_dropped_last()
    {
        var (barracks, old) = (Find(EBuildingType.InfantryTraining), Find(EBuildingType.InfantryTraining).GridPosition);
        Drag(barracks, new GridPosition(4, -9));
        Drag(barracks, new GridPosition(6, -9));
        // The wait ends at the first frame in which IsMoveAsked is false. The cell is (6, -9) by
        // then, so the flag has to stay set until the last drop is settled, and not just the
        // first. At x = 6 a side of 3 ends at 8, the edge of the ground.
        Assert.True(Runtime.RunUntil(() => !barracks.IsMoveAsked, 5));
        Assert.Equal((6, -9), Cell(barracks));
        Assert.Equal(Tiler.GridPositionToWorldPosition(barracks.GridPosition), barracks.Owner.Position);

        // Moves the building again before the first move is answered.
        Drag(barracks, new GridPosition(4, -9));
        Drag(barracks, old);
        Assert.True(Runtime.RunUntil(() => !barracks.IsMoveAsked, 5));
        Assert.Equal((old.X, old.Y), Cell(barracks));

        // Over the temple the building cannot stand, so the move before that counts.
        Drag(barracks, new GridPosition(4, -9));
        Drag(barracks, new GridPosition(-1, -1));
        // Deselecting comes while the move to (4, -9) is still open. The building has to end
        // there, and neither on the temple nor at (6, -9), the place it had before this pair of
        // drags.
        Tiler.UnselectBuilding();
        Assert.True(Runtime.RunUntil(() => !barracks.IsMoveAsked, 5));
        Assert.Equal((4, -9), Cell(barracks));
        Assert.Equal(Tiler.GridPositionToWorldPosition(barracks.GridPosition), barracks.Owner.Position);

        // Deselects the building and selects it again before the answer comes.
        Drag(barracks, new GridPosition(6, -9));
        Tiler.UnselectBuilding();
        Tiler.OnSelect(barracks, force: true);
        // Neither deselecting nor selecting again may clear the open request, or the wait below
        // would end before the answer.
        Assert.True(barracks.IsMoveAsked);
        Assert.True(Runtime.RunUntil(() => !barracks.IsMoveAsked, 5));
        Assert.Equal((6, -9), Cell(barracks));
        Assert.Equal(Tiler.GridPositionToWorldPosition(barracks.GridPosition), barracks.Owner.Position);
    }

    [Fact]
    public void A_move_counts_although_its_answer_is_lost()
    {
        // Plays a realm that carried out a move whose request then failed. The news is given
        // straight to the client's handler, and MoveEndResult(false) stands for the failed
        // request. Since the news has already set the new cell, going back after the failure means
        // going to (4, -9), not to the cell from before the move.
        var barracks = Find(EBuildingType.InfantryTraining);
        var moved = new BuildingData
        {
            objectId = barracks.ObjectId,
            templateId = barracks.TemplateId,
            x = 4,
            y = -9,
            level = 1,
        };
        var news = new SC_CHANGE_BUILDING_DATA { updated = [new BuildingUpdateData { reason = EBuildingUpdateReason.Move, data = moved }] };
        Villages.OnSC_CHANGE_BUILDING_DATA(news);
        barracks.MoveEndResult(false);
        Assert.Equal((4, -9), Cell(barracks));
        Assert.Equal(Tiler.GridPositionToWorldPosition(barracks.GridPosition), barracks.Owner.Position);

        // A position outside the city is ignored.
        moved.x = int.MaxValue;
        // The message refers to the same BuildingData object, so changing moved.x has changed the
        // news as well. With int.MaxValue a bounds check that adds the size would be caught too,
        // since unchecked x + 3 wraps round to a negative number.
        Villages.OnSC_CHANGE_BUILDING_DATA(news);
        barracks.MoveEndResult(false);
        Assert.Equal((4, -9), Cell(barracks));
    }

    [Fact]
    public void What_the_realm_refuses_goes_back()
    {
        // Puts a building there in the realm only, so that the client does not know of it.
        Realm.Post(() =>
            Realm.Players.Single().Part<RealmCity>().Buildings[new ObjectIdType(99)] = new BuildingData
            {
                objectId = new ObjectIdType(99),
                templateId = TemplateOf(EBuildingType.Quarry),
                x = 4,
                y = -9,
            }
        );
        // For the client (4, -9) is free, so its own check lets the drop pass and the refusal
        // comes from the realm. Afterwards the cell, the drawn position and the entry in the map
        // of cells all have to be back as they were.
        var (barracks, old) = (Find(EBuildingType.InfantryTraining), Cell(Find(EBuildingType.InfantryTraining)));
        Drag(barracks, new GridPosition(4, -9));
        Assert.True(Runtime.RunUntil(() => !barracks.IsMoveAsked, 5));
        Assert.Equal(old, Cell(barracks));
        Assert.Equal(Tiler.GridPositionToWorldPosition(barracks.GridPosition), barracks.Owner.Position);
        Assert.Same(barracks, Cells.At(barracks.Index));
    }

    [Fact]
    public void A_new_building_takes_its_preview_over_and_one_without_a_preview_appears_all_the_same()
    {
        // A preview stands on the ground without taking its cells, so IsOccupied is false at its
        // own place. When a building of the same template is added at that cell, the preview
        // object itself becomes the building: it is found under the new id and is no longer
        // temporary.
        var preview = Tiler.CreateTemporaryBuilding(TemplateOf(EBuildingType.Quarry), Tiler.Owner.Position);
        Assert.False(Tiler.IsOccupied(preview.GridPosition));
        Add(1001, preview.GridPosition.X, preview.GridPosition.Y);
        Assert.Same(preview, Tiler.GetBuilding(new ObjectIdType(1001)));
        Assert.False(preview.IsTemporaryBuilding);

        // No preview stands at this cell, so the message has to create the object by itself.
        Add(1002, 4, -9);
        Assert.Equal((4, -9), Cell(Tiler.GetBuilding(new ObjectIdType(1002))!));

        // When the new building is given up, its ground is free again.
        Villages.OnSC_CHANGE_BUILDING_DATA(new SC_CHANGE_BUILDING_DATA { deleted = [new ObjectIdType(1002)] });
        Assert.Null(Tiler.GetBuilding(new ObjectIdType(1002)));
        Assert.True(Cells.IsEmpty(new GridPosition(4, -9, 3)));

        // Hands the message to the client's handler as if the realm had sent it; the realm's own
        // data does not contain these buildings.
        void Add(long id, int x, int y) =>
            Villages.OnSC_CHANGE_BUILDING_DATA(
                new SC_CHANGE_BUILDING_DATA
                {
                    added =
                    [
                        new BuildingData
                        {
                            objectId = new ObjectIdType(id),
                            templateId = TemplateOf(EBuildingType.Quarry),
                            x = x,
                            y = y,
                        },
                    ],
                }
            );
    }

    [Fact]
    public void A_building_that_the_client_does_not_know_costs_only_itself()
    {
        // Append leaves the realm's dictionary as it is, so the two odd buildings exist in the
        // message alone. One has a template that the client cannot find, the other lies far
        // outside the ground. The message describes the whole city, and an equal count means that
        // both were dropped and the others kept.
        var buildings = Realm
            .Players.Single()
            .Part<RealmCity>()
            .Buildings.Values.Append(new BuildingData { objectId = new ObjectIdType(7), templateId = 4711 })
            .Append(
                new BuildingData
                {
                    objectId = new ObjectIdType(8),
                    templateId = TemplateOf(EBuildingType.Quarry),
                    x = 9_000,
                    y = 9_000,
                }
            );
        var before = Tiler.WholeVillageObjects.Count;
        Villages.OnSC_INIT_BUILDING_DATA(new SC_INIT_BUILDING_DATA { buildings = [.. buildings] });
        Runtime.Step(5);
        Assert.Equal(before, Tiler.WholeVillageObjects.Count);

        // A city needs a temple. This one's level does not exist, so the whole message is ignored and the city stays as it was.
        var temple = new BuildingData { templateId = TemplateOf(EBuildingType.Temple), level = 4711 };
        // If this message were accepted, the city would shrink to the temple at most, so the
        // unchanged count shows that it was refused as a whole.
        Villages.OnSC_INIT_BUILDING_DATA(new SC_INIT_BUILDING_DATA { buildings = [temple] });
        Runtime.Step(5);
        Assert.Equal(before, Tiler.WholeVillageObjects.Count);
    }

    [Fact]
    public void A_line_of_road_moves_and_turns_as_one()
    {
        var road = DataCenter.DataContext.Tables.Decoration.GetDataNode("Road_Earth")!.TemplateId;
        Realm.Post(() =>
            Realm
                .Players.Single()
                .Part<RealmCity>()
                .Buildings.Values.Single(one => one.templateId == TemplateOf(EBuildingType.Temple))
                .level = 2
        );
        foreach (var x in new[] { 4, 5, 6 })
        {
            var placed = Network.Send<SC_DECORATION_CREATE>(
                new CS_DECORATION_CREATE { templateId = road, posIndex = GridPosition.GridPositionToIndex(x, -8) }
            );
            // The test itself steps the runtime, so it polls the task instead of blocking on it.
            // Each piece is confirmed before the next is asked for, and Result is read once the
            // task has completed.
            Assert.True(Runtime.RunUntil(() => placed.IsCompleted, 5));
            Assert.Equal(EResultCS.Success, placed.Result?.result);
        }
        var middle = At(5, -8)!;
        // Each piece joins the neighbours it has: the one at x = 4 has a neighbour at 5, which is
        // its right, the middle has both, and the one at x = 6 has its left.
        Assert.Equal(
            [ESideRoadType.Right, ESideRoadType.Right | ESideRoadType.Left, ESideRoadType.Left],
            new[] { At(4, -8)!, middle, At(6, -8)! }.Select(one => one.SideRoadType)
        );

        // Moves the line by one cell, so that its new ground overlaps its old ground.
        Drag(middle, new GridPosition(6, -8));
        // Alone, the middle piece cannot go to (6, -8), because the next piece of the line lies
        // there. The whole line can make the same move, as the cells of its own pieces do not
        // stand in its way: x 4 to 6 becomes 5 to 7.
        Assert.False(middle.IsMoveAsked);
        Tiler.UnselectBuilding();
        DragLine(new GridPosition(6, -8));
        Assert.Null(At(4, -8));
        Assert.Same(middle, At(6, -8));
        Assert.Equal((7, -8), Cell(At(7, -8)!));

        // Turning the line takes effect as soon as the line is deselected.
        Tiler.OnSelect(middle, force: true);
        Tiler.SelectRoadLine();
        Tiler.RotationSelectedVillageObjectGroup();
        Tiler.UnselectBuilding();
        Assert.True(Runtime.RunUntil(() => !middle.IsMoveAsked, 5));
        // The line turns about its middle piece: (6, -8) stays, and the ends at x = 5 and 7 go to
        // y = -9 and -7. The cells are sorted, so the order in which the tiler lists the pieces
        // does not matter.
        Assert.Equal([(6, -9), (6, -8), (6, -7)], Tiler.GetVillageObjects<Decoration>().Select(Cell).Order());
        Assert.Equal(ESideRoadType.Front | ESideRoadType.Back, middle.SideRoadType);

        // The line cannot lie on the temple, so all its pieces go back.
        DragLine(new GridPosition(0, 0));
        Tiler.UnselectBuilding();
        Assert.Equal([(6, -9), (6, -8), (6, -7)], Tiler.GetVillageObjects<Decoration>().Select(Cell).Order());
        Assert.All(
            Tiler.GetVillageObjects<Decoration>(),
            one => Assert.Equal(Tiler.GridPositionToWorldPosition(one.GridPosition), one.Owner.Position)
        );

        // The line is deselected and selected again before the answer comes: it stays whole where it was dropped.
        DropLine(new GridPosition(5, -8));
        Tiler.UnselectBuilding();
        // Before the answer comes the pieces must still join each other, or the road would look
        // broken while it waits.
        Assert.Equal(ESideRoadType.Front | ESideRoadType.Back, middle.SideRoadType);
        Tiler.OnSelect(middle, force: true);
        Assert.True(middle.IsMoveAsked);
        Assert.True(Runtime.RunUntil(() => !middle.IsMoveAsked, 5));
        Assert.Equal([(5, -9), (5, -8), (5, -7)], Tiler.GetVillageObjects<Decoration>().Select(Cell).Order());
        // Once the answer is in, the place of the move and the building's own place are one again,
        // and the selection made in the meantime is kept.
        Assert.Equal(middle.GridPosition, middle.GetMoveGridPosition());
        Assert.Same(middle, Tiler.SelectedVillageObject);
        Tiler.UnselectBuilding();

        // Drags a single piece away from the line before the answer comes.
        DropLine(new GridPosition(6, -8));
        Tiler.UnselectBuilding();
        Drag(middle, new GridPosition(7, -8));
        Assert.True(Runtime.RunUntil(() => !middle.IsMoveAsked, 5));
        // The line was on its way from x = 5 to 6 when its middle was pulled out. The ends arrive
        // at x = 6, while the middle follows its own later drop to (7, -8).
        Assert.Equal([(6, -9), (6, -7), (7, -8)], Tiler.GetVillageObjects<Decoration>().Select(Cell).Order());
        Assert.Equal(Tiler.GridPositionToWorldPosition(middle.GridPosition), middle.Owner.Position);

        Villages.Request_DECORATION_RETURN([.. VillageManager.MyDecorations.Layout().Select(one => one.Index)]).Forget();
        Assert.True(Runtime.RunUntil(() => !Tiler.GetVillageObjects<Decoration>().Any(), 5));
        // This square covers x 6 to 8 and y -9 to -7, and so the last cells of all three pieces.
        // They are not lost but counted in SaveCount.
        Assert.True(Cells.IsEmpty(new GridPosition(6, -9, 3)));
        Assert.Equal(3, VillageManager.MyDecorations.GetData(road)!.SaveCount);

        // Gives null for an empty cell and also for one that holds something other than a
        // decoration.
        static Decoration? At(int x, int y) => Cells.At(GridPosition.GridPositionToIndex(x, y)) as Decoration;

        // When the drop is refused no request is open, so the wait ends at once. The line stays
        // selected in either case.
        void DragLine(GridPosition to)
        {
            DropLine(to);
            Assert.True(Runtime.RunUntil(() => !middle.IsMoveAsked, 5));
        }

        void DropLine(GridPosition to)
        {
            // SelectRoadLine widens the selection from the piece that is already selected, so
            // OnSelect has to come first. The count makes sure that the whole line is held. Moving
            // the middle piece takes the others along, so the given cell is where the middle ends.
            Tiler.OnSelect(middle, force: true);
            Tiler.SelectRoadLine();
            Assert.Equal(3, Tiler.SelectedVillageObjectGroup.Count);
            Tiler.OnMoving(middle, middle.Owner.Position);
            Tiler.OnMoving(middle, Tiler.GridPositionToWorldPosition(to));
            Tiler.OnMovingEnd(middle);
        }
    }

    [Fact]
    public void Wherever_the_camera_stops_on_the_map_the_city_is_its_picture()
    {
        // A share of 0 is the city and 1 its picture. The change lies between 240 and 250, and the
        // distances go outwards and then back in, so that the border is crossed both ways.
        foreach (var (distance, share) in new[] { (240, 0), (250, 1), (380, 1), (900, 1), (250, 1), (120, 0) })
        {
            CameraManager.Instance.DistanceFromViewPoint = distance;
            Assert.True(Runtime.RunUntil(() => Tiler.MainBuilding!.FarView == share, 3), $"at {distance}");
        }
    }

    [Fact]
    public void City_and_picture_change_places_beneath_clouds()
    {
        CameraManager.Instance.DistanceFromViewPoint = 240;
        Assert.True(Runtime.RunUntil(static () => Tiler.MainBuilding!.FarView == 0, 3));
        var clouds = Tiler.Owner.FindBelow<TownClouds>()!;
        CameraManager.Instance.DistanceFromViewPoint = 380;
        Assert.True(Runtime.RunUntil(static () => Tiler.MainBuilding!.FarView == 1, 3));
        // The clouds are looked at in the moment when the picture has fully taken over. They must
        // still be nearly opaque then, or the player would see the exchange; within a second after
        // that they are gone.
        Assert.All(clouds.Owner.FindAllBelow<WorldSprite>(), static cloud => Assert.InRange(cloud.Alpha, 0.7f, 1));
        Assert.True(Runtime.RunUntil(() => !clouds.Owner.Active, 1));
    }

    [Fact]
    public void Clouds_have_closed_when_a_flight_leaves_the_city()
    {
        var camera = CameraManager.Instance;
        camera.DistanceFromViewPoint = 120;
        // Waits for a settled city without clouds, so that the clouds found later come from the
        // flight.
        Assert.True(Runtime.RunUntil(static () => Tiler.MainBuilding!.FarView == 0 && !Tiler.IsClouded.CurrentValue, 3));
        camera.FlyTo(new CameraView(camera.ViewPointOnField, 600), 1).Forget();
        Assert.True(Runtime.RunUntil(static () => !LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod), 2));
        // This is the first moment in which the camera's level no longer counts as the city's, and
        // the clouds have to be closed by then, not just on their way.
        Assert.True(Tiler.IsClouded.CurrentValue);
        Assert.True(Runtime.RunUntil(static () => Tiler.MainBuilding!.FarView == 1 && !Tiler.IsClouded.CurrentValue, 2));
    }

    /// <summary>Even the shortest flight waits.</summary>
    [Fact]
    public void A_flight_home_waits_for_the_clouds_over_the_map()
    {
        var camera = CameraManager.Instance;
        camera.DistanceFromViewPoint = 400;
        Assert.True(Runtime.RunUntil(static () => Tiler.MainBuilding!.FarView == 1 && !Tiler.IsClouded.CurrentValue, 3));
        // With a duration of 0 the camera could be home at once. It has to be held back until the
        // clouds are closed, which is checked as soon as its level counts as the city's.
        camera.FlyTo(new CameraView(camera.ViewPointOnField, 120), 0).Forget();
        Assert.True(Runtime.RunUntil(static () => LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod), 2));
        Assert.True(Tiler.IsClouded.CurrentValue && !Tiler.IsWayInSeen);
        Assert.True(Runtime.RunUntil(static () => Tiler.MainBuilding!.FarView == 0 && !Tiler.IsClouded.CurrentValue, 2));
    }

    [Fact]
    public void The_wheel_changes_between_city_and_map_behind_closed_clouds()
    {
        var camera = CameraManager.Instance;
        camera.DistanceFromViewPoint = 240;
        // A notch of -1 leads outwards and 1 inwards. The first round starts from the city at 240,
        // close to the border, so one notch crosses it; the second starts from the picture that
        // the first has led to. Waiting for 1 - share and a clear sky lets the earlier change
        // finish before the wheel turns again.
        foreach (var (notches, share) in new[] { (-1, 1), (1, 0) })
        {
            Assert.True(Runtime.RunUntil(() => Tiler.MainBuilding!.FarView == 1 - share && !Tiler.IsClouded.CurrentValue, 3));
            var wasInCity = LODViewResource.IsVillageView(camera.CurrentLod);
            camera.OnWheel(Screen.Size / 2, notches);
            Assert.True(Runtime.RunUntil(() => LODViewResource.IsVillageView(camera.CurrentLod) != wasInCity, 2));
            Assert.True(Tiler.IsClouded.CurrentValue && !Tiler.IsClosing);
        }
    }

    [Fact]
    public void A_flight_far_out_leaves_no_clouds_behind_that_would_hold_the_wheel()
    {
        var camera = CameraManager.Instance;
        camera.DistanceFromViewPoint = 120;
        Assert.True(Runtime.RunUntil(static () => Tiler.MainBuilding!.FarView == 0 && !Tiler.IsClouded.CurrentValue, 3));
        camera.FlyTo(new CameraView(camera.ViewPointOnField, 1500), 0.5f).Forget();
        Assert.True(Runtime.RunUntil(() => camera.DistanceFromViewPoint == 1500 && !camera.CameraLocked, 3));
        camera.OnWheel(Screen.Size / 2, -1);
        // Clouds that were left closed would hold the wheel, and the distance would stay at 1500.
        // One notch has to carry it past 1700.
        Assert.True(Runtime.RunUntil(() => camera.DistanceFromViewPoint > 1700, 2));
    }

    [Fact]
    public void A_flight_home_that_is_broken_off_leaves_the_city_its_picture()
    {
        var camera = CameraManager.Instance;
        camera.DistanceFromViewPoint = 600;
        Assert.True(Runtime.RunUntil(static () => Tiler.MainBuilding!.FarView == 1, 3));
        camera.FlyTo(new CameraView(camera.ViewPointOnField, 120), 3).Forget();
        // The city has already replaced its picture while the flight is under way. ChangeField
        // then breaks the flight off, and the picture has to come back although the exchange had
        // been completed.
        Assert.True(Runtime.RunUntil(static () => Tiler.MainBuilding!.FarView == 0, 3));
        camera.ChangeField(new FieldChangeCameraDataBase(EClientFieldType.Kingdom, isExistMyCity: true, useMapSync: false));
        Assert.True(Runtime.RunUntil(static () => Tiler.MainBuilding!.FarView == 1, 3));
    }

    [Fact]
    public void The_temple_brings_new_ages_to_the_whole_city()
    {
        var temple = Find(EBuildingType.Temple);
        var look = Find(EBuildingType.Storehouse).LatestData.ResourceData;
        for (var level = 2; level <= 4; level++)
        {
            // The loop variable is the level to be reached, so the temple is still one below it
            // here. It can promote the age at level 3, just before the step to 4. EndConstruction
            // finishes each step directly, without a job whose time would have to pass.
            Assert.Equal(level == 4, temple.IsAgePromotable);
            ConstructionManager.Instance.EndConstruction(temple.ObjectId, isUpgrade: true);
            Assert.Equal(level, temple.Level);
        }
        Assert.Equal(EAge.AGE2, Tiler.Age);
        Assert.NotSame(look, Find(EBuildingType.Storehouse).LatestData.ResourceData);
        // The first age's ground ends at x = 8, so (10, 0) lies outside it. After the promotion
        // the same cell is free ground.
        Assert.False(VillageManager.IsInTiler(new GridPosition(10, 0), EAge.AGE1));
        Assert.False(Tiler.IsOccupied(new GridPosition(10, 0)));
    }
}

/// <summary>Tests the conversion between a city's cells, their positions and their numbers.</summary>
public sealed class GridTests : ClientTest
{
    public GridTests() => Assets.Get<LogicalGridPositionData>(nameof(LogicalGridPositionData)).Value!.Initialize();

    [Fact]
    public void Cells_are_found_from_places_and_numbers()
    {
        // The grid has 101 cells a side, from -50 to 50. The middle is therefore 50 * 101 + 50 =
        // 5100 and the last cell 100 * 101 + 100 = 10200.
        Assert.Equal(
            (5100, 0, 10200),
            (GridPosition.GridPositionToIndex(0, 0), GridPosition.GridPositionToIndex(-50, -50), GridPosition.GridPositionToIndex(50, 50))
        );
        for (var x = -50; x <= 50; x += 7)
        for (var y = -50; y <= 50; y += 9)
        {
            var place = GridPosition.GridPositionToLocalPosition(x, y);
            Assert.Equal((x, y), GridPosition.LocalPositionToGridPosition(place));
            // A place slightly off the cell's own point must still lead to the same cell, as a tap
            // seldom hits that point exactly.
            Assert.Equal((x, y), GridPosition.LocalPositionToGridPosition(place + new Vector3(0, 0.2f, 0)));
            Assert.Equal((x, y), GridPosition.IndexToGridPosition(GridPosition.GridPositionToIndex(x, y)));
        }
        // A cell this far outside has to throw, rather than give a number that could belong to
        // another cell.
        Assert.Throws<OverflowException>(() => GridPosition.GridPositionToIndex(0, 400));
    }

    /// <summary>
    /// The first age's ground runs from -9 to 8 on both axes. A side of 3 at x = 6 ends at 8 and
    /// fits, while at x = 7 it would reach 9.
    /// </summary>
    [Theory]
    [InlineData(6, 0, 3, true)]
    [InlineData(7, 0, 3, false)]
    [InlineData(-9, -9, 3, true)]
    [InlineData(-10, 0, 1, false)]
    [InlineData(8, 8, 1, true)]
    [InlineData(0, 9, 1, false)]
    public void A_square_must_lie_wholly_on_the_ground(int x, int y, int size, bool fits) =>
        Assert.Equal(fits, VillageManager.IsInTiler(new GridPosition(x, y, size), EAge.AGE1));

    [Fact]
    public void Corners_can_be_cut_off()
    {
        var ground = new LogicalGridSettingInfo
        {
            SizeX = 20,
            SizeY = 20,
            UnusableTop = 4,
            UnusableLeft = 2,
        };
        // The ground runs from -10 to 9, and each cut counts diagonals from its corner. At the
        // corner (9, 9) x + y is 18; cutting 4 leaves sums up to 14, so (7, 7) is held and (8, 7)
        // is not. At (-10, 9) y - x is 19; cutting 2 leaves 17, which (-10, 7) just meets.
        Assert.True(ground.Holds(new GridPosition(7, 7)));
        Assert.False(ground.Holds(new GridPosition(8, 7)));
        Assert.True(ground.Holds(new GridPosition(-10, 7)));
        Assert.False(ground.Holds(new GridPosition(-10, 8)));
    }
}
