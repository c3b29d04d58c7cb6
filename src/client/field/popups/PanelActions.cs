using NetworkMessage;

namespace Verdanth;

/// <summary>What the buttons of the map's panels do, whatever object they stand beside. Each tells the player itself why it refuses.</summary>
public static class PanelActions
{
    public static void Scout(FieldObjectCommon target)
    {
        if (ScoutManager.GetScoutRefusal(target) is { } refusal)
            refusal.Show();
        else
            ScoutManager.Instance.OpenDispatch(target);
    }

    /// <summary>Asks the object's own rules for an attack, then those of rallies, and lets the player form the leading troop.</summary>
    public static async Task StartRally(FieldObjectCommon target)
    {
        if (target is FieldObjectStayableBase place && !await place.TryToOrganizeTroopToEnemy(static () => { }, isRally: true))
            return;
        if (RallyManager.Instance.GetStartRefusal(target.ObjectId) is { } refusal)
        {
            refusal.Show();
            return;
        }
        await UITroopProcessionLayerPopup.Open(target.GetWorldPosition(), target, ETargetType.Rally);
    }

    /// <summary>Shows who stays in a friend's place, and lets the player join them.</summary>
    public static async Task OpenStation(FieldObjectCommon target)
    {
        if ((target as FieldObjectCity)?.GetSupportRefusal() is { } refusal)
            refusal.Show();
        else if (target is FieldObjectStayableBase place)
            await UIFieldObjectStationPopup.Open(place);
    }
}
