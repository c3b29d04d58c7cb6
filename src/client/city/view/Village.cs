using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>A whole city on the ground. It is made of the records and follows them: new buildings, and new ages.</summary>
public sealed class Village : Component, IViewedCity
{
    // How far from its middle the camera counts as being in a city, in parts of its width.
    private const float InnerPart = 0.5f;
    private const float OuterPart = 0.9f;

    // Each stands for the page that it lies on. Further pages come when something of them is built.
    private static readonly string[] Common =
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

    // Stands for the page of most kinds of buildings.
    private const string Usual = "Pub";

    private readonly List<Sprite?> _common = [];
    private List<Sprite?> _drawings = [];
    private string[] _needed = [];
    private Asset<Atlas>? _buildings;
    private bool _isBuilt;

    [Required]
    public BuildingTiler Tiler { get; private set; } = null!;

    [Required]
    private AreaCircle _inner = null!;

    [Required]
    private AreaCircle _outer = null!;

    /// <summary>What it is made of.</summary>
    public LatestVillageData Data { get; private set; } = new();

    public Castle? Castle { get; private set; }
    public long CharacterId { get; private set; }
    public ERelationship Relationship { get; private set; }
    public bool IsMyVillage => Relationship == ERelationship.Me;
    bool IViewedCity.IsMine => IsMyVillage;
    public string OwnerName { get; private set; } = "";

    /// <summary>Everything stands, and the camera has come after the login.</summary>
    public bool IsInitialize => _isBuilt && (!IsMyVillage || VillageManager.Instance.HasCameraArrived);

    public EAge LatestAge => Data.LatestAge.Value;
    public ECivilizationType CivilType => Data.LatestCivilType.Value;

    public void Initialize(Vector3 villagePosition, ERelationship relationship, long characterId, string ownerName)
    {
        (Relationship, CharacterId, OwnerName) = (relationship, characterId, ownerName);
        MoveTo(villagePosition);
        SoundDefaultResource.Instance.VillageSoundVolume?.Make(Owner);
    }

    public void MoveTo(Vector3 place) => Owner.Position = place with { Z = 0 };

    /// <summary>Builds everything that the records know, as soon as its pictures are there.</summary>
    public void OnInitializeVillageData(LatestVillageData data)
    {
        Data = data;
        Run(async token =>
        {
            Assets.GetBare("city").EndWith(Life).Value?.ComesLate = true;
            string[] common = [.. Common, $"city/plaza-{(int)LatestAge + 1}"];
            // All at once: one after the other would take a frame each.
            foreach (var loading in Array.ConvertAll(common, drawing => Assets.Load<Sprite>(drawing, token).EndWith(Life)))
                _common.Add(await loading);
            await LoadBuildings(token);
            token.ThrowIfCancellationRequested();
            Build(data);
        });
    }

    /// <summary>
    /// The buildings' pictures in the city's age. They are many: nothing should have to wait for them inside a frame. Each step of growth has
    /// a page of its own, and one for its temple, so this is asked again whenever a building has grown.
    /// </summary>
    internal async Task LoadBuildings(CancellationToken token)
    {
        var address = $"buildings-{CivilType}-{(int)LatestAge + 1}";
        string[] needed =
        [
            .. Data.VillageEntireBuildingsData.Select(one => DrawingOf(one, Usual)).Distinct(),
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
            // Painting them anew takes longer than the flight home.
            drawings.ForEach(Assets.Keep);
            if (!drawings.Contains(null))
                VillageManager.Instance.KeepPictures(needed);
        }
        old?.Dispose();

        string DrawingOf(LatestBuildingData building, string kind) =>
            Building.DrawingOf($"{address}/{kind}-1", building.LevelData.Level, LatestAge);
    }

    /// <summary>The city may come into view soon: its pictures have left if the player was away for long.</summary>
    public void ExpectPictures()
    {
        _common.ForEach(Assets.Expect);
        _drawings.ForEach(Assets.Expect);
    }

    /// <summary>It could be drawn now without gaps.</summary>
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
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(Life, _ => Run(async token => await LoadBuildings(token)));
        CameraManager
            .Instance.CurrentLodReactive.Where(static level => !LODViewResource.IsVillageView(level))
            .Subscribe(Life, static _ => ConstructionManager.Instance.OnBuildCancelBtnClicked());
        ConstructionManager.Instance.Tiler = Tiler;
        VillageManager.Instance.OnCompleteMyVillageInitilizedObservable.OnNext(Unit.Default);
    }

    /// <summary>Another player's city, built by now, follows what its place on the map tells.</summary>
    public void PostInitializeForOtherCity(FieldObjectCity city)
    {
        city.OnSocialBuildingStateChanged.Listen(Life, ShowWall);
        ShowWall(city.CitySocialBuildingState);
    }

    private void ShowWall(ESocialBuildingState state) => Castle?.ShowWall(state, Tiler.GetVillageObjects<Building>());

    /// <summary>
    /// A building that was being placed is real now. One that nobody placed, or that the player gave up meanwhile, is made anew.
    /// </summary>
    public void OnAddMyBuildingData(LatestBuildingData added)
    {
        // Before that it waits with all the others.
        if (_isBuilt && !Tiler.ConvertModelBuildingToRealBuilding(added))
            Create(added);
    }

    /// <summary>Before the city is built, they wait with the buildings.</summary>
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

    /// <summary>The ground of a new age, with its walls.</summary>
    public void BuildCastle()
    {
        var template = DataContext.Tables.BuildingResourceFortress.GetDataNode(CivilType, LatestAge)?.TemplatePath;
        if (Castle is null)
            Castle = Assets.Get<Template>(template).EndWith(Life).Value?.Make<Castle>(Owner);
        var banner = BuildingResource.Instance.GetBuildingRelationshipColor(Relationship);
        Castle?.Build(LatestAge, CivilType, VillageManager.Instance.CellsOf(CharacterId), banner);
        var width = LogicalGridPositionData.Instance.GetLogicalGridPositionValue(LatestAge)?.SizeX ?? 0;
        (_inner.Radius, _outer.Radius) = (width * InnerPart, width * OuterPart);
    }

    protected override void OnDestroyed()
    {
        if (IsMyVillage && ConstructionManager.Instance.Tiler == Tiler)
            ConstructionManager.Instance.Tiler = null;
        base.OnDestroyed();
    }

    // One bad building is not the city's loss.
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

    // Wall and guard post are touched where the castle has them.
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
                return Tiler.OnSelect(building, false);
            };
        }
    }
}
