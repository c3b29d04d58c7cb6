namespace Verdanth;

/// <summary>
/// The data of a city of the player's alliance, for the map at the farthest zoom. The client makes it; no server sends it.
/// </summary>
public sealed class AllianceCityFilterViewData : FilterViewData
{
    public bool IsLeader { get; private init; }

    public static AllianceCityFilterViewData Create(AllianceCityData city) =>
        new()
        {
            type = EFieldObjectType.City,
            objectId = city.objectId,
            position = city.position,
            IsLeader = city.leader,
        };
}
