namespace Realm;

/// <summary>The allies' troops that have come to stay in a player's city, the newest first.</summary>
[Kept]
public sealed class SupportLog
{
    public readonly List<AllianceSupportTroopLogData> Entries = [];
}
