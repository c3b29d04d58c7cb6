namespace Verdanth;

/// <summary>The rallies of the player's alliance. Nobody can call one yet, so there are none.</summary>
public sealed class RallyManager : VanillaSingleton<RallyManager>
{
    public static bool IsRallyTarget(long objectId) => false;

    public static bool IsJoinedRally(long troopId) => false;
}
