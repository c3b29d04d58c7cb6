using DataCenter;

namespace Verdanth;

/// <summary>
/// The body of the mail about a bought package. Its button opens the player's bag, since the package is in there already.
/// </summary>
public sealed class UIPackageMailBodyBase : UIRewardMailBodyBase
{
    protected override void OnReceiveRewardButtonClicked()
    {
        MailPopupBase?.Close();
        UIManager.Instance.OpenPopupAsync<UIInventoryPopup>("UIInventory", static bag => bag.SetData(EItemInventoryCategory.Etc));
    }
}
