using NetworkMessage;

namespace Realm;

/// <summary>A crack, a pass or the sanctuary: its state, and who holds it.</summary>
public sealed class Conquest
{
    public EFieldObjectType Kind;
    public int SpotId;
    public long ObjectId;
    public EOccupiedBuildingState State;
    public DateTime Since;

    /// <summary>0 while its guardians hold it.</summary>
    public long AllianceId;
    public DateTime TakenAt;

    /// <summary>Its prize for the first conquest is gone.</summary>
    public bool IsFirstRewarded;

    /// <summary>How much of its own watch stood when that was last known, from 0 to 1, and when that was.</summary>
    public double Watch = 1;
    public DateTime WatchSince;
}
