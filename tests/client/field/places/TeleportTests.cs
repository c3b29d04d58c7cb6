/*
 * Runs the game beside a realm and checks how the player's city moves, how a neighbour's move is
 * shown, and how placing modes begin and end. The constructor starts the game, then the realm,
 * then enters, so a test begins with a city on the map. Actions go through the game's managers,
 * and Await or Until holds the test back until their outcome is there. State that the player has
 * no request for here, such as damage to the wall or time spent away, is set in the realm through
 * InRealm. An accepted move goes on after its request has returned, so positions are compared only
 * after a wait.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests how the city is moved and things are placed on the map, in the whole game beside a realm.</summary>
public sealed class TeleportTests : BootTest
{
    private const string Targeted = "Material_Teleport_Targeted";
    private const string Random = "Material_Teleport_Random";

    public TeleportTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    protected override bool Grown => true;

    private static FieldObjectConstructionManager Placing => FieldObjectConstructionManager.Instance;
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    private static long Have(string item) => InventoryManager.Instance.GetItemHaveAmount(item);

    /// <summary>
    /// Result is read only once the task is completed, so it does not block the thread. A failed
    /// task counts as completed too, and Result then throws its exception wrapped in an
    /// AggregateException.
    /// </summary>
    private T Await<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.Result;
    }

    /// <summary>
    /// Looks up the item's row by its key, because the request takes the TemplateId. True means
    /// only that the move was accepted; IsMyCityTeleporting tells when it is over.
    /// </summary>
    private bool Teleport(string item, Vector2 place) =>
        Await(InventoryManager.Instance.RequestTeleportItemUse(DataContext.Tables.ItemNormal.GetDataNode(item)!.TemplateId, place));

    [Fact]
    public void A_refused_teleport_changes_nothing()
    {
        var (home, items) = (Me.CityPosition, Have(Targeted));
        var crack = FieldMapResource.GetStaticSpotGroupNode(EFieldObjectType.Crack)!.SpotDataList[0].Position;
        var neighbour = Vector2.Zero;
        InRealm(_ => neighbour = Realm!.People.Neighbours[^1].Position);
        // A coordinate that is not a number, one below zero, a spot 40 units beside a crack, a
        // neighbour's exact position and a fixed corner spot must each be refused.
        Vector2[] places = [new(float.NaN, 1), new(-5, 4000), new(crack.X + 40, crack.Y), neighbour, new(300, 300)];
        foreach (var place in places)
            Assert.False(Teleport(Targeted, place), $"{place}");
        Assert.False(Teleport("Material_Teleport_Territorial", home + new Vector2(40, 0)));
        // The item count is compared along with the position, as a refused request must not use up
        // an item.
        Assert.Equal((home, items, false), (Me.CityPosition, Have(Targeted), Placing.IsMyCityTeleporting));
    }

    [Fact]
    public void A_scout_who_passes_by_is_not_in_the_way()
    {
        // Kept before the random move, which takes the city away so that this spot can be asked
        // for again.
        var formerHome = Me.CityPosition;
        Assert.True(Teleport(Random, Vector2.Zero));
        Until(() => !Placing.IsMyCityTeleporting);
        var scout = new ScoutObjectData
        {
            type = EFieldObjectType.Scout,
            radius = 2,
            moveData = new(),
            battleData = new(),
        };
        // The scout stands exactly on the spot that is asked for next, so the request succeeds
        // only if scouts are left out of the check for free room.
        InRealm(_ => Realm!.Feature<global::Realm.MapFeature>().Put(scout, 900_000, formerHome));
        Assert.True(Teleport(Targeted, formerHome));
    }

    [Fact]
    public void Two_moves_in_a_row_leave_the_city_at_the_last_place()
    {
        var (home, items) = (Me.CityPosition, Have(Random));
        Assert.True(Teleport(Random, Vector2.Zero));
        // Sent without waiting for the first move to end; both requests must be accepted and each
        // costs one item, hence the count less 2 below.
        Assert.True(Teleport(Random, Vector2.Zero));
        Until(() => !Placing.IsMyCityTeleporting);
        Assert.NotEqual(home, Me.CityPosition);
        Assert.Equal((Me.CityPosition, items - 2), (Me.MyCityData!.GetWorldPosition(), Have(Random)));
        // The shown city is waited for separately, since the data can hold the new position before
        // the view has caught up.
        Until(() => FieldObjectManager.Instance.GetFieldObject<City>(Me.CityObjectId) is { IsAway: false });
        Assert.Contains(TerrainManager.Instance.Towns, static town => town.Middle == Me.CityPosition);
    }

    /// <summary>
    /// An empty notice stands for a city that stays where it was. After 2 days a fallen wall moves
    /// it; after 40 days a standing wall does not help a player without an alliance, while one in
    /// an alliance keeps the place.
    /// </summary>
    [Theory]
    [InlineData(2, true, true, "UIAutoTeleportNoticePopup")]
    [InlineData(2, false, false, "")]
    [InlineData(40, false, false, "UIUserReturnNoticePopup")]
    [InlineData(40, false, true, "")]
    public void Who_comes_back_is_told_what_became_of_the_city(int days, bool hasFallen, bool hasAlliance, string notice)
    {
        var home = Me.CityPosition;
        InRealm(player =>
        {
            if (!hasAlliance)
                Realm!.Alliances.Leave(Realm.Alliances.Of(player)!, player.CharacterId);
            player.Part<global::Realm.Wall>().Damage = hasFallen ? long.MaxValue / 2 : 0;
            // Counted back from the realm's own clock, so the absence does not depend on the
            // machine's time.
            player.Part<global::Realm.Character>().LastSeen = Realm!.Now.UtcDateTime.AddDays(-days);
        });
        // The game starts a second time against the same realm, so that entering meets the changed
        // player.
        StartGame();
        Enter();
        Until(() => Told == notice);
        Assert.Equal(notice.Length > 0, home != Me.CityPosition);
        Assert.Equal(Me.CityPosition, Me.MyCityData!.GetWorldPosition());
        Assert.Empty(Errors());
    }

    [Fact]
    public void A_neighbour_in_view_moves_and_is_shown_again()
    {
        CameraManager.Instance.DistanceFromViewPoint = 1500;
        // With more than three cities in view at least one is not the player's own, so First below
        // finds a match.
        Until(() => FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectCity>().Count() > 3);
        var city = FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectCity>().First(one => !one.IsMyCity)!;
        var (id, from) = (city.ObjectId, city.GetWorldPosition());
        var to = Me.CityPosition + new Vector2(0, 45);
        var moved = new SC_TELEPORT_FIELD_OBJECT
        {
            from = from,
            to = to,
            data = Records.City(id, to),
        };
        // The message goes straight to its handler; the realm takes no part in this move.
        Placing.OnSC_TELEPORT_FIELD_OBJECT(moved);
        Runtime.Run(0.5, 1 / 30d);
        // The city's temple gets a new level while the city is still shown at its old position.
        var risen = new UpdateCityData
        {
            objectId = id,
            characterName = "Risen",
            allianceInitial = "",
            templeLevel = 9,
        };
        FieldObjectContextManager.Instance.OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED(new() { updatedOptimized = [risen] });
        // The level that arrived during the move must survive it: the city ends at the new
        // position and still has level 9.
        Until(() => FieldObjectContextManager.Instance.GetCity(id)?.GetWorldPosition() == to);
        Assert.Equal(9, FieldObjectContextManager.Instance.GetCity(id)!.TempleLevel);
        Until(() => FieldObjectManager.Instance.GetFieldObject<City>(id) is { IsAway: false });
    }

    [Fact]
    public void What_is_placed_stays_through_taps_and_zooms_and_comes_to_a_tapped_place()
    {
        var preview = Await(Placing.SpawnCityPreview(DataContext.Tables.ItemNormal.GetDataNode(Targeted)!))!;
        Runtime.Run(1, 1 / 30d);
        var point = Screen.Size * new Vector2(0.5f, 0.3f);
        Fingers.Down(point);
        Runtime.Step(3);
        Fingers.Up();
        Runtime.Step(5);
        Assert.Same(preview, Placing.CityPreview);
        Assert.Equal(MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(point)), preview.GetWorldPosition());

        CameraManager.Instance.OnWheel(Screen.Size / 2, -6);
        Runtime.Run(1, 1 / 30d);
        Assert.True(CameraManager.Instance.DistanceFromViewPoint > 1500);
        Assert.Same(preview, Placing.CityPreview);
        // Worked out before the touch, so it is the spot under the finger as it comes down, now
        // seen from farther out.
        var place = MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(point));
        Fingers.Down(point);
        Runtime.Step(3);
        Fingers.Up();
        Runtime.Step(5);
        Assert.Equal(place, preview.GetWorldPosition());
    }

    [Fact]
    public void One_mode_ends_the_other_and_leaves_no_trace()
    {
        var entering = Placing.EnterAllianceBuildingConstructionMode(DataContext.Tables.AllianceBuilding.DataList[0].TemplateId);
        Until(() => entering.IsCompleted);
        Assert.Equal(EConstructionModeType.AllianceBuilding, Placing.ConstructionModeReactive.CurrentValue);

        // Starting a city move must itself end the building mode, so the building's preview is
        // gone without a call to leave that mode.
        Assert.NotNull(Await(Placing.SpawnCityPreview(DataContext.Tables.ItemNormal.GetDataNode(Targeted)!)));
        Assert.Null(FieldObjectContextManager.Instance.GetFieldObject(FieldObjectAllianceBuilding.PreviewId));
        Assert.Equal(EConstructionModeType.CityMove, Placing.ConstructionModeReactive.CurrentValue);

        UIManager.Instance.CloseLayerPopup();
        Until(() => Placing.CityPreview is null);
        Assert.Equal(EConstructionModeType.None, Placing.ConstructionModeReactive.CurrentValue);
        Assert.Null(FieldObjectTouchManager.Instance.PlacedObject);
    }
}
