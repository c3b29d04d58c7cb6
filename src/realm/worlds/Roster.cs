using NetworkMessage;

namespace Realm;

/// <summary>Every account's characters in all worlds, and how old those are. The first world keeps it.</summary>
[Kept]
public sealed class Roster
{
    public readonly Dictionary<long, List<AccountCharacterData>> Accounts = [];

    /// <summary>When each world was founded. One that nobody has asked for yet begins when somebody does.</summary>
    public readonly Dictionary<int, DateTime> Founded = [];

    public List<AccountCharacterData> Of(long accountId) => Accounts.GetValueOrDefault(accountId) ?? [];

    /// <summary>Enters a character, or its new name and portrait.</summary>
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
