using System.Numerics;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>A city on the map. The player's own is drawn by its village; the others are pictures.</summary>
public sealed partial class City : FieldObjectStayable
{
    /// <summary>The pictures of cities take 3 cells, and leave a little free on each side.</summary>
    internal const float PictureWidth = 2.9f;

    // Each gate is in the middle of a wall: of the city's reach, from its middle. The lane to it begins so many times as far from there, before the
    // houses along the walls.
    private const float GatePlace = 0.52f;
    private const float LanePlace = 1.8f;

    // Who goes up the map by so much of his way aside does so from a gate behind the city, which its houses hide.
    private const float UpTheMap = 0.5f;

    // Half of a field, of the picture's size.
    private static readonly Vector2 FieldsHalf = new(0.46f, 0.24f);

    private const double SecondsBetweenLooks = 1;

    [Required]
    private WorldSprite _representTemple = null!;

    [Required]
    private WorldSprite _flag = null!;

    [Required]
    private HomeGround _homeGround = null!;

    private readonly TweenSlot _transparency = new();
    private bool _isTransparent;

    public FieldObjectCity? CityObjectData => FieldObjectData as FieldObjectCity;

    /// <summary>What the server told of another player's city when the camera first came near.</summary>
    public LatestVillageData? VillageData { get; set; }

    /// <summary>On the highest roof of a city's picture, which gets a second storey with the third age.</summary>
    internal static Vector3 GetFlagPlace(EAge age) => new(0, (52 + 6 * (int)age) / WorldSprite.PointsToUnit, 0);

    /// <summary>Where the flag on its picture begins.</summary>
    public Vector3 FlagPlace => _flag.Owner.Position;

    protected override WorldSprite MainSprite => _representTemple;

    // Null where only the picture is shown.
    private Building? Temple
    {
        get
        {
            if (this.IsMine())
                return VillageManager.Instance.GetMyVillageMainBuilding();
            return VillageManager.Instance.OtherVillageOf(this)?.Tiler.MainBuilding;
        }
    }

    /// <summary>How much is seen of the city's picture: from near, the player's own city takes its place.</summary>
    public float PictureAlpha =>
        CityObjectData is { IsMyCity: true } ? VillageManager.Instance.GetMyVillageMainBuilding()?.FarView ?? 1 : 1;

    private float Width => CityObjectData is { } city ? WidthOf(city) : 0;

    /// <summary>Of the ground within its walls.</summary>
    public static float WidthOf(FieldObjectCity city) => LogicalGridPositionData.Instance.GetLogicalGridPositionValue(city.Age)?.SizeX ?? 0;

    /// <summary>The middles of its fields, when cities are drawn so much larger than they are; none where it has no land.</summary>
    public static Vector2[] FindFields(FieldObjectCity city, float size)
    {
        var middle = city.GetWorldPosition();
        return HasLand(middle)
            ? Array.ConvertAll(Demesne.FieldsAt(middle), place => middle + place * (size * WidthOf(city) / PictureWidth))
            : [];
    }

    /// <summary>Half the width and the depth of each.</summary>
    public static Vector2 FieldsReachOf(FieldObjectCity city, float size) => FieldsHalf * (size * WidthOf(city) / PictureWidth);

    private static bool HasLand(Vector2 city) => TerrainManager.Instance.GroundAt(city) == GroundKind.Grass;

    /// <summary>How large its picture is where the camera is nearest.</summary>
    public float LandSize => Width / PictureWidth;

    protected override float Size => base.Size * LandSize;

    // A city's ground is half as deep as it is wide.
    protected override Vector2 Reach => new Vector2(Width / 2, Width / 4) * base.Size;

    public override Gateway FindGate(Vector2 ahead)
    {
        var way = Reach * GatePlace * new Vector2(ahead.X < 0 ? -1 : 1, ahead.Y > UpTheMap * MathF.Abs(ahead.X) ? 1 : -1);
        return new Gateway(GetWorldPosition() + way, GetWorldPosition() + LanePlace * way);
    }

    /// <summary>How far a place lies from its middle: 1 on its walls, which stand in a diamond.</summary>
    public float MeasureFromMiddle(Vector2 place)
    {
        var away = Vector2.Abs(place - GetWorldPosition()) / Reach;
        return away.X + away.Y;
    }

    /// <summary>What its walls and its temple cover of the screen, in pixels.</summary>
    public (Area Walls, Area Temple) FindCover(Lens lens)
    {
        var (place, reach) = (GetWorldPosition(), Reach);
        return (Around(new Vector2(0.7f, 0.6f), new Vector2(0.7f, 0.8f)), Around(new Vector2(0.2f, 0), new Vector2(0.2f, 1.9f)));

        // Of its reach: to the lower left and to the upper right.
        Area Around(Vector2 low, Vector2 high) =>
            Area.Between(lens.ToScreen(new Vector3(place - low * reach, 0)), lens.ToScreen(new Vector3(place + high * reach, 0)));
    }

    public override float DecoRadius => CityObjectData is { } city ? DecoRadiusOf(city) : CollisionRadius;

    /// <summary>Its fields stay free too.</summary>
    public static float DecoRadiusOf(FieldObjectCity city) =>
        MathF.Max(city.GetSize(EFieldObjectSizeType.Collision), WidthOf(city) * 0.75f);

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        if (CityObjectData is not { } city)
            return;
        VillageData = null;
        _hasBeenDrawn = false;
        ShowGround();
        _representTemple.Dissolve = _flag.Dissolve = 0;
        ShowRepresentBuilding(!this.IsMine());
        WatchWall(city);
        city.OnObjectBuffEffectChanged.Listen(Use, _ => UpdateObjectBuffEffect());
        Observable.Interval(TimeSpan.FromSeconds(SecondsBetweenLooks)).Subscribe(Use, _ => LookAround());
        city.OnAgeChanged.Listen(Use, _ => Refresh());
        city.OnAgeChanged.Listen(Use, _ => DecoUpdater.Instance.MeasureAnew(this));
        if (!this.IsMine())
            city.OnCivilizationChanged.Listen(Use, _ => Refresh());
        Refresh();
    }

    /// <summary>The whole city as others see it; in the atlas "small" as it is seen from far out.</summary>
    public static Sprite? GetPicture(FieldObjectCity city, string atlas = "cities") =>
        FieldSprites.Get(GetPictureAddress(city.CivilType, city.Age, atlas))
        ?? FieldSprites.Get(GetPictureAddress(city.CivilType, default, atlas));

    /// <summary>A city that has no civilization yet looks like one of the first.</summary>
    public static string GetPictureAddress(ECivilizationType civilization, EAge age, string atlas = "cities") =>
        $"{atlas}/{(civilization == ECivilizationType.Common ? civilization + 1 : civilization)}-{(int)age + 1}";

    /// <summary>Between its departure and its arrival nothing is seen of a city that teleports.</summary>
    public bool IsAway
    {
        get => !OnActiveChanged.Value;
        set
        {
            OnActiveChanged.Value = !value;
            if (this.IsMine())
                VillageManager.Instance.SetActiveMyVillage(!value && GetVisualState() == EVisualState.ZoomInOut);
            else
                VillageManager.Instance.OtherVillageOf(this)?.SetVillageTileActive(!value);
        }
    }

    /// <summary>How much of the city is eaten away, from 0 to 1.</summary>
    public void SetDissolve(float dissolve)
    {
        _representTemple.Dissolve = _flag.Dissolve = dissolve;
        Temple?.SetShaderDissolve(dissolve);
    }

    /// <summary>Hides the picture while the whole city is shown.</summary>
    public void ShowRepresentBuilding(bool isShown)
    {
        _representTemple.Owner.Active = isShown;
        ApplySize();
    }

    public override void OnLodChanged(ELevelOfDetail level)
    {
        base.OnLodChanged(level);
        ShowEffects();
    }

    public override void OnZoomChanged(ZoomChange change)
    {
        base.OnZoomChanged(change);
        ScaleWallEffect(change.Distance);
    }

    protected override void ApplySize()
    {
        base.ApplySize();
        Temple?.SetFarSize(base.Size);
        _homeGround.Owner.LocalScale = new Vector3(new Vector2(Unfolded), 1);
        FitWorks();
    }

    protected override void Recolor()
    {
        base.Recolor();
        // From near another player's city is drawn by its temple: in a siege its flags are its enemy's.
        if (!this.IsMine() && _flag.Banner is { } side)
            Temple?.RecolorFar(side);
        // Lavender is no banner.
        foreach (var plant in _demesne.Owner.FindAllBelow<WorldSprite>())
            plant.Banner = null;
        _fire.LeaveColor();
    }

    protected override void OnVisualStateChanged(EVisualState state)
    {
        base.OnVisualStateChanged(state);
        ShowEffects();
    }

    // The player's own is drawn by its village.
    protected override void ShowModel(bool isShown)
    {
        base.ShowModel(isShown);
        ShowGround();
        if (this.IsMine())
            VillageManager.Instance.SetActiveMyVillage(isShown && !IsAway);
    }

    private void ShowGround() => _homeGround.Owner.Active = Model.Active && _hasBeenDrawn && !this.IsMine();

    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        if (_isTransparent)
            Temple?.SetTransparent(false);
        _isTransparent = false;
        _transparency.Kill();
        base.Deinitialize(reason);
        _demesne.Owner.Active = false;
        UpdateObjectBuffEffect();
        UpdateSiege();
    }

    private void LookAround()
    {
        LetTroopsBeSeen();
        UpdateSiege();
    }

    // Troops that walk behind the temple are seen through it.
    private void LetTroopsBeSeen()
    {
        if (IsDeinitializing || CityObjectData is not { } city)
            return;
        var isTransparent =
            CameraManager.Instance.CurrentLod >= LODViewResource.Instance.CanMarchLOD
            && GetVisualState() == EVisualState.ZoomInOut
            && FieldObjectManager.Instance.IsCollidingWithTroop(city);
        // Otherwise its own city decides what is seen through it.
        if (isTransparent == _isTransparent)
            return;
        _isTransparent = isTransparent;
        Temple?.SetTransparent(isTransparent);
        var alpha = isTransparent ? VillageResource.Instance.TransparentAlpha : 1;
        _transparency.Start(() => Tween.Float(Use, () => _representTemple.Alpha, ShowPicture, alpha, Building.TransparencySeconds));
    }

    private void ShowPicture(float solidity) => _representTemple.Alpha = _flag.Alpha = solidity;

    private void Refresh()
    {
        if (CityObjectData is not { } city)
            return;
        _representTemple.Sprite = GetPicture(city);
        _fire.Forget();
        ShowWallEffect();
        _flag.Owner.LocalPosition = GetFlagPlace(city.Age);
        // The player's own city brings its land along.
        if (!this.IsMine())
            _homeGround.LayAround(VillageResource.Instance.HomelandOf(city.CivilType), Width);
        ApplySize();
    }
}
