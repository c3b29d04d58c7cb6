namespace Realm;

/// <summary>A player's wall. Its damage is saved, not what is left of it, so that a higher level adds all its hit points.</summary>
[Kept]
public sealed class Wall
{
    public long Damage;
    public ESocialBuildingState State;

    /// <summary>When the fire ends, or the smoke that follows it.</summary>
    public DateTime StateEnd;

    /// <summary>The time up to which the fire's damage has been counted.</summary>
    public DateTime BurntUntil;
    public DateTime LastRepair = DateTime.UnixEpoch;

    /// <summary>The template ids of the commanders who defend the wall; 0 for none.</summary>
    public int MainCommander,
        SubCommander;

    /// <summary>Whether the player has chosen the main commander. Otherwise it is the strongest who is at home.</summary>
    public bool IsMainChosen;

    /// <summary>
    /// Seconds online that count towards the next raid. A raid sets them to 0; a login, a peace shield or a move of the city can lower
    /// them.
    /// </summary>
    public double SecondsOfPeace;
}
