using DataCenter;

namespace Verdanth;

/// <summary>A city goes to the war of kingdoms, or home again, with all of its soldiers.</summary>
internal static class SeasonGate
{
    private static List<FieldObjectUserTroop> TroopsOut =>
        [
            .. TroopManager
                .Instance.GetPlayerUserTroops()
                .Where(static troop => troop.FieldObjectDataType == NetworkMessage.EFieldObjectDataType.Field),
        ];

    /// <summary>False when troops are out: the player has been told so, and offered to call them home.</summary>
    public static bool TryGather()
    {
        var troops = TroopsOut;
        if (troops.Count == 0)
            return true;
        if (troops.Exists(static troop => MarchStatus.Of(troop).CanRecall))
            UIManager.Instance.Ask("UISeasonTroopsOutPopup", CallHome, troops.Count);
        else
            UIManager.Instance.OpenNoticePopup("UISeasonTroopsComingPopup");
        return false;
    }

    private static void CallHome()
    {
        foreach (var troop in TroopsOut.Where(static troop => MarchStatus.Of(troop).CanRecall))
            troop.RequestMoveToHome();
    }
}
