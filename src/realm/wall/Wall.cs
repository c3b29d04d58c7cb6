using NetworkMessage;

namespace Realm;

/// <summary>A player's wall. It counts what is broken, so that a new level adds its durability whole.</summary>
[Kept]
public sealed class Wall
{
    public long Damage;
    public ESocialBuildingState State;

    /// <summary>When the fire, or the smoke after it, is over.</summary>
    public DateTime StateEnd;

    /// <summary>The fire's damage is counted up to this moment.</summary>
    public DateTime BurntUntil;
    public DateTime LastRepair = DateTime.UnixEpoch;

    /// <summary>The template ids of its defenders; 0 for nobody.</summary>
    public int MainCommander,
        SubCommander;

    /// <summary>The player has chosen the main one. Else it is the best who is at home.</summary>
    public bool IsMainChosen;

    /// <summary>Seconds of play since raiders last came.</summary>
    public double SecondsOfPeace;
}
