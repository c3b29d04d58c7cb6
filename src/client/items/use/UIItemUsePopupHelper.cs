namespace Verdanth;

/// <summary>Checks whether the player has enough, before action points or a currency are spent.</summary>
public static class UIItemUsePopupHelper
{
    /// <summary>Returns true when the player has too little, and opens the window that offers more.</summary>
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
