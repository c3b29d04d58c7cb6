namespace Verdanth;

/// <summary>The rallies of the player's alliance. Nobody can call one yet, so there are none.</summary>
public sealed partial class RallyManager : VanillaSingleton<RallyManager>
{
    public Task RequestGetRallyInfoList() => Task.CompletedTask;

    public bool HaveMyAllianceRallyTroop() => false;

    /// <summary>How long the rally that the player is calling shall wait for others.</summary>
    public DataCenter.RallyBasic.RallyReadyMinuteNode? RallyReadyMinuteNode { get; set; }

    public RallyInfoData? GetRallyInfoFromTargetObjectId(long objectId) => null;

    /// <summary>Tells the player if not.</summary>
    public bool CheckForJoinRallyWithTarget(IFieldObject? target, long soldierAmount) => false;

    public static bool IsRallyTarget(long objectId) => false;

    public static bool IsJoinedRally(long troopId) => false;
}
