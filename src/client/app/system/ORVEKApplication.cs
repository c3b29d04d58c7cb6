using Engine;

namespace Verdanth;

public static class ORVEKApplication
{
    /// <summary>The folder in which the game may write files.</summary>
    public static string persistentDataPath => Device.DataFolder;
}

/// <summary>The versions of this build's parts, which the game server compares with its own.</summary>
public static class RevisionProvider
{
    public const int ClientRevision = 141879;
    public const int ResourceRevision = 141879;
    public const int NetworkRevision = 138069;
    public const int SharedTypeRevision = 138400;
}
