using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// What stands on the map, as large as it is drawn, and the armies there. Marches lead around all this, and fights find room beside it.
/// </summary>
public sealed class Surroundings : VanillaSingleton<Surroundings>
{
    // Seconds after which the lists of objects are made again.
    private const double MostAgeSeconds = 0.2;

    // What it costs a march to step on the middle of an object, by the object's kind. Marches take the cheapest way, so they rather go far
    // through woods and camps than a short way over roofs. Woods overlap, and a way through several at once still costs less than one over
    // a camp or a pond.
    public const float OnCity = 4000;
    public const float OnPlace = 2000;
    public const float OnFight = 2000;
    public const float OnArmy = 1500;
    public const float OnSight = 1500;
    public const float OnField = 300;
    public const float OnTrees = 250;

    // The depth of the ground that a place's drawing covers, as a fraction of its width.
    private const float Depth = 0.65f;

    // How far up the map from a place's position the middle of its ground lies, as a fraction of half the place's width.
    private const float GroundRise = 0.15f;

    // How far the groves around a city reach, as a multiple of the city's own ground.
    private const float GrovesReach = 1.7f;

    // A way that begins or ends up to this far outside a place still belongs to the place, in map units.
    private const float PlaceMargin = 4;

    // Marches keep this far away from rocks and the shore, in map units.
    private const float FromRocks = 8;

    // How far up the map from a camp's fire the camp's middle is, in formation units.
    private const float BehindFire = 1.6f;

    // Half the width and height of the ground around a boss, in formation units. Marches avoid this ground, where the boss's body would
    // hide them.
    private static readonly Vector2 BossGroundHalf = new(16, 11);

    // How far up the map from a boss's position the middle of the ground around it lies, in formation units.
    private const float BossGroundRise = 2.5f;

    private double _foundAt = double.NegativeInfinity;
    private float _zoom;

    /// <summary>Cities and their fields, camps, lairs and all other places except passes, through which marches go.</summary>
    public readonly List<Place> Places = [];

    /// <summary>Woods, and smaller sights: orchards, ponds and memorials.</summary>
    public readonly List<Place> Woods = [];

    /// <summary>The groves around cities.</summary>
    public readonly List<Place> Outskirts = [];

    /// <summary>The troops whose soldiers are drawn as figures at the moment.</summary>
    public readonly List<BattleTroop> Armies = [];

    /// <summary>What stands on the map at this moment.</summary>
    public static Surroundings Now => Instance.Look();

    /// <summary>
    /// The ground that an object covers: an ellipse with the radii `Reach`. `Cost` is what it costs a march to step on its middle. `Id` is
    /// 0 for fields, and for everything in `Woods` and `Outskirts`.
    /// </summary>
    public readonly record struct Place(long Id, Vector2 Middle, Vector2 Reach, float Cost)
    {
        /// <summary>Whether `place` is on the object's ground or close to it.</summary>
        public bool Contains(Vector2 place) => FindWayOut(place, new Vector2(PlaceMargin)) != Vector2.Zero;

        public bool Covers(Vector2 place) => ((place - Middle) / Reach).LengthSquared() < 1;

        /// <summary>
        /// Whether the object's ground may reach into a rectangle around `middle`. `half` is half the rectangle's width and height.
        /// </summary>
        public bool IsWithin(Vector2 middle, Vector2 half)
        {
            var (way, most) = (Vector2.Abs(Middle - middle), Reach + half);
            return way.X < most.X && way.Y < most.Y;
        }

        /// <summary>
        /// Returns the straight way from `place` out of the object's ground, and farther by `room`. Zero if `place` is far enough outside
        /// already.
        /// </summary>
        public Vector2 FindWayOut(Vector2 place, Vector2 room)
        {
            var rim = Reach + room;
            var from = (place - Middle) / rim;
            var part = from.Length();
            if (part >= 1)
                return Vector2.Zero;
            return part < 0.05f ? new Vector2(0, -rim.Y) : rim * from * (1 / part - 1);
        }
    }

    /// <summary>Whether neither rocks nor the sea are near `place`.</summary>
    public static bool IsOpen(Vector2 place)
    {
        var land = TerrainManager.Instance;
        return !land.IsRocky(place, FromRocks) && land.MapInfo?.Coast.IsLand(place, FromRocks) != false;
    }

    // Makes the lists of objects again if they are too old. Most objects come from the server's data, since only those in sight have a
    // view.
    private Surroundings Look()
    {
        var zoom = Troop.ZoomFactor;
        if (GameClock.Time - _foundAt is >= 0 and < MostAgeSeconds && _zoom == zoom)
            return this;
        (_foundAt, _zoom) = (GameClock.Time, zoom);
        Places.Clear();
        Woods.Clear();
        Outskirts.Clear();
        Armies.Clear();
        // When the camera is too far away, all objects are only markers, which marches don't avoid.
        if (!LODViewResource.IsWithinLODRange(LODViewResource.ELODRangeType.VillageToField, CameraManager.Instance.CurrentLod))
            return this;
        var size = FieldObjectResource.Instance.SizeByDistance.At(CameraManager.Instance.DistanceFromViewPoint);
        foreach (var view in FieldObjectManager.Instance.Views)
            if (view is BattleTroop { TroopAppearance: not null } army)
                Armies.Add(army);
            // Memorials are listed with the woods, since a march may enter those near its goal. So a scout can go up to a memorial.
            else if (view is MemorialPlace { MemorialObjectData: { } memorial })
                Woods.Add(PlaceOf(memorial, memorial.GetSize(EFieldObjectSizeType.Collision) * size, OnSight) with { Id = 0 });
        foreach (var group in DecoUpdater.Instance.Groups)
            if (group.Grows && (group.Wood is not null || group.IsSight))
                Woods.Add(
                    new Place(
                        0,
                        MathUtil.SwizzleXY(group.Owner.Position),
                        new Vector2(1, Depth) * group.DrawnReach,
                        group.Wood is null ? OnSight : OnTrees
                    )
                );
        foreach (var one in FieldObjectUpdater.Instance.Objects)
            if (one is FieldObjectCity city)
            {
                var half = City.WidthOf(city) / 2 * size;
                Add(one, half, OnCity);
                Outskirts.Add(new Place(0, one.GetWorldPosition(), new Vector2(1, Depth) * (half * GrovesReach), OnTrees));
                foreach (var field in City.FindFields(city, size))
                    Places.Add(new Place(0, field, City.FieldsReachOf(city, size), OnField));
            }
            else if (one is FieldObjectBoss or FieldObjectNpcTroop { LevelNode.AppearanceType: EAppearanceType.SingleMonster })
            {
                var unit = zoom * RaidBoss.SizeOf(one);
                Places.Add(
                    new Place(one.ObjectId, one.GetWorldPosition() + new Vector2(0, BossGroundRise * unit), BossGroundHalf * unit, OnPlace)
                );
            }
            else if (one is FieldObjectNpcTroop { IsWandering: false })
                Places.Add(
                    new Place(
                        one.ObjectId,
                        one.GetWorldPosition() + new Vector2(0, BehindFire * zoom),
                        new Vector2(NpcTroop.CampReach * zoom),
                        OnPlace
                    )
                );
            else if (one is FieldObjectTroop { IsMonster: true })
                Add(one, one.GetSize(EFieldObjectSizeType.Collision) * zoom);
            else if (one is not FieldObjectTroop && one.FieldObjectType != EFieldObjectType.Pass)
                Add(one, one.GetSize(EFieldObjectSizeType.Collision) * size);
        return this;
    }

    private void Add(FieldObjectCommon one, float radius, float cost = OnPlace) => Places.Add(PlaceOf(one, radius, cost));

    private static Place PlaceOf(FieldObjectCommon one, float radius, float cost) =>
        new(one.ObjectId, one.GetWorldPosition() + new Vector2(0, radius * GroundRise), new Vector2(radius, radius * Depth), cost);
}
