namespace NetworkMessage;

/// <summary>
/// A problem with the file in which the local server saves its worlds. The server's configuration carries it to the client; it is absent
/// when all is well.
/// </summary>
/// <param name="File">The path of that file, or of the damaged file that was renamed.</param>
/// <param name="Fault">Why the file can't be read or written, `Taken` or `Newer`: the game can't be played now. Empty when it can.</param>
/// <param name="Since">When the oldest copy was saved from which parts in `Older` were restored.</param>
/// <param name="Lost">The parts of the world that could not be restored and start anew.</param>
/// <param name="IsAllLost">Whether no character could be restored, so that a new world begins.</param>
public sealed record KeepingNotice(
    string File,
    string Fault,
    DateTime? Since,
    IReadOnlyCollection<string> Older,
    IReadOnlyCollection<string> Lost,
    bool IsAllLost = false
)
{
    /// <summary>The name of this notice about the saved worlds in the server's configuration.</summary>
    public const string Key = "keeping";

    /// <summary>The value of `Fault` when another running game has the saved worlds open.</summary>
    public const string Taken = "taken";

    /// <summary>The value of `Fault` when a newer version of the game has saved the worlds.</summary>
    public const string Newer = "newer";

    /// <summary>The address that the client requests once the player has read the notice.</summary>
    public const string ReadPath = "/keeping/read";
}
