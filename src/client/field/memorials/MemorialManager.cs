using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Holds the memorials of the world that the player is in, one at each of the map's spots for memorials.</summary>
public sealed partial class MemorialManager : ComponentSingleton<MemorialManager>
{
    private const int MemorialsPerLeaf = 20;
    private const int FramesBetweenChecks = 10;

    private readonly Dictionary<int, FieldObjectMemorial> _memorials = [];

    // The last known state of the memorial at each spot in the player's own world. It is kept while the player visits another world.
    private readonly Dictionary<int, MemorialData> _memorialFullData = [];

    private readonly FieldObjectCommonSpawner _spawner = new(
        new FieldObjectQuadTree(MemorialsPerLeaf, new Area(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize))
    );

    public IReadOnlyCollection<FieldObjectMemorial> Memorials => _memorials.Values;

    /// <summary>
    /// Raised when the memorials or their states have changed, and when the server has answered the player's request that memorials of a
    /// certain kind are put to sleep last.
    /// </summary>
    public Signal OnMemorialDataUpdated { get; } = new();

    public FieldObjectMemorial? GetMemorialData(int spawnTemplateId) => _memorials.GetValueOrDefault(spawnTemplateId);

    public void OnSC_MEMORIAL_FULL_DATA(SC_MEMORIAL_FULL_DATA message)
    {
        Remember(message.fullData);
        _deactivationLockedMemorialTIds = [.. message.deactiveLockedMemorialTIds ?? []];
        Clear();
        UpdateMemorials(message.fullData, init: true);
    }

    public void OnSC_MEMORIAL_UPDATE(SC_MEMORIAL_UPDATE message)
    {
        Remember(message.updateMemorial);
        UpdateMemorials(message.updateMemorial, init: false);
    }

    /// <summary>
    /// Creates the memorials of the world that the player visits. They are shown as buried, except in the player's own world, whose states
    /// are known.
    /// </summary>
    public void UpdateMemorialFullData(bool isOrginServer)
    {
        Clear();
        var spots = FieldMapResource.GetStaticSpotGroupNode(EFieldObjectType.Memorial)?.SpotDataList ?? [];
        UpdateMemorials([.. spots.Select(spot => StateOf(spot.TemplateId))], init: true);

        MemorialData StateOf(int spotId) =>
            isOrginServer && _memorialFullData.TryGetValue(spotId, out var known)
                ? known
                : new MemorialData { spawnTemplateId = spotId, state = EMemorialState.Excavatable };
    }

    public void Clear()
    {
        _spawner.Clear();
        _memorials.Clear();
    }

    protected override void OnFrame()
    {
        if (_memorials.Count == 0 || GameClock.Frame % FramesBetweenChecks != 0 || GameStarter.GameState != GameStarter.EGameState.Ingame)
            return;
        var camera = CameraManager.Instance;
        _spawner.Update(camera.IsFilterView ? default : camera.InjectionBoundRect);
    }

    private void Remember(List<MemorialData> records)
    {
        foreach (var record in records)
            _memorialFullData[record.spawnTemplateId] = record;
    }

    private void UpdateMemorials(List<MemorialData> records, bool init)
    {
        var levels = GetLevels();
        foreach (var record in records)
        {
            if ((GetMemorialData(record.spawnTemplateId) ?? Create(record.spawnTemplateId)) is not { } memorial)
                continue;
            memorial.UpdateData(record, init);
            FilterViewManager.Instance.SpawnOrUpdate(
                new MemorialFilterViewData
                {
                    objectId = memorial.ObjectId,
                    type = EFieldObjectType.Memorial,
                    position = memorial.GetWorldPosition(),
                    state = memorial.State,
                    templateId = memorial.Node.TemplateId,
                }
            );
        }
        ShowRisenLevels(levels);
        OnMemorialDataUpdated.Raise();
    }

    // Creates the memorial at a spot. Returns null when the tables don't know the spot or its kind.
    private FieldObjectMemorial? Create(int spotId)
    {
        var spot = FieldMapResource
            .GetStaticSpotGroupNode(EFieldObjectType.Memorial)
            ?.SpotDataList.FirstOrDefault(one => one.TemplateId == spotId);
        if (spot is null || DataContext.Tables.FieldObjectMemorial.GetDataNodeByIndex(spot.SpawnId) is not { } row)
            return null;
        var place = new Vector2(spot.Position.X, spot.Position.Y);
        var memorial = new FieldObjectMemorial(new(EFieldObjectType.Memorial, EFieldObjectDataType.Field, place, 0, spotId), row);
        _memorials[spotId] = memorial;
        _spawner.AddData(memorial);
        return memorial;
    }
}
