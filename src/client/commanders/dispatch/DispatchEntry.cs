/*
 * Wires the observation post to its missions. Bind hands the server's list to DispatchControl,
 * while Start registers Open for the building's button and GetPromotion for its balloon. Open
 * reads two limits from the building's stats and passes them to RequestDispatchSync, which asks
 * for the list and opens the window.
 */
namespace Verdanth.Entries;

/// <summary>Connects the observation post's missions to their server message, and to the building's button and speech balloon.</summary>
internal sealed class DispatchEntry : GameFeature
{
    private static readonly BuildingPromotion Claim = new(null, "icons/compass", Open);
    private static readonly BuildingPromotion Send = new("DispatchStart", null, Open);
    private static readonly BuildingPromotion Explore = BuildingPromotion.Word("Exploration", EButtonType.ObservationPost);

    private static DispatchControl Missions => DispatchControl.Instance;

    protected override void Bind() => On<SC_DISPATCH_SYNC_RESPONSE>(message => Missions.OnSC_DISPATCH_SYNC_RESPONSE(message));

    public override void Start()
    {
        if (!DispatchControl.IsLock)
            BuildingButtons.Actions[EButtonType.Dispatch] = Open;
        BuildingBalloonManager.Instance.Promotions[EBuildingType.ObservationPost] = GetPromotion;
    }

    private static BuildingPromotion? GetPromotion(Building post)
    {
        if (!post.HasLevel || post.Level == 0)
            return null;
        var isOpen = !DispatchControl.IsLock && DispatchControl.IsOpen;
        // The first match wins: a reward to claim, then no started mission at all, then scouting.
        // While missions are under way and none is over, the result is Explore or null.
        // Construction rules out only Explore.
        if (isOpen && Missions.HasAnyCompleteDispatch)
            return Claim;
        if (isOpen && Missions.IsAllReadyDispatch)
            return Send;
        return !post.IsUnderConstruction && ScoutManager.Instance.CanScout() ? Explore : null;
    }

    private static void Open(Building post)
    {
        Missions.RequestDispatchSync(StatOf("DispatchSlot"), StatOf("MaxDispatchCount")).Forget();

        // A missing or unreadable stat counts as 0, and a MaxDispatchCount of 0 makes
        // IsDispatchable false.
        int StatOf(string id) => Util.TryParse(post.LatestData.GetStatValue(id) ?? "", out int value) ? value : 0;
    }
}
