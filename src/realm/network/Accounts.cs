using System.Security.Cryptography;
using System.Text;

namespace Realm;

/// <summary>
/// The accounts that may play. An account belongs to whoever logged in to it first, and only the token of that login opens it. Accounts
/// with a city are saved; of all others only the latest are remembered, until the realm ends.
/// </summary>
internal sealed class Accounts(Func<Owners> owners)
{
    /// <summary>What an account may choose instead of a character's id: any character that it has, or a new one.</summary>
    public const long AnyCharacter = 0;
    public const long NewCharacter = -1;

    // How many accounts without a city are remembered at most.
    private const int MostStrangers = 1000;

    // The accounts that have tried to log in since the realm's start, the earliest first.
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
    /// Reads the game's file with the player's account. When it is lost or comes from another computer, a new one is written for the
    /// account that last founded a city, so that the player finds the city again. That is safe, since whoever can write this file is the
    /// player.
    /// </summary>
    public void Restore(string file, Action<string> log)
    {
        var tokens = owners().Tokens;
        try
        {
            // The account that last founded a city; 0 when its player has given up that account, so that a new one begins.
            var latest = tokens.LastOrDefault() is { Value.Length: > 0 } one ? one.Key : 0;
            var known = LocalAccount.Read(file, log);
            if (known is null || latest != 0 && !tokens.ContainsKey(known.Serial))
                known = LocalAccount.Make(file, log, latest);
            if (tokens.ContainsKey(known.Serial))
                tokens[known.Serial] = DigestOf(known.Token);
        }
        // The game itself tells the player of a file that can't be read.
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log($"The account cannot be read: {e.Message}");
        }
    }

    /// <summary>Gives an account up for good: from the realm's next start on, no token opens its cities.</summary>
    public void GiveUp(long id) => owners().Tokens[id] = [];

    /// <summary>Notes the city that the account has founded or plays now, and keeps the account from then on.</summary>
    public void Settle(long id, long characterId)
    {
        if (!_accounts.TryGetValue(id, out var account))
            return;
        account.Chosen = characterId;
        owners().Tokens.TryAdd(id, account.Token);
    }

    /// <summary>Whether the account has founded a city.</summary>
    public bool Owns(long id) => owners().Tokens.ContainsKey(id);

    public void Choose(long id, long characterId) => _accounts[id].Chosen = characterId;

    public long ChosenBy(long id) => _accounts.TryGetValue(id, out var account) ? account.Chosen : AnyCharacter;

    public bool Has(long id) => _accounts.ContainsKey(id);

    /// <summary>Returns a new key for the next login at the game server. The client also uses it to resume that session.</summary>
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
