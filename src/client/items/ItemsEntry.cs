/*
 * Hands the server's item messages to `InventoryManager`, and shows a popup with the rewards when
 * a used item is a gacha item.
 */
namespace Verdanth.Entries;

/// <summary>The bag and what is in it.</summary>
internal sealed class ItemsEntry : GameFeature
{
    protected override void Bind()
    {
        On<SC_INIT_ITEM_DATA>(message => InventoryManager.Instance.OnSC_INIT_ITEM_DATA(message));
        On<SC_CHANGE_ITEM_DATA>(message => InventoryManager.Instance.OnSC_CHANGE_ITEM_DATA(message));
    }

    /// <summary>
    /// The listener is held until the game exits, not by a window, so the popup doesn't depend on
    /// the bag being open.
    /// </summary>
    public override void Start() =>
        InventoryManager.Instance.OnItemUse.Listen(
            GameStarter.DisposablesOnGameExit,
            static use =>
            {
                if (use.UseItem.IsGachaItem)
                    UIRewardSystem.Instance.ShowPopup(use.RewardStuffs, StuffUtil.FindIcon(use.UseItem.Row.Icon));
            }
        );
}
