namespace NetworkMessage;

/// <summary>How long a login lasts. Client and realm both use this.</summary>
public static class SessionRules
{
    /// <summary>The player has to log in again when the connection was lost, or the machine has slept, for longer than this.</summary>
    public static readonly TimeSpan LongestBreak = TimeSpan.FromMinutes(2);
}
