using Engine;

namespace Verdanth;

public static class ORVEKApplication
{
    /// Where the game may write.
    public static string persistentDataPath => Device.DataFolder;
}

/// The versions of this build's parts, which the game server compares with its own.
public static class RevisionProvider
{
    public const int ClientRevision = 141879;
    public const int ResourceRevision = 141879;
    public const int NetworkRevision = 138069;
    public const int SharedTypeRevision = 138400;
}
