using System.Numerics;

namespace Verdanth;

/// <summary>Makes the buildings and decorations of one city, finds them again, and knows which one is selected.</summary>
public sealed partial class BuildingTiler : Component
{
    private readonly List<VillageObject> _currentVillageObjects = [];
    private ERelationship _relationship;
    private long _characterId;

    [Required]
    public AssetRef<Template> BuildingObjectAsset;

    [Required]
    public AssetRef<Template> DecorationAsset;

    public Building? MainBuilding { get; private set; }
    public Building? GuardPost { get; private set; }
    public Building? Wall { get; private set; }

    /// <summary>All buildings and decorations that stand, without those that are still being placed.</summary>
    public IReadOnlyList<VillageObject> WholeVillageObjects => _currentVillageObjects;

    public VillageObject? SelectedVillageObject { get; private set; }

    /// <summary>Buildings and decorations that the player is still placing.</summary>
    public List<VillageObject> ModelVillageObjects { get; } = [];

    public EAge Age { get; private set; }

    // The marks on the ground for the selected object; null in other players' cities.
    private CastleGrid? Marks => _isMyVillage ? Village.Castle?.Grid : null;

    private Village Village => FindAbove<Village>()!;
    private bool _isMyVillage;
    private CityCells Cells => VillageManager.Instance.CellsOf(_characterId);

    public void DataInitailize(long characterId, EAge age, ERelationship relationship)
    {
        (_characterId, Age, _relationship) = (characterId, age, relationship);
        _isMyVillage = relationship == ERelationship.Me;
    }

    public void SetAge(EAge newAge) => Age = newAge;

    public Vector3 GridPositionToWorldPosition(GridPosition cell) =>
        GridPosition.GridPositionToLocalPosition(cell.X, cell.Y) + Owner.Position;

    public (Vector3 Position, int X, int Y) SnapWorldPosition(Vector3 worldPosition)
    {
        var (position, x, y) = GridPosition.SnapLocalPosition(worldPosition - Owner.Position);
        return (position + Owner.Position, x, y);
    }

    // --- Making and taking away

    public void CreateBuilding(LatestBuildingData data)
    {
        var building = Take<Building>(BuildingObjectAsset);
        building.Initialize(_characterId, data, Age);
        if (building.IsMainBuiling)
            MainBuilding = building;
        else if (building.BuildingType == EBuildingType.GuardPost)
            GuardPost = building;
        else if (building.BuildingType == EBuildingType.Wall)
            Wall = building;
        _currentVillageObjects.Add(building);
        if (building.IsInvisible)
            return;

        building.SetWorldPosition(GridPositionToWorldPosition(building.GridPosition), isInit: true);
        Cells.PutBuilding(building.ObjectId.objectId, building.GridPosition, building);
        building.UpdateBuildingVisualTemplate(_relationship);
        if (!building.IsMainBuiling)
            building.EnableByCollision(_farView < 1);
        if (_isMyVillage)
            building.BindEvent(OnSelect, OnMoving, OnMovingEnd);
    }

    /// <summary>
    /// Turns a building that the player was placing into a real one, since the server has told of it. Returns false when it is no longer
    /// being placed.
    /// </summary>
    public bool ConvertModelBuildingToRealBuilding(LatestBuildingData data)
    {
        if (
            ModelVillageObjects.Find(one =>
                one.TemplateId == data.BasicData.TemplateId
                && (one.GetMoveGridPosition().X, one.GetMoveGridPosition().Y) == (data.GridPosX, data.GridPosY)
            )
            is not Building building
        )
            return false;
        ModelVillageObjects.Remove(building);
        building.SubmitMovePositionToPosition(
            new GridPosition(data.GridPosX, data.GridPosY, building.Size),
            GridPositionToWorldPosition(new GridPosition(data.GridPosX, data.GridPosY))
        );
        building.ConvertToNormalBuilding(data);
        building.SetWorldPosition(building.ConfirmedPosition);
        building.BindEvent(OnSelect, OnMoving, OnMovingEnd);
        _currentVillageObjects.Add(building);
        Cells.PutBuilding(building.ObjectId.objectId, building.GridPosition, building);
        if (SelectedVillageObject == building)
            UnselectBuilding();
        return true;
    }

    public void DestroyBuilding(ObjectIdType id)
    {
        if (GetBuilding(id) is not { } building)
            return;
        if (SelectedVillageObject == building)
            UnselectBuilding();
        _currentVillageObjects.Remove(building);
        ObjectPool.Keep(building.Owner);
    }

    private T Take<T>(AssetRef<Template> asset)
        where T : VillageObject =>
        ObjectPool.Take(asset, Owner, Vector3.Zero)?.Find<T>()
        ?? throw new InvalidOperationException($"{asset.Address} is no {typeof(T).Name}");

    // --- Finding

    public Building? GetBuilding(ObjectIdType id)
    {
        foreach (var one in _currentVillageObjects)
            if (one.ObjectId == id)
                return one as Building;
        return null;
    }

    /// <summary>Returns the first building of this kind.</summary>
    public Building? GetBuilding(EBuildingType type) => _currentVillageObjects.Find(one => one.BuildingType == type) as Building;

    public IEnumerable<Building> GetBuildings(EBuildingType type) =>
        _currentVillageObjects.OfType<Building>().Where(one => one.BuildingType == type);

    public IEnumerable<T> GetVillageObjects<T>()
        where T : VillageObject => _currentVillageObjects.OfType<T>();

    public IEnumerable<T> GetVillageObjects<T>(int templateId)
        where T : VillageObject => GetVillageObjects<T>().Where(one => one.TemplateId == templateId);

    // --- Selecting

    /// <summary>
    /// Selects a touched object, and returns whether it did. A balloon over a building takes the touch first, unless `force` is set.
    /// </summary>
    public bool OnSelect(VillageObject one, bool force)
    {
        _movingOffset = null;
        if (
            IsTemporaryConstructionMode
            || !LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod)
            || SelectedVillageObject == one
        )
            return false;
        UnselectBuilding();
        if (!force && one is Building building && building.OnBalloonTouch())
            return false;
        Select(one);
        return true;
    }

    // Selects an object that is still being placed, and returns whether it is selected.
    private bool OnSelectTemporary(VillageObject one, bool force)
    {
        if (SelectedVillageObject == one)
            return true;
        if (IsTemporaryConstructionMode)
            return false;
        UnselectBuilding();
        Select(one);
        return true;
    }

    public bool UnselectBuilding()
    {
        if (SelectedVillageObject is not { } selected)
            return false;
        ClearSelectedVillageObjectGroup(selected);
        SelectedVillageObject = null;
        DimAllButSelected();
        _movingOffset = null;
        Marks?.Hide();
        if (!selected.IsAlive())
            return true;
        selected.Unselect();
        ConstructionManager.Instance.OnUnselect.OnNext(selected);
        return true;
    }

    /// <summary>Whether a new building is selected and being placed. Nothing else can be selected then.</summary>
    public bool IsTemporaryConstructionMode => SelectedVillageObject is { IsTemporaryBuilding: true, IsUnderConstruction: false };

    private void Select(VillageObject one)
    {
        SelectedVillageObject = one;
        DimAllButSelected();
        if (!one.IsInvisible)
            Marks?.SetArrowMarker(one.GetMoveGridPosition(), one.Owner.Position);
        one.MoveCameraBoundaryForThis();
        one.Select();
        ConstructionManager.Instance.OnSelect.OnNext(one);
    }
}
