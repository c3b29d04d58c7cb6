using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Bought goods, which lie in the bag already: the button leads there.</summary>
public sealed class UIPackageMailBodyBase : UIRewardMailBodyBase
{
    protected override void OnReceiveRewardButtonClicked()
    {
        MailPopupBase?.Close();
        UIManager.Instance.OpenPopupAsync<UIInventoryPopup>("UIInventory", static bag => bag.SetData(EItemInventoryCategory.Etc));
    }
}
