/*
 * Writes the mail that a player gets when a scout reaches its target. Report chooses between a
 * loss mail, a failure mail and a success mail with a summary and details. For a success, ForcesOf
 * gathers the defenders, and DescribeCity adds walls, guard post and loot if the target is a city.
 * All of it is read on arrival, so the mail shows the target as it is then and not as it was when
 * the scout left.
 */
using DataCenter;

namespace Realm;

/// <summary>The mail that tells what a scout has seen of its target.</summary>
internal sealed partial class ScoutFeature
{
    /// <summary>
    /// A target that nobody holds is looked up as id 0. Callers take null to mean that no ruler
    /// owns the target.
    /// </summary>
    private Person? OwnerOf(FieldObjectData target) => Realm.People.Find(Map.Marches.HolderOf(target)?.CharacterId ?? 0);

    private void Report(Player player, FieldObjectData target, bool isThere)
    {
        var owner = OwnerOf(target);
        var name = Map.Marches.NameHolder(target);
        // Forts, flags and conquered places belong to an alliance, not to a ruler.
        var alliance = owner is null
            ? Realm.Alliances.Find(Map.Marches.HolderOf(target)?.AllianceId ?? 0)
            : Realm.Alliances.Of(owner.CharacterId);
        var initial = alliance?.Initial ?? "";
        // This case has to come first, since the next condition would also catch an owned target
        // that is gone.
        if (owner is not null && !isThere)
        {
            var loss = new FailReportScoutSchema { targetName = name };
            Realm.Mail.Send(player, EMailCategory.Report, EMailContentsType.FailReportScout, loss);
            return;
        }
        // PayRecon refuses shielded cities, so a shield found here was raised while the scout was
        // on its way. The other case is a vanished target without an owner.
        if (!isThere || target is CityData { usingPeaceShield: true })
        {
            var failure = new ReconFailMailSchema
            {
                objectType = target.type,
                templateId = TemplateOf(target),
                targetAllianceInitial = initial,
                targetUserName = name,
                position = target.position,
            };
            Realm.Mail.Send(player, EMailCategory.Report, EMailContentsType.ScoutFailedReport, failure);
            return;
        }
        var (commanders, soldiers) = ForcesOf(target);
        // A rally matches by its own record on the map or, while it has no army yet, by its
        // leader's home city. Only the members who have arrived are counted below.
        var rally = Realm
            .Feature<RallyFeature>()
            .All.FirstOrDefault(one => one.Record == target || one.Army is null && one.Leader.Home == target);
        // Only cities list guests here. At a stronghold the stationed marches are already in
        // ForcesOf and would be counted twice.
        var guests = target is CityData ? Realm.Feature<StationFeature>().At(target.objectId) : [];
        var summary = new ReconSuccessMailSchema
        {
            objectType = target.type,
            templateId = TemplateOf(target),
            targetAllianceInitial = initial,
            targetName = name,
        };
        var detail = new ReconSuccessDetailSchema
        {
            objectType = target.type,
            templateId = summary.templateId,
            targetAllianceInitial = initial,
            targetName = name,
            targetCharacterImage = owner?.Image ?? 0,
            // One more than the observation post's level, so that scouts from a post of level 1 can already estimate the number of
            // soldiers.
            trackingLevel = 1 + Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.ObservationPost),
            position = target.position,
            commanders = commanders,
            soldiers = MarchFeature.ByKind(soldiers),
            rallyCommanders = rally?.Leader.Commanders ?? [],
            rallySoldiers = MarchFeature.ByKind(rally?.Arrived.SelectMany(static member => member.Able) ?? []),
            supportSoldiers = MarchFeature.ByKind(guests.SelectMany(static stay => stay.March.Able)),
        };
        // With an observation post of level 4, trackingLevel is 5 and camouflageLevel is 4.
        detail.camouflageLevel = detail.trackingLevel - 1;
        if (target is CityData city)
            DescribeCity(city, detail);
        Realm.Mail.Send(player, EMailCategory.Report, EMailContentsType.ScoutSuccessReport, summary, detail);
    }

    // Returns the commanders and soldiers that would defend the target. A city's guests are left out.
    private (List<CommanderData> Commanders, IEnumerable<SoldierData> Soldiers) ForcesOf(FieldObjectData target)
    {
        // A march found at the target goes before everything else; without a troop the lookup uses
        // id 0 and the next cases apply.
        if (Map.Marches.Find(Map.Marches.TroopAt(target)?.objectId ?? 0) is { } march)
            return (march.Commanders, march.Able);
        if (target is CityData city)
            return Realm.Feature<BattleFeature>().DefendersOf(city.characterId);
        // Of the targets that are neither cities nor strongholds, only raid bosses have soldiers
        // to show. The others give empty lists.
        if (!SiegeFeature.IsStronghold(target))
            return ([], (target as RaidBossData)?.troop.soldierData ?? []);
        var holders = Realm.Feature<StationFeature>().At(target.objectId).Select(static stay => stay.March).ToList();
        // The first stationed march supplies the commanders, and the watch's leaders appear only
        // if nobody is stationed. The soldiers of all stationed marches and of the watch are added
        // together.
        return (
            holders.FirstOrDefault()?.Commanders ?? Realm.Feature<SiegeFeature>().WatchLeadersOf(target),
            holders.SelectMany(static holder => holder.Able).Concat(Realm.Feature<SiegeFeature>().WatchOf(target))
        );
    }

    // A computer-played neighbour's wall and guard post have the same level as the temple.
    private void DescribeCity(CityData city, ReconSuccessDetailSchema detail)
    {
        // Null means that the city belongs to a computer-played neighbour. Its wall then counts as
        // undamaged, while a player's wall shows its present strength.
        var owner = Realm.People.PlayerOf(city.characterId);
        (detail.wallHp, detail.wallMaxHp) = owner is null
            ? Whole(EBuildingType.Wall, "Wall_MaxHp")
            : Realm.Feature<WallFeature>().HpOf(owner);
        detail.guardPostLevel = LevelOf(EBuildingType.GuardPost);
        (detail.guardPostHp, detail.guardPostMaxHp) = Whole(EBuildingType.GuardPost, "GuardPost_MaxHp");
        detail.lootableCurrency =
        [
            .. Realm
                .Feature<BattleFeature>()
                .StoresOf(city)
                .Where(static store => store.Amount > 0)
                .Select(static store => new CurrencyData { type = store.Type, amount = store.Amount }),
        ];

        int LevelOf(EBuildingType type) => owner is null ? city.templeLevel : Realm.Feature<BuildingFeature>().LevelOf(owner, type);

        (long, long) Whole(EBuildingType type, string statId)
        {
            // The value from the level's table row serves as both present and highest strength, so
            // a guard post is shown at full strength for players too.
            var row = Realm.Tables.BuildingLevel.GetDataNode(type, LevelOf(type));
            var hp = (long)PlayerStats.Parse(row?.StatDataList.FirstOrDefault(stat => stat.StatId == statId)?.StatValue);
            return (hp, hp);
        }
    }

    /// <summary>
    /// Kinds that are not listed, cities among them, are reported with template 0.
    /// </summary>
    private static int TemplateOf(FieldObjectData target) =>
        target switch
        {
            AllianceBuildingData building => building.templateId,
            CrackObjectData crack => crack.templateId,
            PassObjectData pass => pass.templateId,
            LokiSanctuaryObjectData sanctuary => sanctuary.templateId,
            RaidBossData boss => boss.raidBossTemplateid,
            _ => 0,
        };
}
