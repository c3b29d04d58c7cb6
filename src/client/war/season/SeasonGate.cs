using DataCenter;

namespace Verdanth;

/// <summary>
/// Checks that all troops are at home before the city moves to the season's world or back: the city takes all of its soldiers along.
/// </summary>
internal static class SeasonGate
{
    private static List<FieldObjectUserTroop> TroopsOut =>
        [
            .. TroopManager
                .Instance.GetPlayerUserTroops()
                .Where(static troop => troop.FieldObjectDataType == NetworkMessage.EFieldObjectDataType.Field),
        ];

    /// <summary>Returns whether all troops are at home. If not, the player is told so, and offered to call them back.</summary>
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
