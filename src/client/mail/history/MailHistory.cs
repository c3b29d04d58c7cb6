using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Everyone with whom the player has exchanged letters, as the newest letter showed them.</summary>
public sealed class MailHistory
{
    public sealed record VersionedMailUserInfo(long MailId, MailUserInfo MailUserInfo);

    private readonly OrderedDictionary<long, VersionedMailUserInfo> _userList = [];

    /// <summary>In the order in which they first wrote or were written to.</summary>
    public IReadOnlyList<VersionedMailUserInfo> VersionedUserList => _userList.Values;

    /// <summary>The latest correspondent first.</summary>
    public IEnumerable<MailUserInfo> UserList =>
        _userList.Values.OrderByDescending(static entry => entry.MailId).Select(static entry => entry.MailUserInfo);

    /// <summary>True when the history has changed.</summary>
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
