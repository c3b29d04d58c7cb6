using DataCenter;
using NetworkMessage;
using static NetworkMessage.EConstructState;

namespace Realm;

// A site grows while troops stay in it, and while land that is in force reaches it.
internal sealed partial class HoldingFeature
{
    // Units of work a second that any troop does, beside the root of the number of its soldiers.
    private const double TroopPace = 20;

    // They end the sites that are being worked at.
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
        // Last of all: a client drops the changes that come before it has made the object.
        Map.Sight.Follow(building);
    }

    /// <summary>The alliance knows more: its buildings stand more blows, and its sites grow faster.</summary>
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

    /// <summary>The site is done, however far it had come. Neighbours' troops go home.</summary>
    public void Finish(Alliance alliance, AllianceBuildingData building)
    {
        Reckon(building.objectId);
        // What neighbours plant by themselves comes up every few minutes, and is no news.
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

    /// <summary>Works out which of the alliance's land is in force, and tells of all that follows from it.</summary>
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

    // The troops at the sites come back to them one after the other. Once all are there, the work since the last reckoning is added up.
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
                // In an older world research may not count yet for what stands.
                Alliances.All.ToList().ForEach(ApplyResearch);
            }
        );
    }

    // Adds up the work since the last time, and pays for it.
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

    // Sets how fast the site grows from now on, and tells of it.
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
        (site.Speed, site.Since) = (isReached ? site.Masons + troops * row.BuildSpeedConstant * bonus : 0, Now);
        building.constructState = site.Speed > 0 ? Construction : ConstructionPending;
        if (!isReached)
            building.constructState = ConstructionPendingByTerritory;

        CallOffEnding(objectId);
        if (site.Speed > 0)
            _endings[objectId] = Realm.After(TimeLeftOf(building, site), () => Finish(alliance, building));
        Show(building);
        TellList(alliance);
    }

    // Null for a building that is no site any more.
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

    // From the last reckoning on. A site that rests tells how long the smallest troop would take.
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
