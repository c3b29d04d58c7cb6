using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>
/// A city on the map. The player's own city is drawn by its `Village`. Other cities are pictures, until the camera comes near and a
/// `Village` draws them, too.
/// </summary>
public sealed partial class City : FieldObjectStayable
{
    /// <summary>
    /// The width of the drawn city within its picture, in map units at scale 1. The picture is 3 map units wide, with an empty margin at
    /// both sides.
    /// </summary>
    internal const float PictureWidth = 2.9f;

    // How far each gate is from the city's middle, as a share of half the width and half the depth within the walls.
    private const float GateDistance = 0.52f;

    // The lane to a gate begins outside the houses along the walls: this many times as far from the city's middle as the gate.
    private const float LaneDistance = 1.8f;

    // Troops that leave towards the top of the map use a gate at the back of the city. They do so if they go up by more than this for each
    // unit that they go to the side.
    private const float BackGateSlope = 0.5f;

    // Half the width and half the depth of a farm field beside a city, in map units for a city's picture at scale 1.
    private static readonly Vector2 FieldHalfSize = new(0.46f, 0.24f);

    private const double SecondsBetweenChecks = 1;

    [Required]
    private WorldSprite _representTemple;

    [Required]
    private WorldSprite _flag;

    [Required]
    private HomeGround _homeGround;

    private readonly TweenSlot _transparency = new();
    private bool _isTransparent;

    public FieldObjectCity? CityObjectData => FieldObjectData as FieldObjectCity;

    /// <summary>What the server told about another player's city when the camera first came near it.</summary>
    public LatestVillageData? VillageData { get; set; }

    /// <summary>Returns where the flag stands on a city's picture: on its highest roof, which is higher in each age.</summary>
    internal static Vector3 GetFlagPlace(EAge age) => new(0, (52 + 6 * (int)age) / WorldSprite.PointsToUnit, 0);

    /// <summary>The foot of the flag on the city's picture.</summary>
    public Vector3 FlagPlace => _flag.Owner.Position;

    protected override WorldSprite MainSprite => _representTemple;

    // The city's main building; null while only the city's picture is shown.
    private Building? Temple
    {
        get
        {
            if (this.IsMine())
                return VillageManager.Instance.GetMyVillageMainBuilding();
            return VillageManager.Instance.OtherVillageOf(this)?.Tiler.MainBuilding;
        }
    }

    /// <summary>
    /// The opacity of the city's picture. When the camera is near, the player's own city is drawn building by building, and its picture is
    /// transparent.
    /// </summary>
    public float PictureAlpha =>
        CityObjectData is { IsMyCity: true } ? VillageManager.Instance.GetMyVillageMainBuilding()?.FarView ?? 1 : 1;

    private float Width => CityObjectData is { } city ? WidthOf(city) : 0;

    /// <summary>Returns the width of the ground within a city's walls, in map units.</summary>
    public static float WidthOf(FieldObjectCity city) => LogicalGridPositionData.Instance.GetLogicalGridPositionValue(city.Age)?.SizeX ?? 0;

    /// <summary>
    /// Returns the middles of the farm fields around a city. The result is empty for a city on sand or snow, which has no fields. `size` is
    /// how many times as wide as its ground the city is drawn.
    /// </summary>
    public static Vector2[] FindFields(FieldObjectCity city, float size)
    {
        var middle = city.GetWorldPosition();
        return HasLand(middle)
            ? Array.ConvertAll(Demesne.FieldsAt(middle), place => middle + place * (size * WidthOf(city) / PictureWidth))
            : [];
    }

    /// <summary>
    /// Returns half the width and half the depth of each farm field around a city, in map units. `size` is how many times as wide as its
    /// ground the city is drawn.
    /// </summary>
    public static Vector2 FieldsReachOf(FieldObjectCity city, float size) => FieldHalfSize * (size * WidthOf(city) / PictureWidth);

    private static bool HasLand(Vector2 city) => TerrainManager.Instance.GroundAt(city) == GroundKind.Grass;

    /// <summary>
    /// The scale at which the city's picture is as wide as the ground within the city's walls. When the camera is far away, the picture is
    /// drawn larger.
    /// </summary>
    public float LandSize => Width / PictureWidth;

    protected override float Size => base.Size * LandSize;

    // A city's ground is half as deep as it is wide.
    protected override Vector2 Reach => new Vector2(Width / 2, Width / 4) * base.Size;

    public override Gateway FindGate(Vector2 ahead)
    {
        var way = Reach * GateDistance * new Vector2(ahead.X < 0 ? -1 : 1, ahead.Y > BackGateSlope * MathF.Abs(ahead.X) ? 1 : -1);
        return new Gateway(GetWorldPosition() + way, GetWorldPosition() + LaneDistance * way);
    }

    /// <summary>Returns how far a position lies from the city's middle: 1 is on the walls, which form a diamond.</summary>
    public float MeasureFromMiddle(Vector2 place)
    {
        var away = Vector2.Abs(place - GetWorldPosition()) / Reach;
        return away.X + away.Y;
    }

    /// <summary>Returns the areas of the screen that the city's walls and its temple cover, in pixels.</summary>
    public (Area Walls, Area Temple) FindCover(Lens lens)
    {
        var (place, reach) = (GetWorldPosition(), Reach);
        return (Around(new Vector2(0.7f, 0.6f), new Vector2(0.7f, 0.8f)), Around(new Vector2(0.2f, 0), new Vector2(0.2f, 1.9f)));

        // Returns an area of the screen around the city's middle. `low` is how far the area reaches to the left and down from there, and
        // `high` how far to the right and up, as shares of half the width and half the depth within the walls.
        Area Around(Vector2 low, Vector2 high) =>
            Area.Between(lens.ToScreen(new Vector3(place - low * reach, 0)), lens.ToScreen(new Vector3(place + high * reach, 0)));
    }

    public override float DecoRadius => CityObjectData is { } city ? DecoRadiusOf(city) : CollisionRadius;

    /// <summary>
    /// Returns the distance from a city's middle within which trees are hidden, in map units. It is large enough to keep the city's farm
    /// fields free, too.
    /// </summary>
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
        Observable.Interval(TimeSpan.FromSeconds(SecondsBetweenChecks)).Subscribe(Use, _ => CheckTroops());
        city.OnAgeChanged.Listen(Use, _ => Refresh());
        city.OnAgeChanged.Listen(Use, _ => DecoUpdater.Instance.MeasureAnew(this));
        city.OnCivilizationChanged.Listen(Use, _ => Refresh());
        Refresh();
    }

    /// <summary>Returns the picture of a whole city on the map. With the atlas "small", returns the city's icon.</summary>
    public static Sprite? GetPicture(FieldObjectCity city, string atlas = "cities") =>
        FieldSprites.Get(GetPictureAddress(city.CivilType, city.Age, atlas))
        ?? FieldSprites.Get(GetPictureAddress(city.CivilType, default, atlas));

    /// <summary>Returns the address of a city's picture. A city without a civilization looks like one of the first civilization.</summary>
    public static string GetPictureAddress(ECivilizationType civilization, EAge age, string atlas = "cities") =>
        $"{atlas}/{(civilization == ECivilizationType.Common ? civilization + 1 : civilization)}-{(int)age + 1}";

    /// <summary>True while the city teleports: between its departure and its arrival nothing is seen of it.</summary>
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

    /// <summary>Sets how much of the city has dissolved, from 0 to 1.</summary>
    public void SetDissolve(float dissolve)
    {
        _representTemple.Dissolve = _flag.Dissolve = dissolve;
        Temple?.SetShaderDissolve(dissolve);
    }

    /// <summary>Shows the city's picture, or hides it while the city is drawn building by building.</summary>
    public void ShowRepresentBuilding(bool isShown)
    {
        _representTemple.Owner.Active = isShown;
        // While a `Village` draws the city, the village has a picture of its own for the map, at the sorting order 1.
        _fire.HousesOrder = isShown ? 0 : 1;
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
        _homeGround.Owner.LocalScale = new Vector3(new Vector2(MorphScale), 1);
        FitWorks();
    }

    protected override void Recolor()
    {
        base.Recolor();
        // While another player's city is drawn building by building, gives its flags the colour of the owner's side, too.
        if (!this.IsMine() && _flag.Banner is { } side)
            VillageManager.Instance.OtherVillageOf(this)?.Recolor(side);
        // Removes the colour of the owner's side from the plants. Otherwise lavender would be recoloured as if it were a banner.
        foreach (var plant in _demesne.Owner.FindAllBelow<WorldSprite>())
            plant.Banner = null;
        _fire.RemoveBanner();
    }

    protected override void OnVisualStateChanged(EVisualState state)
    {
        base.OnVisualStateChanged(state);
        ShowEffects();
    }

    // Shows or hides the city as it is drawn from near. For the player's own city that is its `Village`.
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

    private void CheckTroops()
    {
        LetTroopsBeSeen();
        UpdateSiege();
    }

    // Makes the city transparent while an army stands on the city's ground or marches across it, so that soldiers behind the temple are
    // seen.
    private void LetTroopsBeSeen()
    {
        if (IsDeinitializing || CityObjectData is not { } city)
            return;
        var isTransparent =
            CameraManager.Instance.CurrentLod >= LODViewResource.Instance.CanMarchLOD
            && GetVisualState() == EVisualState.ZoomInOut
            && FieldObjectManager.Instance.IsCollidingWithTroop(city);
        // Leaves the temple as it is unless the result has changed, since `SeeThrough` also makes the temple transparent, while it hides a
        // selected building.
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
        _fire.ForgetHouses();
        ShowWallEffect();
        _flag.Owner.LocalPosition = GetFlagPlace(city.Age);
        // Lays ground around other players' cities only. The player's own city already has ground of its own.
        if (!this.IsMine())
            _homeGround.LayAround(VillageResource.Instance.HomelandOf(city.CivilType), Width);
        RefreshIcon();
        ApplySize();
    }
}
