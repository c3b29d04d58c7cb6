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

    /// <summary>When the oldest copy that was used was made.</summary>
    public DateTime? Since;

    public KeepingNotice? Notice => File.Length == 0 ? null : new KeepingNotice(File, "", Since, Older, Lost);

    /// <summary>The player has read it. Returns an empty answer.</summary>
    public string Forget()
    {
        (File, Since) = ("", null);
        Older.Clear();
        Lost.Clear();
        return "{}";
    }
}
