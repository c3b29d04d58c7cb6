using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>A whole city as it is drawn on the ground. It is built from its records in `Data`, and follows their changes.</summary>
public sealed class Village : Component, IViewedCity
{
    // Radius around the city's middle, as a fraction of its width, within which the player can zoom in closest.
    private const float InnerRadius = 0.5f;

    // Radius, as a fraction of the city's width, outside of which the player can zoom in no closer than over open land.
    private const float OuterRadius = 0.9f;

    // One drawing of each atlas page that every city needs: loading it loads the page. Other pages are loaded when something on them is
    // built.
    private static readonly string[] CommonDrawings =
    [
        "city/tree",
        "city/lamp",
        "city/lamplight",
        "city/lawn-1",
        "troops/woman-idle-1-0",
        "troops/woman-walk-1-0",
        "woods/oak-1",
        "woods/fir-1",
        "map/streamer-0",
        "map/birds-0",
    ];

    // A kind of building whose drawing is on the same atlas page as those of most other kinds.
    private const string UsualKind = "Pub";

    private readonly List<Sprite?> _common = [];
    private List<Sprite?> _drawings = [];
    private string[] _needed = [];
    private Asset<Atlas>? _buildings;
    private bool _isBuilt;

    [Required]
    public BuildingTiler Tiler { get; private set; }

    [Required]
    private AreaCircle _inner;

    [Required]
    private AreaCircle _outer;

    /// <summary>The records that the city is built from.</summary>
    public LatestVillageData Data { get; private set; } = new();

    public Castle? Castle { get; private set; }
    public long CharacterId { get; private set; }
    public ERelationship Relationship { get; private set; }
    public bool IsMyVillage => Relationship == ERelationship.Me;
    bool IViewedCity.IsMine => IsMyVillage;
    public string OwnerName { get; private set; } = "";

    /// <summary>Whether all objects are made and, in the player's own city, the camera has arrived after the login.</summary>
    public bool IsInitialize => _isBuilt && (!IsMyVillage || VillageManager.Instance.HasCameraArrived);

    public EAge LatestAge => Data.LatestAge.Value;
    public ECivilizationType CivilType => Data.LatestCivilType.Value;

    public void Initialize(Vector3 villagePosition, ERelationship relationship, long characterId, string ownerName)
    {
        (Relationship, CharacterId, OwnerName) = (relationship, characterId, ownerName);
        MoveTo(villagePosition);
        SoundDefaultResource.Instance.VillageSoundVolume?.Make(Owner);
    }

    public void MoveTo(Vector3 place)
    {
        Owner.Position = place with { Z = 0 };
        Castle?.RenewLand();
    }

    /// <summary>Makes everything that `data` tells of, once its pictures are loaded.</summary>
    public void OnInitializeVillageData(LatestVillageData data)
    {
        Data = data;
        Run(async token =>
        {
            Assets.GetBare("city").EndWith(Life).Value?.ComesLate = true;
            string[] common = [.. CommonDrawings, $"city/plaza-{(int)LatestAge + 1}"];
            // Loads all drawings at once: one after the other would take a frame each.
            foreach (var loading in Array.ConvertAll(common, drawing => Assets.Load<Sprite>(drawing, token).EndWith(Life)))
                _common.Add(await loading);
            await LoadBuildings(token);
            token.ThrowIfCancellationRequested();
            Build(data);
        });
    }

    /// <summary>
    /// Loads the buildings' pictures for the city's age, so that no frame has to wait for them. Called again whenever a building has
    /// reached a new level, since its new drawing may be on another page of the atlas.
    /// </summary>
    internal async Task LoadBuildings(CancellationToken token)
    {
        var address = $"buildings-{CivilType}-{(int)LatestAge + 1}";
        string[] needed =
        [
            .. Data.VillageEntireBuildingsData.Select(one => DrawingOf(one, UsualKind)).Distinct(),
            .. Data.VillageEntireBuildingsData.Where(static one => one is LatestMainBuildingData).Select(one => DrawingOf(one, "Temple")),
            $"{address}/House-1",
            $"{address}/Towntower",
        ];
        if (_needed.SequenceEqual(needed))
            return;
        _needed = needed;
        var old = _buildings?.Address == address ? null : _buildings;
        if (_buildings?.Address != address)
            _buildings = Assets.GetBare(address).EndWith(Life);
        List<Sprite?> drawings = [];
        foreach (var loading in Array.ConvertAll(needed, static drawing => Assets.Load<Sprite>(drawing)))
        {
            drawings.Add(await loading);
            loading.Dispose();
        }
        token.ThrowIfCancellationRequested();
        _drawings = drawings;
        if (IsMyVillage)
        {
            // Keeps the pictures in memory: painting them again would take longer than the camera's flight back to the city.
            drawings.ForEach(Assets.Keep);
            if (!drawings.Contains(null))
                VillageManager.Instance.KeepPictures(needed);
        }
        old?.Dispose();

        string DrawingOf(LatestBuildingData building, string kind) =>
            Building.DrawingOf($"{address}/{kind}-1", building.LevelData.Level, LatestAge);
    }

    /// <summary>
    /// Loads the city's pictures again if they were unloaded during a long absence, since the city may soon come into view.
    /// </summary>
    public void ExpectPictures()
    {
        _common.ForEach(Assets.Expect);
        _drawings.ForEach(Assets.Expect);
    }

    /// <summary>Whether all pictures of the city are loaded, so that it is drawn without gaps.</summary>
    public bool HasPictures => _common.TrueForAll(IsThere) && _drawings.TrueForAll(IsThere);

    private static bool IsThere(Sprite? sprite) => sprite is null or { IsThere: true };

    private void Build(LatestVillageData data)
    {
        Tiler.DataInitailize(CharacterId, LatestAge, Relationship);
        BuildCastle();
        foreach (var building in data.VillageEntireBuildingsData.ToArray())
            Create(building);
        Tiler.PlaceDecorations(data.Decorations.Layout());
        PlaceInvisibles();
        CameraManager.Instance.OnZoomChanged.Listen(Life, change => Tiler.OnZoomChanged(change));
        CameraManager.Instance.CurrentLodReactive.Subscribe(
            Life,
            level =>
            {
                foreach (var one in Tiler.WholeVillageObjects)
                    one.OnLodChanged(level);
            }
        );
        Tiler.OnZoomChanged(
            new ZoomChange(CameraManager.Instance.PrevLod, CameraManager.Instance.CurrentLod, CameraManager.Instance.DistanceFromViewPoint),
            fades: false
        );
        _isBuilt = true;
        if (!IsMyVillage)
            return;
        data.LatestAge.Skip(1).Subscribe(Life, Tiler.SetAge);
        GovernorManager.Instance.WallStatusData.CurrentState.Subscribe(Life, ShowWall);
        ConstructionManager.Instance.OnMovingResult.Subscribe(Life, _ => MoveFires());
        // A building's next level may wait for a mission's reward.
        QuestManager
            .Instance.GetGuideMissions()
            .OnUpdatedAttainment.Listen(Life, static _ => ConstructionManager.Instance.UpdateBuildingUpradableEffect());
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(Life, _ => Run(async token => await LoadBuildings(token)));
        CameraManager
            .Instance.CurrentLodReactive.Where(static level => !LODViewResource.IsVillageView(level))
            .Subscribe(Life, static _ => ConstructionManager.Instance.OnBuildCancelBtnClicked());
        ConstructionManager.Instance.Tiler = Tiler;
        VillageManager.Instance.OnCompleteMyVillageInitilizedObservable.OnNext(Unit.Default);
    }

    /// <summary>Shows the damage to another player's city that its record on the map tells of.</summary>
    public void PostInitializeForOtherCity(FieldObjectCity city)
    {
        city.OnSocialBuildingStateChanged.Listen(Life, ShowWall);
        ShowWall(city.CitySocialBuildingState);
    }

    private void ShowWall(ESocialBuildingState state) => Castle?.ShowWall(state, Tiler.GetVillageObjects<Building>());

    /// <summary>Moves the fires in the player's city to where the walls and the burning buildings are now.</summary>
    internal void MoveFires()
    {
        var state = GovernorManager.Instance.WallStatusData.CurrentState.Value;
        if (state != ESocialBuildingState.Normal)
            ShowWall(state);
    }

    /// <summary>
    /// Adds a new building to the player's city. If the player was placing it, the preview becomes the real building; otherwise a new view
    /// is made.
    /// </summary>
    public void OnAddMyBuildingData(LatestBuildingData added)
    {
        // While the city is loading, this is left to `Build`, which makes all buildings.
        if (_isBuilt && !Tiler.ConvertModelBuildingToRealBuilding(added))
            Create(added);
    }

    /// <summary>Adds new decorations to the player's city. While the city is loading, this is left to `Build`.</summary>
    public void OnAddMyDecorations(IEnumerable<(int TemplateId, short Index)> added)
    {
        if (_isBuilt)
            Tiler.PlaceDecorations(added);
    }

    public void Unselect()
    {
        if (!Tiler.IsTemporaryConstructionMode)
            Tiler.UnselectBuilding();
    }

    public void SetVillageTileActive(bool isActive)
    {
        if (!isActive)
            Tiler.EndChange();
        Tiler.Owner.Active = isActive;
    }

    /// <summary>Builds the ground and the walls for the city's current age.</summary>
    public void BuildCastle()
    {
        var template = DataContext.Tables.BuildingResourceFortress.GetDataNode(CivilType, LatestAge)?.TemplatePath;
        if (Castle is null)
            Castle = Assets.Get<Template>(template).EndWith(Life).Value?.Make<Castle>(Owner);
        var banner = BuildingResource.Instance.GetBuildingRelationshipColor(Relationship);
        Castle?.Build(LatestAge, CivilType, VillageManager.Instance.CellsOf(CharacterId), banner);
        var width = LogicalGridPositionData.Instance.GetLogicalGridPositionValue(LatestAge)?.SizeX ?? 0;
        (_inner.Radius, _outer.Radius) = (width * InnerRadius, width * OuterRadius);
    }

    /// <summary>Gives the flags on the temple, the gates and the towers the colour of the owner's side, which may have changed.</summary>
    public void Recolor(Color banner)
    {
        Tiler.MainBuilding?.RecolorFar(banner);
        Castle?.Recolor(banner);
    }

    protected override void OnDestroyed()
    {
        if (IsMyVillage && ConstructionManager.Instance.Tiler == Tiler)
            ConstructionManager.Instance.Tiler = null;
        base.OnDestroyed();
    }

    // A building that cannot be made is left out, so that the rest of the city still appears.
    private void Create(LatestBuildingData building)
    {
        try
        {
            Tiler.CreateBuilding(building);
        }
        catch (Exception e)
        {
            Log.Exception(e, $"{building.BasicData.Id} in the city");
        }
    }

    // Places wall and guard post, which have no view of their own, at their parts of the castle. A touch on such a part selects the
    // building.
    internal void PlaceInvisibles()
    {
        if (!IsMyVillage || Castle is not { } castle)
            return;
        foreach (var building in new[] { Tiler.Wall, Tiler.GuardPost })
        {
            if (building is null || castle.PartOf(building.BuildingType) is not { } part)
                continue;
            building.StandAt(part.Owner.Position);
            part.SelectEvent = place =>
            {
                building.SetWorldPosition(place);
                building.PlaceUpgradeMark();
                var isSelected = Tiler.OnSelect(building, false);
                // A balloon over the building may have taken the touch.
                if (!isSelected && !building.IsSelected)
                {
                    building.SetWorldPosition(building.ConfirmedPosition);
                    building.PlaceUpgradeMark();
                }
                return isSelected;
            };
        }
    }
}
