namespace Verdanth;

/// <summary>Finds another player by the whole name, in capitals or not, one search at a time.</summary>
public sealed class UserSearchManager : VanillaSingleton<UserSearchManager>
{
    private bool _lockSearch;

    /// <summary>
    /// Searches for a player, and calls `onCompleted` with the result: null for the player's own name, for an unknown name and without a
    /// reply. Does nothing for an empty name or while another search is under way. The caller's screen may be closed when the result comes.
    /// </summary>
    public void PerformUserSearch(string? userName, Action<CharacterContextData?>? onCompleted)
    {
        if (_lockSearch || string.IsNullOrEmpty(userName))
            return;
        if (MyCharacterContextManager.Instance.IsMyCharacter(userName))
            onCompleted?.Invoke(null);
        else
            Search(userName, onCompleted).Forget();
    }

    /// <summary>
    /// Searches for a player, but waits while another search is under way. The name must not be empty. The task is cancelled with the
    /// token.
    /// </summary>
    public async Task<CharacterContextData?> Find(string userName, CancellationToken token)
    {
        await Wait.Until(() => !_lockSearch, token);
        var found = new Completion<CharacterContextData?>();
        PerformUserSearch(userName, one => found.Complete(one));
        return await found.Task.WaitAsync(token);
    }

    private async Task Search(string name, Action<CharacterContextData?>? onCompleted)
    {
        _lockSearch = true;
        var found = await NetworkManager.Instance.Send<UC_CHARACTER_NAME_CHECK>(new CU_CHARACTER_NAME_CHECK { characterName = name });
        _lockSearch = false;
        // The server ignores capitals, so it may have found the player's own name.
        onCompleted?.Invoke(
            found?.result == EResultCS.Success && !MyCharacterContextManager.Instance.IsMyCharacter(found.characterId)
                ? new CharacterContextData(found.characterImage, name, found.characterId, found.socialId, ECivilizationType.Korea)
                : null
        );
    }
}
