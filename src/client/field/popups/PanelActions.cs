namespace Verdanth;

/// <summary>The actions of buttons that several panels on the map have. If an action isn't possible, the player is told why.</summary>
public static class PanelActions
{
    public static void Scout(FieldObjectCommon target)
    {
        if (ScoutManager.GetScoutRefusal(target) is { } refusal)
            refusal.Show();
        else
            ScoutManager.Instance.OpenDispatch(target);
    }

    /// <summary>
    /// Lets the player choose troops for a rally against the target, or for the allies' rally that gathers against it already. If a rule
    /// forbids the rally, the player is told why instead.
    /// </summary>
    public static async Task StartRally(FieldObjectCommon target)
    {
        if (RallyManager.Instance.GetRallyInfoFromTargetObjectId(target.ObjectId) is { IsOpenToMe: true } rally)
        {
            await JoinRally(rally);
            return;
        }
        if (target is FieldObjectStayableBase place && !await place.TryToOrganizeTroopToEnemy(static () => { }, isRally: true))
            return;
        if (RallyManager.Instance.GetStartRefusal(target.ObjectId) is { } refusal)
        {
            refusal.Show();
            return;
        }
        await UITroopProcessionLayerPopup.Open(target.GetWorldPosition(), target, ETargetType.Rally);
    }

    /// <summary>
    /// Lets the player choose a troop that joins the rally. If the rally is over, which null also means, or cannot be joined, the player is
    /// told why instead.
    /// </summary>
    public static async Task JoinRally(RallyInfoData? rally)
    {
        if (RallyManager.GetJoinRefusal(rally, 0) is { } refusal)
            RallyManager.ShowJoinRefusal(refusal, rally);
        else
            await UITroopProcessionLayerPopup.Open(rally!.Target.GetWorldPosition(), rally.Target, ETargetType.RallyJoin);
    }

    /// <summary>Shows the troops that are stationed in an ally's city or building, and lets the player send troops there.</summary>
    public static async Task OpenStation(FieldObjectCommon target)
    {
        if ((target as FieldObjectCity)?.GetSupportRefusal() is { } refusal)
            refusal.Show();
        else if (target is FieldObjectStayableBase place)
            await UIFieldObjectStationPopup.Open(place);
    }
}
