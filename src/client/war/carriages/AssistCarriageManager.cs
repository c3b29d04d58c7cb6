using NetworkMessage;

namespace Verdanth;

/// <summary>The carriages that bring goods to members of the player's alliance.</summary>
public sealed class AssistCarriageManager : VanillaSingleton<AssistCarriageManager>
{
    public void CS_ASSIST_POPUP(long characterId, string nickname) => UIManager.Instance.OpenPopupAsync("UIAssistPopup");
}
