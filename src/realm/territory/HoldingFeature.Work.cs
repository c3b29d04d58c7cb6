using DataCenter;
using static NetworkMessage.EConstructState;

namespace Realm;

// Building sites of alliances. A site grows while troops stay in it, or computer-played neighbours build it, and the alliance's connected
// land reaches it. An alliance's first fort needs no land.
internal sealed partial class HoldingFeature
{
    // Units of work a second that each troop does. The square root of its number of soldiers is added.
    private const double TroopPace = 20;

    // The timers that finish the sites at which work is done, by the sites' object ids.
    private readonly Dictionary<long, RealmTimer> _endings = [];

    private Dictionary<long, Site> Sites => Realm.Part<Sites>().All;

    /// <summary>Puts a new building on the map as a site.</summary>
    public void BeginSite(Alliance alliance, AllianceBuildingData building, Site site)
    {
        site.Since = Now;
        Sites[building.objectId] = site;
        (building.constructState, building.buildingState, building.state) = (
            ConstructionPending,
            EAllianceBuildingState.Construct,
            ETerritoryState.Deactivate
        );
        building.maxHp = MostHpOf(alliance, building);
        building.hp = 0;
        Map.Put(building, building.objectId, building.position);
        Pace(building.objectId);
        // Shown to players last: a client ignores changes to a building that it doesn't know yet.
        Map.Sight.Follow(building);
    }

    /// <summary>Applies new research of the alliance to its buildings: more hit points, and faster work at the sites.</summary>
    public void ApplyResearch(Alliance alliance)
    {
        foreach (var building in alliance.Buildings)
        {
            Reckon(building.objectId);
            var more = MostHpOf(alliance, building) - building.maxHp;
            building.maxHp += more;
            if (building.constructState == Complete)
                building.hp += more;
            Show(building);
            Pace(building.objectId);
        }
        TellList(alliance);
    }

    private double MostHpOf(Alliance alliance, AllianceBuildingData building) =>
        Math.Round(RowOf(building).Hp * (1 + Alliances.StatOf(alliance, "AllianceBuilding_MaxHp_Up") / 100.0));

    /// <summary>Finishes a site at once. Computer-played neighbours' troops that stay there go home.</summary>
    public void Finish(Alliance alliance, AllianceBuildingData building)
    {
        Reckon(building.objectId);
        // Only sites that a player placed are told by mail. Computer-played neighbours finish one every few minutes.
        if (EndSite(building.objectId) is { FounderId: not 0 } site)
            MailCompletion(alliance, building, site);
        (building.constructState, building.hp) = (Complete, building.maxHp);
        foreach (var stay in Stations.At(building.objectId).Where(static stay => stay.March.Owner is null).ToArray())
            Map.Marches.GoHome(stay.March);
        if (IsStandingFort(building))
            Alliances.Tell(alliance, new SC_CHANGE_ALLIANCE_FORT { added = [ToFort(building)] });
        Connect(alliance);
        foreach (var builder in Stations.At(building.objectId).Select(static stay => stay.March.Owner).OfType<Player>())
            Realm.Raise(builder, DeedKind.AllianceBuilt, subject: RowOf(building).BuildingType.ToString());
    }

    private void MailCompletion(Alliance alliance, AllianceBuildingData building, Site site)
    {
        var founder = Realm.People.Find(site.FounderId)!;
        var details = new AllianceBuildingDetailSchema
        {
            leaderName = founder.Name,
            leaderCharacterImage = founder.Image,
            position = building.position,
            costs = site.Price,
        };
        Mail(
            alliance,
            EMailContentsType.AllianceBuilding,
            new AllianceBuildingSchema { allianceBuildingTemplateId = building.templateId },
            details
        );
    }

    public StationData DescribeStation(AllianceBuildingData building)
    {
        Reckon(building.objectId);
        return new AllianceBuildingStationData
        {
            templateId = building.templateId,
            constructState = building.constructState,
            constructData = DescribeWork(building),
        };
    }

    /// <summary>
    /// Works out which of the alliance's land is connected with a fort or a conquered place, since no other counts, and updates all that
    /// depends on it.
    /// </summary>
    public void Connect(Alliance alliance)
    {
        OnBeat();
        var reached = Territory.ConnectedOf(alliance);
        foreach (var building in alliance.Buildings)
            if (building.constructState == Complete)
                SetLand(building, reached.Contains(building));
        foreach (var site in alliance.Buildings.FindAll(static one => one.constructState != Complete))
        {
            Reckon(site.objectId);
            Pace(site.objectId);
        }
        AwaitNextEnd();
        TellList(alliance);
        Alliances.Announce(alliance);
        LandChanged?.Invoke();
    }

    private void SetLand(AllianceBuildingData building, bool isInForce)
    {
        var land = isInForce ? ETerritoryState.Activate : ETerritoryState.Deactivate;
        if (land == building.state && building.buildingState != EAllianceBuildingState.Construct)
            return;
        building.state = land;
        if (building.buildingState == EAllianceBuildingState.Burning)
            Show(building);
        else
            SetState(building, RestingStateOf(building));
    }

    // Resumes the work at all sites after the realm's start. It waits until the troops are back at their sites, so that the time since the
    // last run counts for all of them.
    private void ResumeWork()
    {
        foreach (var building in Alliances.All.SelectMany(static one => one.Buildings).Where(static one => one.constructState != Complete))
            Sites.TryAdd(building.objectId, new Site());
        Realm.After(
            TimeSpan.Zero,
            () =>
            {
                Stations.Changing += Reckon;
                Stations.Changed += Pace;
                // Research that was done in an older version may not have been applied to the buildings.
                Alliances.All.ToList().ForEach(ApplyResearch);
            }
        );
    }

    // Adds the work since the last call to the site, and pays the players whose troops did it.
    private void Reckon(long objectId)
    {
        if (!Sites.TryGetValue(objectId, out var site) || Map.Find(objectId) is not AllianceBuildingData building || site.Speed == 0)
            return;
        var seconds = (Now - site.Since).TotalSeconds;
        var cost = RowOf(building).BuildTimeCost;
        (site.Done, site.Since) = (Math.Min(cost, site.Done + seconds * site.Speed), Now);
        building.hp = Math.Floor(building.maxHp * site.Done / cost);
        foreach (var stay in Stations.At(objectId))
            Reward(stay, seconds);
    }

    private void Reward(Stay stay, double seconds)
    {
        var whole = (long)(stay.BuiltSeconds + seconds) - (long)stay.BuiltSeconds;
        var credit = whole * Alliances.Setting(EAllianceSetting.AllianceBuilding_GetIndividualCredit);
        var builderId = stay.March.Troop.characterId;
        stay.BuiltSeconds += seconds;
        stay.Credit += stay.March.Owner is { } owner ? Treasury.GiveCredit(owner, EIndividualCreditAchieveReason.Building, credit) : credit;
        Alliances.Of(builderId)?.Member(builderId)?.Count(EAllianceMemberRankingType.ConstructionTime, whole);
        if (stay.March.Owner is { } builder)
            Realm.Feature<FlagEventFeature>().CountWork(builder, whole);
    }

    // Works out how fast the building site grows from now on, and tells the alliance.
    private void Pace(long objectId)
    {
        if (!Sites.TryGetValue(objectId, out var site) || Map.Find(objectId) is not AllianceBuildingData building)
            return;
        if (Alliances.Find(building.allianceId) is not { } alliance)
            return;
        var row = RowOf(building);
        var isReached =
            !row.ConditionNode.TerritoryConnect || Territory.Borders(alliance.Id, TerritoryFeature.SquareOf(row, building.position));
        var troops = Stations.At(objectId).Sum(static stay => TroopPace + Math.Sqrt(stay.March.Troop.battleData.curSoldierAmount));
        var bonus = 1 + Alliances.StatOf(alliance, "AllianceBuilding_BuildSpeed_Up") / 100;
        (site.Speed, site.Since) = (isReached ? (site.Masons + troops * row.BuildSpeedConstant) * bonus : 0, Now);
        building.constructState = site.Speed > 0 ? Construction : ConstructionPending;
        if (!isReached)
            building.constructState = ConstructionPendingByTerritory;

        CallOffEnding(objectId);
        if (site.Speed > 0)
            _endings[objectId] = Realm.After(TimeLeftOf(building, site), () => Finish(alliance, building));
        Show(building);
        TellList(alliance);
    }

    // Removes the site's data. Returns null when the building is no site.
    private Site? EndSite(long objectId)
    {
        CallOffEnding(objectId);
        Sites.Remove(objectId, out var site);
        return site;
    }

    private void CallOffEnding(long objectId)
    {
        if (_endings.Remove(objectId, out var planned))
            planned.Dispose();
    }

    // Returns how long after `site.Since` the site is finished; without work, how long the smallest troop would need.
    private TimeSpan TimeLeftOf(AllianceBuildingData building, Site site) =>
        TimeSpan.FromSeconds((RowOf(building).BuildTimeCost - site.Done) / (site.Speed > 0 ? site.Speed : TroopPace));

    private ConstructData DescribeWork(AllianceBuildingData building) =>
        Sites.GetValueOrDefault(building.objectId) is { } site
            ? new()
            {
                constructStartDate = site.Since,
                constructEndDate = site.Since + TimeLeftOf(building, site),
                constructElapsedCost = (int)site.Done,
                constructSpeed = (float)site.Speed,
                constructSpeedRatio = 1,
            }
            : new();
}
