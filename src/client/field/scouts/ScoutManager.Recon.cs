using NetworkMessage;

namespace Verdanth;

/// <summary>Spying on a city, a troop or a building.</summary>
public sealed partial class ScoutManager
{
    /// <summary>Tells the player why not.</summary>
    public bool CanScout(FieldObjectCommon target)
    {
        if (target.GetRelationship() != ERelationship.Ally)
            return true;
        UIToastManager.Instance.ShowToast("FailedScoutAlly");
        return false;
    }

    /// <summary>Lets the player choose the scout that goes.</summary>
    public void OpenDispatch(FieldObjectCommon target) => UIManager.Instance.OpenPopupAsync("UIScoutInfoPopup");
}
