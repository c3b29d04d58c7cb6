/*
 * Connects `RallyManager` to the rest of the game. `Bind` routes the rally messages to its
 * handlers, `Start` forwards updates of field objects and registers the castle's button and
 * balloon, and `BindFloating` triggers the castle's floating control when a rally is created or
 * removed. Button and balloon both lead to `OpenList`.
 */
namespace Verdanth.Entries;

/// <summary>Passes the server's messages about rallies on, and gives the castle its buttons for the list of rallies.</summary>
internal sealed class RallyEntry : GameFeature
{
    /// <summary>
    /// One shared instance, so the function in `Start` returns the same object each time it is
    /// asked.
    /// </summary>
    private static readonly BuildingPromotion Invitation = new(null, "icons/rally", OpenList);

    private static RallyManager Rallies => RallyManager.Instance;

    protected override void Bind()
    {
        // The lambdas look the manager up when a message arrives, not while binding.
        On<SC_RALLY_INFO_LIST>(message => Rallies.OnSC_RALLY_INFO_LIST(message));
        On<SC_RALLY_UPDATE>(message => Rallies.OnSC_RALLY_UPDATE(message));
        On<SC_RALLY_UPDATE_ADD>(message => Rallies.OnSC_RALLY_UPDATE_ADD(message));
        On<SC_RALLY_UPDATE_DELETE>(message => Rallies.OnSC_RALLY_UPDATE_DELETE(message));
        On<SC_RALLY_UPDATE_STATE>(message => Rallies.OnSC_RALLY_UPDATE_STATE(message));
        On<SC_RALLY_UPDATE_TROOP>(message => Rallies.OnSC_RALLY_UPDATE_TROOP(message));
        On<SC_RALLY_UPDATE_MOVEDATA>(message => Rallies.OnSC_RALLY_UPDATE_MOVEDATA(message));
        On<SC_RALLY_UPDATE_UNITRECOMMAND>(message => Rallies.OnSC_RALLY_UPDATE_UNITRECOMMAND(message));
    }

    public override void Start()
    {
        FieldObjectContextManager.Instance.Updated.Listen(Rallies.Life, Rallies.OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED);
        BuildingButtons.Actions[EButtonType.Rally] = OpenList;
        // Null, and thus no promotion, while the castle is under construction or no rally exists.
        BuildingBalloonManager.Instance.Promotions[EBuildingType.Castle] = static castle =>
            !castle.IsUnderConstruction && Rallies.IsExistRally ? Invitation : null;
    }

    /// <summary>
    /// Listens with the control's own `Life`, not the manager's, since the callback uses that
    /// control.
    /// </summary>
    public override void BindFloating(UIFloatingEventControl floating) =>
        Rallies.OnRallyCreatedOrRemoved.Listen(
            floating.Life,
            () => floating.ExecuteTriggerForBuildings(EFloatingEventTriggerType.RallyUpdate, EBuildingType.Castle)
        );

    /// <summary>
    /// Ignores the castle; the parameter lets the method serve as the action of both the button and
    /// the promotion.
    /// </summary>
    private static void OpenList(Building castle) => Rallies.OpenRallyPopup().Forget();
}
