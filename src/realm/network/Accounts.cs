using System.Security.Cryptography;

namespace Realm;

/// <summary>Who may play: an account belongs to whoever came with its token first.</summary>
internal sealed class Accounts
{
    /// <summary>What an account may choose in place of a character's id.</summary>
    public const long AnyCharacter = 0,
        NewCharacter = -1;

    private readonly Dictionary<long, Account> _accounts = [];
    private readonly Dictionary<long, long> _chosen = [];

    private sealed class Account(byte[] token)
    {
        public readonly byte[] Token = token;
        public long Key,
            UtilityKey;
    }

    public bool Knows(long id, string token)
    {
        if (id == 0 || string.IsNullOrEmpty(token))
            return false;
        if (!_accounts.TryGetValue(id, out var account))
            _accounts[id] = account = new Account(Digest(token));
        return CryptographicOperations.FixedTimeEquals(account.Token, Digest(token));
    }

    /// <summary>The tokens' digests, to be kept.</summary>
    public Dictionary<long, byte[]> Digests
    {
        get => _accounts.ToDictionary(static one => one.Key, static one => one.Value.Token);
        set
        {
            foreach (var (id, token) in value)
                _accounts.TryAdd(id, new Account(token));
        }
    }

    public void Choose(long id, long characterId) => _chosen[id] = characterId;

    public long ChosenBy(long id) => _chosen.GetValueOrDefault(id, AnyCharacter);

    public bool Has(long id) => _accounts.ContainsKey(id);

    /// <summary>The key for the next login at the game server. It stays good for resuming that session.</summary>
    public long NewKey(long id) => _accounts[id].Key = RandomKey();

    public long UtilityKey(long id) => _accounts[id].UtilityKey = RandomKey();

    public bool Opens(long id, long key) => key != 0 && _accounts.TryGetValue(id, out var account) && account.Key == key;

    public bool OpensUtility(long id, long key) => key != 0 && _accounts.TryGetValue(id, out var account) && account.UtilityKey == key;

    private static long RandomKey() => BitConverter.ToInt64(RandomNumberGenerator.GetBytes(8)) | 1;

    private static byte[] Digest(string token) => SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(token));
}
