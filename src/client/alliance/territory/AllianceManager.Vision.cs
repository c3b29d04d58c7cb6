/*
 * Keeps a view record and a fog vision for each member city, keyed by object id. The initial list,
 * later changes and clearing all pass through ChangeCities, which removes cities, adds or replaces
 * others and then raises OnVisionDataChanged once for the whole batch.
 */
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Where the members of the player's alliance live. Each city sees through the fog, and is marked on the plan and the minimap.</summary>
public sealed partial class AllianceManager
{
    private readonly Dictionary<long, (AllianceCityFilterViewData Record, FieldObjectVisionGroupData Vision)> _visionDatas = [];

    public Signal OnVisionDataChanged { get; } = new();

    public IEnumerable<AllianceCityFilterViewData> MemberCities => _visionDatas.Values.Select(static city => city.Record);

    /// <summary>
    /// Every known city is dropped first, so one that the message leaves out disappears. The keys
    /// are copied to a list because ForgetCity removes entries during the loop.
    /// </summary>
    public void OnSC_INIT_ALLIANCE_CITY(SC_INIT_ALLIANCE_CITY message) => ChangeCities([.. _visionDatas.Keys], message.data);

    public void OnSC_CHANGE_ALLIANCE_CITY(SC_CHANGE_ALLIANCE_CITY message) =>
        ChangeCities(message.deleted, message.added.Concat(message.updated));

    public void ClearVisionData() => ChangeCities([.. _visionDatas.Keys], []);

    private void ChangeCities(List<long> gone, IEnumerable<AllianceCityData> told)
    {
        gone.ForEach(ForgetCity);
        foreach (var city in told)
        {
            // An updated city is forgotten first, so that its old vision is disposed before a new
            // one is made at the told position. For a new city this does nothing.
            ForgetCity(city.objectId);
            var record = AllianceCityFilterViewData.Create(city);
            _visionDatas[city.objectId] = (record, new FieldObjectVisionGroupData(FogManager.Instance.FogData, record.type, city.position));
            FilterViewManager.Instance.SpawnOrUpdate(record);
        }
        OnVisionDataChanged.Raise();
    }

    private void ForgetCity(long objectId)
    {
        if (!_visionDatas.Remove(objectId, out var city))
            return;
        city.Vision.Dispose();
        FilterViewManager.Instance.Despawn(city.Record);
    }
}
