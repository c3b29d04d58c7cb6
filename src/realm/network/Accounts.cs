using System.Security.Cryptography;
using System.Text;
using NetworkMessage;

namespace Realm;

/// <summary>
/// Who may play: an account belongs to whoever came with its token first. Those that own a city are kept; of the others only the latest are
/// remembered, and only for this run.
/// </summary>
internal sealed class Accounts(Func<Owners> owners)
{
    /// <summary>What an account may choose in place of a character's id.</summary>
    public const long AnyCharacter = 0;
    public const long NewCharacter = -1;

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
        var digest = DigestOf(token);
        if (!_accounts.TryGetValue(id, out var account))
        {
            ForgetOldest();
            _accounts.Add(id, account = new Account(owners().Tokens.GetValueOrDefault(id, digest)));
        }
        return CryptographicOperations.FixedTimeEquals(account.Token, digest);
    }

    /// <summary>
    /// Whoever can write where the game saves is its player. An account whose file is lost, or another computer's, gets a new token there, so that
    /// its cities are found again.
    /// </summary>
    public void Restore(string file, Action<string> log)
    {
        var tokens = owners().Tokens;
        try
        {
            // Whoever gave the latest one up begins anew.
            var latest = tokens.LastOrDefault() is { Value.Length: > 0 } one ? one.Key : 0;
            var known = LocalAccount.Read(file, log);
            if (known is null || latest != 0 && !tokens.ContainsKey(known.Serial))
                known = LocalAccount.Make(file, log, latest);
            if (tokens.ContainsKey(known.Serial))
                tokens[known.Serial] = DigestOf(known.Token);
        }
        // The game tells the player of a file that it cannot read.
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log($"The account cannot be read: {e.Message}");
        }
    }

    /// <summary>The player has given the account up: no token opens its cities any more.</summary>
    public void GiveUp(long id) => owners().Tokens[id] = [];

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

    private static byte[] DigestOf(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));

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
