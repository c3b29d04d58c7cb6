/*
 * Holds the choice that the recipient pages and rows share. Players count as the same when their
 * characterId matches, and both Reset and Choose keep a pinned player out of Normal. Choose
 * changes only Normal and raises OnChanged once for the whole batch, so that rows and groups can
 * refresh their ticks.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The recipients of a letter, without duplicates. Pinned recipients are given from the start, and the player cannot remove them.
/// </summary>
public sealed class MailRecipients
{
    public List<MailUserInfo> Pinned { get; private set; } = [];
    public List<MailUserInfo> Normal { get; private set; } = [];
    public List<MailUserInfo> All => [.. Pinned, .. Normal];
    public bool IsEmpty => Pinned.Count + Normal.Count == 0;
    public Signal OnChanged { get; } = new();

    /// <summary>
    /// Does not raise OnChanged, so it has to run before views read the lists.
    /// </summary>
    public void Reset(IEnumerable<MailUserInfo> pinned, IEnumerable<MailUserInfo> normal)
    {
        Pinned = [.. pinned.DistinctBy(static user => user.characterId)];
        Normal = [.. normal.DistinctBy(static user => user.characterId).Where(user => !IsPinned(user))];
    }

    public bool IsPinned(MailUserInfo user) => Pinned.Exists(one => one.characterId == user.characterId);

    public bool Has(MailUserInfo user) => IsPinned(user) || Normal.Exists(one => one.characterId == user.characterId);

    public void Choose(MailUserInfo user, bool isChosen) => Choose([user], isChosen);

    public void Choose(IEnumerable<MailUserInfo> users, bool isChosen)
    {
        foreach (var user in users)
        {
            if (!isChosen)
                Normal.RemoveAll(one => one.characterId == user.characterId);
            else if (!Has(user))
                Normal.Add(user);
        }
        OnChanged.Raise();
    }
}
