/*
 * Shows one account character and handles its two buttons. Selecting opens the confirmation
 * window, which leads to the restart; the star toggles the favourite in MyCharacterContextManager
 * and then tells the owner of the list through a callback.
 */
namespace Verdanth;

/// <summary>One character of the account, with the star that marks a favourite. A tap asks whether to play this character.</summary>
public sealed class UICharacterManagementItemBase : UIWidget
{
    [Required]
    private UIORVEKButton _btnSelect,
        _btnFavorite;

    [Required]
    private SceneObject _connected,
        _star;

    [Required]
    private UIUserThumbnailWidget _thumbnailWidget;

    [Required]
    private Label _characterName,
        _serverNumber;

    /// <summary>
    /// The popup passes its ShowCharacters here, so a changed star also sorts the list again.
    /// </summary>
    private Action? _favoriteChanged;

    public AccountCharacterData? AccountCharacterData { get; private set; }

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    public void SetData(AccountCharacterData character, Action favoriteChanged)
    {
        // Both button handlers read this when tapped, so a row that is given another character
        // acts on the new one.
        AccountCharacterData = character;
        _favoriteChanged = favoriteChanged;
        _connected.Active = Me.IsMyCharacter(character.characterId);
        _star.Active = Me.IsFavoriteAccountCharacterSet(character.characterId);
        _thumbnailWidget.Interactable = false;
        _thumbnailWidget.UpdateProfileImage(character.characterImage);
        _characterName.Text = Markup.Literal(character.characterName);
        _serverNumber.Text = StringUtil.FormatUI("Character_World", $"#{character.serverId:D4}");
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _btnSelect.OnClick.Listen(Life, OfferChange);
        _btnFavorite.OnClick.Listen(Life, TurnFavorite);
    }

    private void OfferChange()
    {
        // The character in play is skipped, since changing to it would only restart the game.
        if (AccountCharacterData is { } character && !Me.IsMyCharacter(character.characterId))
            UIManager.Instance.OpenPopupAsync<UICharacterChangeCheckPopupBase>(
                "UICharacterChangeCheckPopup",
                popup => popup.SetData(character)
            );
    }

    private void TurnFavorite()
    {
        // SetData must have run before a tap, because null is not handled here.
        var id = AccountCharacterData!.characterId;
        if (Me.IsFavoriteAccountCharacterSet(id))
            Me.RemoveFavoriteAccountCharacter(id);
        else
            Me.SetFavoriteAccountCharacter(id);
        // Comes after the change, since the callback reads the favourites again to sort and to set
        // the stars.
        _favoriteChanged?.Invoke();
    }
}
