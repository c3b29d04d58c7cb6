using DataCenter;

namespace Verdanth;

/// <summary>The player's account: its other characters, the profile picture, and the choice of the first civilization.</summary>
public sealed partial class MyCharacterContextManager
{
    private const string KeyAccountFavoriteCharacters = "AccountCharacterFavorites";
    private const string CivilizationScene = "CivilizationSelect";

    // Seconds after a change of the profile picture in which the next one is refused. The first of them counts as over at once.
    private const int PROFILE_IMAGE_CHANGE_DELAY_TIME = 10;

    private readonly List<AccountCharacterData> _accountCharacterDatas = [];
    private readonly List<long> _accountFavoriteCharacters = [];
    private double _profileImageChangedAt = double.NegativeInfinity;

    /// <summary>The account's characters on all servers.</summary>
    public IReadOnlyList<AccountCharacterData> AccountCharacterDatas => _accountCharacterDatas;

    public int ProfileImageIndex { get; private set; }

    /// <summary>Raised whenever a profile picture is set, even the same one.</summary>
    public Signal<int> OnUpdateProfileImage { get; } = new();

    /// <summary>Seconds until the profile picture can be changed again; 0 when it can be changed now.</summary>
    public int ProfileImageChangeRemainTime =>
        (int)Math.Max(0, PROFILE_IMAGE_CHANGE_DELAY_TIME - 1 - Math.Floor(GameClock.RealTime - _profileImageChangedAt));

    public IEnumerable<AccountCharacterData> GetServerCharacters(int serverId) =>
        _accountCharacterDatas.Where(character => character.serverId == serverId);

    public bool IsFavoriteAccountCharacterSet(long characterId) => _accountFavoriteCharacters.Contains(characterId);

    public void SetFavoriteAccountCharacter(long characterId)
    {
        if (IsFavoriteAccountCharacterSet(characterId))
            return;
        _accountFavoriteCharacters.Add(characterId);
        OrvekPlayerPrefs.SetLongListUnique(KeyAccountFavoriteCharacters, _accountFavoriteCharacters);
    }

    public void RemoveFavoriteAccountCharacter(long characterId)
    {
        _accountFavoriteCharacters.Remove(characterId);
        OrvekPlayerPrefs.SetLongListUnique(KeyAccountFavoriteCharacters, _accountFavoriteCharacters);
    }

    public void OnSC_ACCOUNT_CHARACTER_LIST(SC_ACCOUNT_CHARACTER_LIST message)
    {
        _accountCharacterDatas.Clear();
        _accountCharacterDatas.AddRange(message.characterList);
    }

    public void UpdateAccountCharacterData(long characterId, byte profileImageIndex, string characterName)
    {
        if (_accountCharacterDatas.Find(character => character.characterId == characterId) is { } known)
            (known.characterImage, known.characterName) = (profileImageIndex, characterName);
    }

    /// <summary>Called when the server has accepted the profile picture that the player chose.</summary>
    public void SetProfileImageIndex(int index)
    {
        if (index == 0)
            return;
        ShowProfileImage(index);
        _profileImageChangedAt = GameClock.RealTime;
    }

    /// <summary>
    /// Lets the player choose a civilization, since the account has no character yet. `RequestInitCivilization` then creates the character.
    /// </summary>
    public void OnSC_NEED_CREATE_ACCOUNT()
    {
        NetworkManager.Instance.OnSocialLogined();
        OpenCivilizations().Forget();
    }

    // Waits for a running change of scene: the prologue may still be opening when the server refuses the character and the player must
    // choose again.
    private static async Task OpenCivilizations()
    {
        await Wait.Until(static () => !UISceneManager.Instance.IsSceneChanging, GameStarter.CancellationTokenOnGameExit);
        _ = UISceneManager.Instance.OpenScene(CivilizationScene);
    }

    /// <summary>Shows the story that comes before the first city. At its end, the server is asked to create the character.</summary>
    public static Task TellPrologue(ECivilizationType civilization) =>
        UISceneManager.Instance.OpenScene(
            "PrologueScene",
            ui =>
            {
                var prologue = (UIVideoPrologue)ui;
                prologue.SetData(civilization);
                prologue.SetSubtitle("Prologue");
            }
        );

    public static void RequestInitCivilization(ECivilizationType civilizationType) =>
        NetworkManager.Instance.CreateAccount(civilizationType);

    private void ShowProfileImage(int index)
    {
        ProfileImageIndex = index;
        OnUpdateProfileImage.Raise(index);
    }
}
