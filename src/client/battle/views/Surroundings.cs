using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What stands on the map, as it is drawn, and who is there: marches lead around it, and fights are beside it.</summary>
public sealed class Surroundings : VanillaSingleton<Surroundings>
{
    private const double Age = 0.2;

    // What a step costs in the middle of it. A long way through woods and camps still costs less than a short one over roofs. Woods lie over one
    // another, and a way through several at once costs less than one over a camp or a pond.
    public const float OnCity = 4000;
    public const float OnPlace = 2000;
    public const float OnFight = 2000;
    public const float OnArmy = 1500;
    public const float OnSight = 1500;
    public const float OnField = 300;
    public const float OnTrees = 250;

    // Of half a place's width: how deep its drawing is, and how far its middle lies up the map.
    private const float Depth = 0.65f;
    private const float Rise = 0.15f;

    // Of a city's ground, how far its own groves reach.
    private const float GrovesReach = 1.7f;

    // Units of the map: around a place from which a way begins there, and from rocks and the shore.
    private const float Gates = 4;
    private const float FromRocks = 8;

    // Units of the formation by which a camp's middle lies behind its fire.
    private const float BehindFire = 1.6f;

    // The same of a boss on the ground where it lives, whose body would hide an army behind it: half as wide and as high, and how far up the map its
    // middle is.
    private static readonly Vector2 LairsHalf = new(16, 11);
    private const float LairsRise = 2.5f;

    private double _foundAt = double.NegativeInfinity;
    private float _zoom;

    /// <summary>An orchard or a pond is among the woods, and the groves around cities are the outskirts.</summary>
    public readonly List<Place> Places = [],
        Woods = [],
        Outskirts = [];
    public readonly List<BattleTroop> Armies = [];

    /// <summary>As they are at the moment.</summary>
    public static Surroundings Now => Instance.Look();

    public readonly record struct Place(long Id, Vector2 Middle, Vector2 Reach, float Cost)
    {
        public bool Contains(Vector2 place) => FindWayOut(place, new Vector2(Gates)) != Vector2.Zero;

        public bool Covers(Vector2 place) => ((place - Middle) / Reach).LengthSquared() < 1;

        /// <summary>Some of it may lie in an area that is half as wide and as high as `half`.</summary>
        public bool IsWithin(Vector2 middle, Vector2 half)
        {
            var (way, most) = (Vector2.Abs(Middle - middle), Reach + half);
            return way.X < most.X && way.Y < most.Y;
        }

        /// <summary>Straight out to where there is so much room; nothing for a place outside.</summary>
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

    /// <summary>Neither rocks nor the sea are there.</summary>
    public static bool IsOpen(Vector2 place)
    {
        var land = TerrainManager.Instance;
        return !land.IsRocky(place, FromRocks) && land.MapInfo?.Coast.IsLand(place, FromRocks) != false;
    }

    // By their records: a view comes only when it is in sight.
    private Surroundings Look()
    {
        var zoom = Troop.ZoomFactor;
        if (GameClock.Time - _foundAt is >= 0 and < Age && _zoom == zoom)
            return this;
        (_foundAt, _zoom) = (GameClock.Time, zoom);
        Places.Clear();
        Woods.Clear();
        Outskirts.Clear();
        Armies.Clear();
        // Farther out all are marks, and nobody goes around those.
        if (!LODViewResource.IsWithinLODRange(LODViewResource.ELODRangeType.VillageToField, CameraManager.Instance.CurrentLod))
            return this;
        var size = FieldObjectResource.Instance.SizeByDistance.At(CameraManager.Instance.DistanceFromViewPoint);
        foreach (var view in FieldObjectManager.Instance.Views)
            if (view is BattleTroop { TroopAppearance: not null } army)
                Armies.Add(army);
            // Scouts go up to it, and no record names it by its id.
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
                Places.Add(new Place(one.ObjectId, one.GetWorldPosition() + new Vector2(0, LairsRise * unit), LairsHalf * unit, OnPlace));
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
        new(one.ObjectId, one.GetWorldPosition() + new Vector2(0, radius * Rise), new Vector2(radius, radius * Depth), cost);
}
