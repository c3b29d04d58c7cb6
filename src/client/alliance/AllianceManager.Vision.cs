/*
 * Pairs each city or fort with an object that clears fog and a marker in `FilterViewManager`. The
 * init messages replace all entries of one kind, the change messages only those they name, and
 * both end in `ChangeVisionData`. `RemoveVisionData` undoes both halves of an entry.
 */
namespace Verdanth;

// The members' cities and the alliance's forts. They clear the fog around them and are marked on the map when the camera is far away.
// Cities are marked on the minimap, too.
public sealed partial class AllianceManager
{
    /// <summary>
    /// Keyed by object id, cities and forts together. Take entries out only through
    /// `RemoveVisionData`, or their vision stays undisposed and their marker stays spawned.
    /// </summary>
    private readonly Dictionary<long, (FilterViewData Record, FieldObjectVisionGroupData Vision)> _visionDatas = [];

    public Signal OnVisionDataChanged { get; } = new();

    public IEnumerable<AllianceCityFilterViewData> MemberCities =>
        _visionDatas.Values.Select(static one => one.Record).OfType<AllianceCityFilterViewData>();

    /// <summary>
    /// Returns a member's city as a target for the camera, also where the map is not loaded; null when `cityId` is no member's city.
    /// </summary>
    public ICameraFocusable? FindMemberCity(long cityId) =>
        MemberCities.FirstOrDefault(one => one.objectId == cityId) is { } city
            ? new CameraShortcutByServerData(
                CameraSettingResource.ObjectTypeToCameraActionTargetType(city.type),
                cityId,
                city.position,
                city.type
            )
            : null;

    public bool HasVisionData(long objectId) => _visionDatas.ContainsKey(objectId);

    public void OnSC_INIT_ALLIANCE_CITY(SC_INIT_ALLIANCE_CITY message) =>
        ReplaceVisionData(EFieldObjectType.City, message.data.Select(AllianceCityFilterViewData.Create));

    /// <summary>
    /// Updated cities are treated like added ones: their entry is removed and built anew.
    /// </summary>
    public void OnSC_CHANGE_ALLIANCE_CITY(SC_CHANGE_ALLIANCE_CITY message) =>
        ChangeVisionData(message.added.Concat(message.updated).Select(AllianceCityFilterViewData.Create), message.deleted);

    public void OnSC_INIT_ALLIANCE_FORT(SC_INIT_ALLIANCE_FORT message) =>
        ReplaceVisionData(EFieldObjectType.AllianceBuilding, message.data.Select(ToFilterViewData));

    public void OnSC_CHANGE_ALLIANCE_FORT(SC_CHANGE_ALLIANCE_FORT message) =>
        ChangeVisionData(message.added.Select(ToFilterViewData), message.deleted);

    /// <summary>
    /// The keys are copied because the dictionary shrinks while they are worked through.
    /// </summary>
    public void ClearVisionData() => ChangeVisionData([], [.. _visionDatas.Keys]);

    /// <summary>
    /// The alliance's id, initial and symbol are not taken from the fort but from `Info`, as it
    /// stands at that moment.
    /// </summary>
    private FilterViewData ToFilterViewData(AllianceFortData fort) =>
        new AllianceBuildingFilterViewData
        {
            type = EFieldObjectType.AllianceBuilding,
            objectId = fort.objectId,
            position = fort.position,
            templateId = fort.templateId,
            allianceId = Info.Id,
            allianceInitial = Info.Initial,
            symbol = Info.Symbol,
        };

    private void ReplaceVisionData(EFieldObjectType kind, IEnumerable<FilterViewData> told)
    {
        // `ToList` ends the enumeration before the first removal. Entries of the other kind stay.
        _visionDatas.Keys.Where(id => _visionDatas[id].Record.type == kind).ToList().ForEach(RemoveVisionData);
        ChangeVisionData(told, []);
    }

    private void ChangeVisionData(IEnumerable<FilterViewData> told, List<long> gone)
    {
        foreach (var record in told)
        {
            // Overwriting the entry alone would leave the old vision undisposed.
            RemoveVisionData(record.objectId);
            _visionDatas[record.objectId] = (
                record,
                new FieldObjectVisionGroupData(FogManager.Instance.FogData, record.type, record.position)
            );
            FilterViewManager.Instance.SpawnOrUpdate(record);
        }
        // Runs last, so an id that is both told and gone ends up removed.
        gone.ForEach(RemoveVisionData);
        OnVisionDataChanged.Raise();
    }

    /// <summary>
    /// Ignores an unknown id, so it can be called before every insertion.
    /// </summary>
    private void RemoveVisionData(long objectId)
    {
        if (!_visionDatas.Remove(objectId, out var entry))
            return;
        entry.Vision.Dispose();
        FilterViewManager.Instance.Despawn(entry.Record);
    }
}
