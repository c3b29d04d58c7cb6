namespace Realm;

/// <summary>What a damaged file has cost. The first world keeps this until a player has read it.</summary>
[Kept]
internal sealed class Damage
{
    /// <summary>Where the damaged file is now; empty when there is nothing to report.</summary>
    public string File = "";

    /// <summary>Names of the parts that come from an older copy, and of those that couldn't be read anywhere.</summary>
    public readonly HashSet<string> Older = [],
        Lost = [];

    /// <summary>True when no character is left, so that a new world begins.</summary>
    public bool IsAllLost;

    /// <summary>When the oldest copy that parts were restored from was made.</summary>
    public DateTime? Since;

    /// <summary>What the player is told; null when no part was lost or restored from a copy.</summary>
    public KeepingNotice? Notice =>
        File.Length > 0 && (IsAllLost || Older.Count + Lost.Count > 0) ? new KeepingNotice(File, "", Since, Older, Lost, IsAllLost) : null;

    /// <summary>Clears the report after the player has read it. Returns an empty answer for the client.</summary>
    public string Forget()
    {
        (File, Since, IsAllLost) = ("", null, false);
        Older.Clear();
        Lost.Clear();
        return "{}";
    }
}
