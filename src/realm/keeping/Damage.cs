using NetworkMessage;

namespace Realm;

/// <summary>What a damaged file has cost. The first world keeps it until a player has read it.</summary>
[Kept]
internal sealed class Damage
{
    /// <summary>Where the damaged file lies now; empty when there is nothing to tell.</summary>
    public string File = "";

    /// <summary>The parts that are as a copy had them, and those that nothing could be read of.</summary>
    public readonly HashSet<string> Older = [],
        Lost = [];

    /// <summary>No character is left: a new world begins.</summary>
    public bool IsAllLost;

    /// <summary>When the oldest copy that was used was made.</summary>
    public DateTime? Since;

    /// <summary>Null also when the damage has cost nothing.</summary>
    public KeepingNotice? Notice =>
        File.Length > 0 && (IsAllLost || Older.Count + Lost.Count > 0) ? new KeepingNotice(File, "", Since, Older, Lost, IsAllLost) : null;

    /// <summary>The player has read it. Returns an empty answer.</summary>
    public string Forget()
    {
        (File, Since, IsAllLost) = ("", null, false);
        Older.Clear();
        Lost.Clear();
        return "{}";
    }
}
