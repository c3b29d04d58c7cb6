namespace Verdanth;

/// <summary>The rallies of the player's alliance. Nobody can call one yet, so there are none.</summary>
public sealed partial class RallyManager : VanillaSingleton<RallyManager>
{
    public Task RequestGetRallyInfoList() => Task.CompletedTask;

    public bool HaveMyAllianceRallyTroop() => false;

    public static bool IsRallyTarget(long objectId) => false;

    public static bool IsJoinedRally(long troopId) => false;
}
