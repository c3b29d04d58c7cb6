using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The memorials of the player's world: one on each spot that the server has told of.</summary>
public sealed class MemorialManager : ComponentSingleton<MemorialManager>
{
    private const int MemorialsInLeaf = 20;
    private const int FramesBetweenLooks = 10;

    private readonly Dictionary<int, FieldObjectMemorial> _memorials = [];

    private readonly FieldObjectCommonSpawner _spawner = new(
        new FieldObjectQuadTree(MemorialsInLeaf, new Area(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize))
    );

    public IReadOnlyCollection<FieldObjectMemorial> Memorials => _memorials.Values;

    /// <summary>A memorial is new, or has another state.</summary>
    public Signal<FieldObjectMemorial> OnUpdateMemorial { get; } = new();

    public FieldObjectMemorial? GetMemorial(int spawnTemplateId) => _memorials.GetValueOrDefault(spawnTemplateId);

    public void OnSC_MEMORIAL_FULL_DATA(SC_MEMORIAL_FULL_DATA message)
    {
        Clear();
        UpdateMemorials(message.fullData, init: true);
    }

    public void OnSC_MEMORIAL_UPDATE(SC_MEMORIAL_UPDATE message) => UpdateMemorials(message.updateMemorial, init: false);

    public void Clear()
    {
        _spawner.Clear();
        _memorials.Clear();
    }

    protected override void OnFrame()
    {
        if (_memorials.Count == 0 || GameClock.Frame % FramesBetweenLooks != 0 || GameStarter.GameState != GameStarter.EGameState.Ingame)
            return;
        var camera = CameraManager.Instance;
        _spawner.Update(camera.IsFilterView ? default : camera.InjectionBoundRect);
    }

    private void UpdateMemorials(List<MemorialData> records, bool init)
    {
        foreach (var record in records)
        {
            if ((GetMemorial(record.spawnTemplateId) ?? Create(record.spawnTemplateId)) is not { } memorial)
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
            OnUpdateMemorial.Raise(memorial);
        }
    }

    // Null for a spot or a kind that the tables do not know.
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
