using NetworkMessage;

namespace Verdanth;

/// <summary>The guard before spending action points or a currency.</summary>
public static class UIItemUsePopupHelper
{
    /// <summary>True when the player has too little of it: the window that fills it up is then opening.</summary>
    public static bool OpenCurrencyChargePopup(string resourceId, long needAmount)
    {
        if (MyCharacterContextManager.Instance.GetResourceData(resourceId) is not { } resource || resource.Amount >= needAmount)
            return false;
        if (resource.Id == nameof(EPointType.ActionPoint))
            UIActionPointChargePopup.Open();
        else
            UIManager.Instance.OpenPopupAsync<UIResourceChargePopup>("UIResourceChargePopup", popup => popup.ResourceTypeId = resource.Id);
        return true;
    }
}
