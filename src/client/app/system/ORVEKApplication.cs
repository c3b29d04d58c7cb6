namespace Verdanth;

public static class ORVEKApplication
{
    /// <summary>The folder in which the game may write files.</summary>
    public static string persistentDataPath => Device.DataFolder;
}

/// <summary>
/// The versions of this build's parts. All but the last are sent at the login, so that a server can refuse an old game; the realm accepts
/// any.
/// </summary>
public static class RevisionProvider
{
    public const int ClientRevision = 141879;
    public const int ResourceRevision = 141879;
    public const int NetworkRevision = 138069;
    public const int SharedTypeRevision = 138400;
}
