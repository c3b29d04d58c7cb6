namespace Realm;

/// <summary>A player's city: its buildings and builders.</summary>
[Kept(typeof(BuildingFeature))]
public sealed class City
{
    public readonly Dictionary<ObjectIdType, BuildingData> Buildings = [];
    public readonly List<HiredWorkerData> HiredWorkers = [];
}
