/*
 * Shows the chosen character's portrait and name, and hands its ids to CharacterLogin.Change once
 * the player confirms.
 */
namespace Verdanth;

/// <summary>Asks the player before the game restarts with another character.</summary>
public sealed class UICharacterChangeCheckPopupBase : UIPopupBase
{
    [Required]
    private UIUserThumbnailWidget _thumbnailWidget;

    [Required]
    private Label _characterName;

    public void SetData(AccountCharacterData character)
    {
        _thumbnailWidget.Interactable = false;
        _thumbnailWidget.UpdateProfileImage(character.characterImage);
        // The number is padded to at least four digits: server 7 gives "#0007", server 12345 stays
        // "#12345".
        _characterName.Text = Markup.Literal($"{character.characterName}#{character.serverId:D4}");
        SubscribeButtonEvents(_ => CharacterLogin.Change(character.characterId, character.serverId));
    }
}
