using DataCenter;

namespace Verdanth;

/// <summary>All players with whom this player has exchanged letters, each with the name and picture from the newest letter.</summary>
public sealed class MailHistory
{
    public sealed record VersionedMailUserInfo(long MailId, MailUserInfo MailUserInfo);

    private readonly OrderedDictionary<long, VersionedMailUserInfo> _userList = [];

    /// <summary>In the order of the first letter exchanged with each player.</summary>
    public IReadOnlyList<VersionedMailUserInfo> VersionedUserList => _userList.Values;

    /// <summary>The players, starting with the one who wrote or was written to last.</summary>
    public IEnumerable<MailUserInfo> UserList =>
        _userList.Values.OrderByDescending(static entry => entry.MailId).Select(static entry => entry.MailUserInfo);

    /// <summary>Adds a player, or updates one from a newer letter. Returns true when the history has changed.</summary>
    public bool AddMailUserInfo(long mailId, MailUserInfo user)
    {
        if (user.characterId == 0 || MyCharacterContextManager.Instance.IsMyCharacter(user.characterId))
            return false;
        if (_userList.TryGetValue(user.characterId, out var known) && known.MailId >= mailId)
            return false;
        _userList[user.characterId] = new VersionedMailUserInfo(mailId, user);
        return true;
    }

    public void CopyFrom(IEnumerable<VersionedMailUserInfo> entries)
    {
        foreach (var entry in entries)
            AddMailUserInfo(entry.MailId, entry.MailUserInfo);
    }
}
