namespace NetworkMessage;

/// <summary>What the server configuration says of the file that keeps the worlds, when there is something to tell.</summary>
/// <param name="File">Where it lies, or the damaged one that was put aside.</param>
/// <param name="Fault">Why it cannot be read or written: nobody can play now. Empty when the worlds are there. See also `Taken` and `Newer`.</param>
/// <param name="Since">The moment to which the parts in `Older` have gone back.</param>
/// <param name="Lost">The parts that begin anew.</param>
/// <param name="IsAllLost">No character could be read: a new world begins.</param>
public sealed record KeepingNotice(
    string File,
    string Fault,
    DateTime? Since,
    IReadOnlyCollection<string> Older,
    IReadOnlyCollection<string> Lost,
    bool IsAllLost = false
)
{
    /// <summary>Its name in the configuration.</summary>
    public const string Key = "keeping";

    /// <summary>The fault of a file that another realm has open: the game runs in another window.</summary>
    public const string Taken = "taken";

    /// <summary>The fault of a file that a newer version of the game has written.</summary>
    public const string Newer = "newer";

    /// <summary>What a client asks for when the player has read it.</summary>
    public const string ReadPath = "/keeping/read";
}
