using System.Security.Cryptography;
using System.Text;

namespace Realm;

/// <summary>
/// Who may play: an account belongs to whoever came with its token first. Those that own a city are kept; of the others only the latest are
/// remembered, and only for this run.
/// </summary>
internal sealed class Accounts(Func<Owners> owners)
{
    /// <summary>What an account may choose in place of a character's id.</summary>
    public const long AnyCharacter = 0,
        NewCharacter = -1;

    private const int MostStrangers = 1000;

    // Of this run, in the order of their coming.
    private readonly OrderedDictionary<long, Account> _accounts = [];

    private sealed class Account(byte[] token)
    {
        public readonly byte[] Token = token;
        public long Key,
            UtilityKey,
            Chosen;
    }

    public bool Knows(long id, string token)
    {
        if (id == 0 || string.IsNullOrEmpty(token))
            return false;
        var digest = SHA256.HashData(Encoding.UTF8.GetBytes(token));
        if (!_accounts.TryGetValue(id, out var account))
        {
            ForgetOldest();
            _accounts.Add(id, account = new Account(owners().Tokens.GetValueOrDefault(id, digest)));
        }
        return CryptographicOperations.FixedTimeEquals(account.Token, digest);
    }

    /// <summary>The account owns a city from now on.</summary>
    public void Settle(long id, long characterId)
    {
        if (!_accounts.TryGetValue(id, out var account))
            return;
        account.Chosen = characterId;
        owners().Tokens.TryAdd(id, account.Token);
    }

    /// <summary>The account has founded a city.</summary>
    public bool Owns(long id) => owners().Tokens.ContainsKey(id);

    public void Choose(long id, long characterId) => _accounts[id].Chosen = characterId;

    public long ChosenBy(long id) => _accounts.TryGetValue(id, out var account) ? account.Chosen : AnyCharacter;

    public bool Has(long id) => _accounts.ContainsKey(id);

    /// <summary>The key for the next login at the game server. It stays good for resuming that session.</summary>
    public long NewKey(long id) => _accounts[id].Key = RandomKey();

    public long UtilityKey(long id) => _accounts[id].UtilityKey = RandomKey();

    public bool Opens(long id, long key) => key != 0 && _accounts.TryGetValue(id, out var account) && account.Key == key;

    public bool OpensUtility(long id, long key) => key != 0 && _accounts.TryGetValue(id, out var account) && account.UtilityKey == key;

    private static long RandomKey() => BitConverter.ToInt64(RandomNumberGenerator.GetBytes(8)) | 1;

    private void ForgetOldest()
    {
        if (_accounts.Count < MostStrangers)
            return;
        var oldest = 0;
        while (oldest < _accounts.Count && Owns(_accounts.GetAt(oldest).Key))
            oldest++;
        if (oldest < _accounts.Count)
            _accounts.RemoveAt(oldest);
    }
}
