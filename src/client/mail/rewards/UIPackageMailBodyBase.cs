using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The body of the mail about a bought package. The package is in the player's bag already, which the button opens.</summary>
public sealed class UIPackageMailBodyBase : UIRewardMailBodyBase
{
    protected override void OnReceiveRewardButtonClicked()
    {
        MailPopupBase?.Close();
        UIManager.Instance.OpenPopupAsync<UIInventoryPopup>("UIInventory", static bag => bag.SetData(EItemInventoryCategory.Etc));
    }
}
