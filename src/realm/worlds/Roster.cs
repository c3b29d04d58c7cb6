namespace Realm;

/// <summary>The characters of each account in all worlds, and the age of the worlds. Only the first world has this list.</summary>
[Kept]
public sealed class Roster
{
    public readonly Dictionary<long, List<AccountCharacterData>> Accounts = [];

    /// <summary>When each world was founded. A world begins when a client first asks for it.</summary>
    public readonly Dictionary<int, DateTime> Founded = [];

    public List<AccountCharacterData> Of(long accountId) => Accounts.GetValueOrDefault(accountId) ?? [];

    /// <summary>Adds a character, or updates its name and portrait.</summary>
    public void Note(Player player, int worldId)
    {
        Accounts.TryAdd(player.AccountId, []);
        var characters = Accounts[player.AccountId];
        var entry = characters.Find(one => one.characterId == player.CharacterId);
        if (entry is null)
        {
            entry = new AccountCharacterData { serverId = worldId, characterId = player.CharacterId };
            characters.Add(entry);
        }
        entry.characterName = player.Name;
        entry.characterImage = player.Part<Character>().Image;
    }
}
