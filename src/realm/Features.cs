/*
 * Creates one object of each listed feature class whenever `All` is called. A feature remembers
 * the realm that it was attached to, so a caller must keep the set it got: a second call returns
 * new features that are attached to nothing. The list's order is a rule of its own, not a matter
 * of style.
 */
namespace Realm;

/// <summary>The realm's rules, in the order in which the login tells of them.</summary>
public static class Features
{
    /// <summary>
    /// `WalletFeature`, for example, has its turn at the login before `ItemFeature`, and
    /// `MaintenanceFeature` has the last. Moving an entry changes what the client already knows
    /// when the next feature's messages arrive.
    /// </summary>
    public static IEnumerable<Feature> All() =>
        [
            new CheatFeature(),
            new CharacterFeature(),
            new NeighbourFeature(),
            new ProfileFeature(),
            new CivilizationFeature(),
            new RankingFeature(),
            new TranslateFeature(),
            new WalletFeature(),
            new ItemFeature(),
            new ActionPointFeature(),
            new CommanderItemFeature(),
            new VipFeature(),
            new TimeJobFeature(),
            new BuildingFeature(),
            new DecorationFeature(),
            new StatFeature(),
            new ProductionFeature(),
            new ArmyFeature(),
            new CommanderFeature(),
            new BuffFeature(),
            new PresetFeature(),
            new DispatchFeature(),
            new MapFeature(),
            new MarchFeature(),
            new BattleFeature(),
            new BossFeature(),
            new ResearchFeature(),
            new TrainingFeature(),
            new HospitalFeature(),
            new WallFeature(),
            new VisitFeature(),
            new FogFeature(),
            new TerritoryFeature(),
            new PlanFeature(),
            new ConquestFeature(),
            new PlaceFeature(),
            new MemorialFeature(),
            new TeleportFeature(),
            new MailFeature(),
            new MaintenanceFeature(),
        ];
}
