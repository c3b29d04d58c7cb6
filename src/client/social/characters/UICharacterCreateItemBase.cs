/*
 * Fills one row of the world list from a KingdomData. GetServerStatus reduces the world to one
 * status, which picks the icon and the text here and decides in UICharacterSlotBase whether a
 * character can be created.
 */
using DataCenter;

namespace Verdanth;

/// <summary>One world in the list: how full it is, and the account's characters and free slots in it.</summary>
public sealed class UICharacterCreateItemBase : UIWidget
{
    public enum EServerStatus
    {
        Normal,
        Crowded,
        Full,
        Maintenance,
    }

    [Required]
    private Picture _serverStatusIcon;

    [Required]
    private Label _serverNumber,
        _status;

    private Map<EServerStatus, Sprite> _statusIcons = [];
    private List<UICharacterSlotBase> _characterSlots = [];

    public static EServerStatus GetServerStatus(KingdomData world) =>
        world switch
        {
            { isActive: false } => EServerStatus.Maintenance,
            { saturationState: EServerSaturationState.Full } => EServerStatus.Full,
            { saturationState: EServerSaturationState.Crowded } => EServerStatus.Crowded,
            _ => EServerStatus.Normal,
        };

    public void SetData(KingdomData world)
    {
        var status = GetServerStatus(world);
        _serverNumber.Text = $"#{world.serverId:D4}";
        _serverStatusIcon.Sprite = _statusIcons.Get(status);
        _status.Text = StringTable.GetUIString($"Character_Status{status}");
        var characters = MyCharacterContextManager.Instance.GetServerCharacters(world.serverId).ToList();
        // With three slots and one character, the first slot gets the character and the others get
        // null, which shows their create button.
        foreach (var (index, slot) in _characterSlots.Index())
            slot.SetData(world, characters.ElementAtOrDefault(index));
    }
}
