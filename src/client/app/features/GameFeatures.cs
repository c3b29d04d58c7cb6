/*
 * Holds one entry object for each feature and passes the moments of the game on to them.
 * `GameManager` and `GameConnection` hand `Tell` a lambda that names the moment, and `Tell` runs
 * it on one feature after the other. The calls are synchronous, so a feature's method has returned
 * or thrown before the next feature's begins.
 */
namespace Verdanth.Entries;

/// <summary>All features of the game, in the order in which they are called.</summary>
public sealed class GameFeatures : RuntimePart
{
    /// <summary>
    /// The order matters within one moment: a feature that builds on what another does in the same
    /// call must stand below it.
    /// </summary>
    private readonly GameFeature[] _all =
    [
        new AccountEntry(),
        new PlayerEntry(),
        new ItemsEntry(),
        new ShopEntry(),
        new CityEntry(),
        new TrainingEntry(),
        new ResearchEntry(),
        new HospitalEntry(),
        new CityActionEntry(),
        new VillagersEntry(),
        new CommandersEntry(),
        new DispatchEntry(),
        new PubEntry(),
        new TroopsEntry(),
        new BattleEntry(),
        new MapEntry(),
        new PlacesEntry(),
        new SkyEntry(),
        new FieldSpritesEntry(),
        new FogEntry(),
        new PlanEntry(),
        new ScoutEntry(),
        new RallyEntry(),
        new EarlyWarningEntry(),
        new AllianceEntry(),
        new TerritoryEntry(),
        new ChatEntry(),
        new TitlesEntry(),
        new SeasonEntry(),
        new MailEntry(),
        new QuestsEntry(),
        new TutorialEntry(),
        new EventsEntry(),
        new AdventureEntry(),
        new AccessTimeEntry(),
        new AttendanceEntry(),
        new ChronicleEntry(),
        new ToolsEntry(),
    ];

    public static IReadOnlyList<GameFeature> All => Runtime.Part<GameFeatures>()._all;

    /// <summary>Calls one method of `GameFeature` on every feature. An exception is logged and does not stop the others.</summary>
    public static void Tell(Action<GameFeature> moment)
    {
        foreach (var feature in All)
        {
            try
            {
                moment(feature);
            }
            catch (Exception e)
            {
                // Only exceptions thrown before the call returns arrive here, not those of a task
                // that the feature has started and left running.
                Log.Exception(e, feature.GetType().Name);
            }
        }
    }
}
