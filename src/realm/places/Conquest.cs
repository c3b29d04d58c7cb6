namespace Realm;

/// <summary>The state of a crack, a pass or the sanctuary, and the alliance that holds it.</summary>
public sealed class Conquest
{
    public EFieldObjectType Kind;
    public int SpotId;
    public long ObjectId;
    public EOccupiedBuildingState State;
    public DateTime Since;

    /// <summary>The alliance that holds the place; 0 for none.</summary>
    public long AllianceId;
    public DateTime TakenAt;

    /// <summary>Whether the reward for the place's first conquest has been given.</summary>
    public bool IsFirstRewarded;

    /// <summary>How many of the place's own soldiers stood at `WatchSince`, as a fraction of all (0 to 1).</summary>
    public double Watch = 1;
    public DateTime WatchSince;
}
