/*
 * Asks the server for the worlds before opening the window, so without a reply no window appears.
 * The rows are filled by UICharacterCreateItemBase.
 */
namespace Verdanth;

/// <summary>The list of worlds in which the player can create a character, the newest first.</summary>
public sealed class UICharacterCreatePopupBase : UIPopupBase
{
    [Required]
    private UIScrollListView _itemList;

    /// <summary>
    /// Open sets this in the popup's callback. HandleInitialize reads it only once, so it must be
    /// set before then, or the list stays empty.
    /// </summary>
    private List<KingdomData> _kingdomDatas = [];

    public static async Task Open()
    {
        if (await NetworkManager.Instance.Send<SC_KINGDOM_LIST>(new CS_KINGDOM_LIST()) is { } reply)
            _ = UIManager.Instance.OpenPopupAsync<UICharacterCreatePopupBase>(
                "UICharacterCreatePopup",
                popup => popup._kingdomDatas = reply.kingdomList
            );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _itemList.Show<UICharacterCreateItemBase, KingdomData>(
            [.. _kingdomDatas.OrderByDescending(static world => world.serverId)],
            static (row, world) => row.SetData(world)
        );
    }
}
