using Engine;

namespace Verdanth.Entries;

/// <summary>All features of the game, in the order in which they are called.</summary>
public sealed class GameFeatures : RuntimePart
{
    private readonly GameFeature[] _all =
    [
        new AccountFeature(),
        new PlayerFeature(),
        new ItemsFeature(),
        new ShopFeature(),
        new CityFeature(),
        new TrainingFeature(),
        new ResearchFeature(),
        new HospitalFeature(),
        new CityActionFeature(),
        new VillagersFeature(),
        new CommandersFeature(),
        new DispatchFeature(),
        new PubFeature(),
        new TroopsFeature(),
        new BattleFeature(),
        new MapFeature(),
        new PlacesFeature(),
        new SkyFeature(),
        new FieldSpritesFeature(),
        new FogFeature(),
        new PlanFeature(),
        new ScoutFeature(),
        new RallyFeature(),
        new EarlyWarningFeature(),
        new AllianceFeature(),
        new TerritoryFeature(),
        new ChatFeature(),
        new TitlesFeature(),
        new SeasonFeature(),
        new MailFeature(),
        new QuestsFeature(),
        new TutorialFeature(),
        new EventsFeature(),
        new AdventureFeature(),
        new AccessTimeFeature(),
        new AttendanceFeature(),
        new ChronicleFeature(),
        new ToolsFeature(),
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
                Log.Exception(e, feature.GetType().Name);
            }
        }
    }
}
