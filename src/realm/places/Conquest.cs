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
}
