/*
 * Shows either a character or a create button, depending on whether SetData receives a character.
 * The world is kept for the button, whose tap checks the status again: a closed world gives a
 * toast, an open one a question and then CharacterLogin.Create.
 */
using DataCenter;
using static Verdanth.UICharacterCreateItemBase;

namespace Verdanth;

/// <summary>One of the account's slots in a world: a character, or a button that creates one.</summary>
public sealed class UICharacterSlotBase : UIWidget
{
    [Required]
    private UIORVEKButton _btnCreate;

    [Required]
    private SceneObject _reserved,
        _plus;

    [Required]
    private UIUserThumbnailWidget _thumbnailWidget;

    [Required]
    private Label _characterName;

    /// <summary>
    /// Null until SetData, which has to run before the create button can be tapped.
    /// </summary>
    private KingdomData? _kingdomData;

    public void SetData(KingdomData world, AccountCharacterData? character)
    {
        _kingdomData = world;
        _reserved.Active = character is not null;
        _btnCreate.Owner.Active = character is null;
        var status = GetServerStatus(world);
        // A crowded world still accepts new characters; only a full one or one under maintenance
        // does not.
        var isOpen = status is EServerStatus.Normal or EServerStatus.Crowded;
        _btnCreate.State = isOpen ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _plus.Active = isOpen;
        // An open world shows the create text, any other its status, such as
        // "Character_StatusFull".
        _btnCreate.Text = StringTable.GetUIString(isOpen ? "Character_Create" : $"Character_Status{status}");
        _thumbnailWidget.Interactable = false;
        // An empty slot passes image 0 and a null name, so a reused slot does not keep the
        // previous character's.
        _thumbnailWidget.UpdateProfileImage(character?.characterImage ?? 0);
        _characterName.Text = Markup.Literal(character?.characterName);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        // The field is read at the tap, not when the listener is added, so the slot's latest world
        // is used.
        _btnCreate.OnClick.Listen(Life, () => OfferToCreate(_kingdomData!));
    }

    private static void OfferToCreate(KingdomData world)
    {
        switch (GetServerStatus(world))
        {
            case EServerStatus.Maintenance:
                UIToastManager.Instance.ShowToast("FailedCharacterCreateByMaintenance");
                break;
            case EServerStatus.Full:
                UIToastManager.Instance.ShowToast("FailedCharacterCreateByFull");
                break;
            // Normal and Crowded both end here, matching isOpen in SetData. Nothing is created
            // until the player agrees.
            default:
                UIManager.Instance.Ask("UICharacterCreateCheckPopup", () => CharacterLogin.Create(world.serverId), $"#{world.serverId:D4}");
                break;
        }
    }
}
