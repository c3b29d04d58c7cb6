/*
 * Keeps an alliance's open requests for help, from registration to their end. Register or
 * NeighbourAsks creates a request through Open; players then help with all of them at once through
 * HelpAll, while computer-played neighbours follow singly after a random delay. Both ways end in
 * Help, which counts the help and shortens the owner's job. CloseEnded runs every second, and also
 * before requests are listed or helped, so that finished ones are not used. A request whose owner
 * is not a player has no real job behind it and only counts helps.
 */
using static NetworkMessage.EResultCS;

namespace Realm;

/// <summary>
/// Members shorten one another's building, research and healing. The computer-played neighbours among them help within a minute.
/// </summary>
public sealed class HelpFeature : Feature
{
    private const int SoonestHelpSeconds = 5;
    /// <summary>
    /// The upper bound of Random.Next is exclusive, so the longest delay drawn is 39 seconds.
    /// </summary>
    private const int LatestHelpSeconds = 40;

    // How many requests of computer-played neighbours an alliance has at most. A further request closes the oldest one.
    private const int MostOfNeighbours = 100;

    // How often requests are checked for their end. No event tells of it when a job is cancelled, or is over but not yet collected.
    private static readonly TimeSpan CheckInterval = TimeSpan.FromSeconds(1);

    private AllianceFeature Alliances => Realm.Alliances;

    protected override void Begin()
    {
        Alliances.Joined += (alliance, characterId) =>
        {
            // A neighbour who joins also helps with requests that are already open, but only those
            // of players.
            if (Realm.People.NeighbourOf(characterId) is { } newcomer)
                foreach (var request in alliance.Helps.Where(one => OwnerOf(one) is not null))
                    CallNeighbour(newcomer, alliance, request);
        };
        Alliances.Left += (alliance, characterId, _) => Withdraw(alliance, characterId);
        Alliances.Answer<CS_ALLIANCE_SUPPORT_REGISTER>(null, Register);
        Alliances.Answer<CS_ALLIANCE_SUPPORT_JOIN>(null, (player, alliance, _) => HelpAll(player, alliance));
        On<CS_ALLIANCE_SUPPORT_INFO>((player, _) => player.Send(new SC_ALLIANCE_SUPPORT_INFO { supportRequestData = OpenFor(player) }));
        // Works on a copy of the list, so a change to the list of alliances during the pass does
        // no harm.
        Realm.Every(CheckInterval, () => Alliances.All.ToList().ForEach(CloseEnded));
        Command(
            "AllianceAskHelp",
            (Player player, int count) =>
            {
                for (var asked = 0; asked < Math.Min(count, MostOfNeighbours); asked++)
                    NeighbourAsks(Alliances.Of(player) ?? new());
            }
        );
    }

    /// <summary>
    /// Calls the neighbours again for the player's open requests. Those who have helped already are
    /// turned away by CanHelp, so repeated calls do not count twice.
    /// </summary>
    public override void Return(Player player)
    {
        if (Alliances.Of(player) is not { } alliance)
            return;
        foreach (var request in alliance.Helps.Where(one => one.View.registerCharacterId == player.CharacterId))
            CallNeighbours(alliance, request);
    }

    /// <summary>Lets one of the alliance's computer-played neighbours ask for help with a level of a building or a research.</summary>
    public void NeighbourAsks(Alliance alliance)
    {
        var neighbours = Alliances.NeighboursOf(alliance);
        if (neighbours.Count == 0)
            return;
        var asker = neighbours[Realm.Random.Next(neighbours.Count)];
        // One request in three, on average, is for research.
        var isResearch = Realm.Random.Next(3) == 0;
        var levels = isResearch
            ? Realm.Tables.ResearchLevel.DataList.Where(row => row.Level <= asker.TempleLevel).Select(static row => row.TemplateId).ToList()
            : Realm
                .Tables.BuildingLevel.DataList.Where(row => row.Level == Math.Max(2, asker.TempleLevel))
                // The asker's temple has this level already.
                .Where(static row => row.BuildingType != EBuildingType.Temple)
                .Select(static row => row.TemplateId)
                .ToList();
        var type = isResearch ? ETimeJobType.Research : ETimeJobType.UpgradeBuilding;
        // A higher temple level allows more helps, as the level is added to the minimum.
        var most = Alliances.Setting(EAllianceSetting.AllySupport_MinRequestNum) + asker.TempleLevel;
        // The job id is freshly made and belongs to no running job.
        var request = Open(alliance, NeighbourFeature.Describe(asker), Realm.NextId(), type, levels[Realm.Random.Next(levels.Count)], most);
        // Makes the request look partly helped but leaves at least two helps open: with a limit of
        // 10 the count is 0 to 8.
        request.View.currentSupportCount = Realm.Random.Next(most - 1);
        // Open appends to the end of the list, so the first match is the oldest.
        var ofNeighbours = alliance.Helps.FindAll(one => OwnerOf(one) is null);
        if (ofNeighbours.Count > MostOfNeighbours)
            Close(alliance, [ofNeighbours[0]]);
    }

    /// <summary>
    /// Null means that the asker is not a player. The other methods use this to tell the two kinds
    /// of request apart.
    /// </summary>
    private Player? OwnerOf(HelpRequest request) => Realm.People.PlayerOf(request.View.registerCharacterId);

    /// <summary>
    /// Null when the owner is not a player or the job is no longer running.
    /// </summary>
    private TimeJobData? JobOf(HelpRequest request) =>
        OwnerOf(request)?.Part<TimeJobs>().Running.GetValueOrDefault(request.View.jobObjectId);

    /// <summary>
    /// Nobody can help themselves, help twice, or go past the limit.
    /// </summary>
    private static bool CanHelp(long characterId, HelpRequest request) =>
        request.View.registerCharacterId != characterId
        && !request.Helpers.Contains(characterId)
        && request.View.currentSupportCount < request.View.maxSupportCount;

    private List<AllianceSupportRequestView> OpenFor(Player player)
    {
        if (Alliances.Of(player) is not { } alliance)
            return [];
        CloseEnded(alliance);
        // The view keeps the name from when the request was opened, so it is brought up to date
        // before it is shown.
        foreach (var request in alliance.Helps)
            if (OwnerOf(request) is { } owner)
                request.View.registerCharacterName = owner.Name;
        // Owners see their own requests even when full; others see only those they can still help
        // with.
        return [.. alliance.Helps.Where(one => OwnerOf(one) == player || CanHelp(player.CharacterId, one)).Select(static one => one.View)];
    }

    private EResultCS Register(Player player, Alliance alliance, CS_ALLIANCE_SUPPORT_REGISTER message)
    {
        var job = player.Part<TimeJobs>().Running.GetValueOrDefault(message.jobObjectId);
        if (job is null || !DataCenter.TimeJobRules.CanBeHelped(job.jobType))
            return FailedTimeJobReduce;
        if (job.supportRegistered)
            return FailedAllianceSupprotAlreadyRegistered;
        // Help with healing costs a point. It is taken after the other checks, so a refused
        // request costs nothing.
        if (job.jobType == ETimeJobType.Cure)
        {
            var paid = Realm.Wallet.Pay(player, [StuffData.Of(EPointType.CureSupportPoint, 1)]);
            if (paid != Success)
                return paid;
        }
        // Marks the job itself, so that it cannot be registered a second time even after its
        // request is closed.
        job.supportRegistered = true;
        player.Send(new SC_CHANGE_TIME_JOB_DATA { updated = [job] });
        var ofHall = Realm.Stats.OfBuilding(player, EBuildingType.SupportCenter, "SupportAmount");
        // The building can only raise the limit above the minimum, and the bonus comes on top: a
        // building value of 5, a minimum of 10 and a bonus of 2 give 12.
        var most =
            Math.Max(ofHall, Alliances.Setting(EAllianceSetting.AllySupport_MinRequestNum))
            + Realm.Stats.Of(player).GetTotal("SupportAmountBonus");
        CallNeighbours(alliance, Open(alliance, Realm.People.Describe(player), job.jobObjectId, job.jobType, LevelRowOf(job), (int)most));
        return Success;
    }

    /// <summary>
    /// Finds the level's table row to show with the request. Healing has none and gives 0, as does
    /// a job whose row is not found.
    /// </summary>
    private int LevelRowOf(TimeJobData job)
    {
        var tables = Realm.Tables;
        if (job.jobType == ETimeJobType.Research && tables.Research.GetDataNodeByIndex(job.templateId) is { } research)
            return tables.ResearchLevel.GetDataNode(research.Id, job.level)?.TemplateId ?? 0;
        if (job.jobType != ETimeJobType.Cure && tables.BuildingBasic.GetDataNodeByIndex(job.templateId) is { } building)
            return tables.BuildingLevel.GetDataNode(building.Id, job.level)?.TemplateId ?? 0;
        return 0;
    }

    private HelpRequest Open(Alliance alliance, Person asker, ObjectIdType jobId, ETimeJobType type, int levelRow, int most)
    {
        var view = new AllianceSupportRequestView
        {
            supportRegisterId = Realm.NextId().objectId,
            registerCharacterId = asker.CharacterId,
            registerCharacterName = asker.Name,
            registerCharacterImage = asker.Image,
            jobObjectId = jobId,
            jobType = type,
            jobParam = levelRow,
            maxSupportCount = most,
        };
        var request = new HelpRequest { View = view };
        alliance.Helps.Add(request);
        // The others get only the request's id; the details come with the reply to an info
        // request.
        foreach (var other in Alliances.PlayersOf(alliance).Where(one => one.CharacterId != asker.CharacterId))
            other.Send(new SC_ALLIANCE_SUPPORT_ADD { supportRegisterId = view.supportRegisterId });
        return request;
    }

    private void CallNeighbours(Alliance alliance, HelpRequest request)
    {
        foreach (var neighbour in Alliances.NeighboursOf(alliance))
            CallNeighbour(neighbour, alliance, request);
    }

    /// <summary>
    /// The situation may change during the delay, so ended requests are closed first, and both the
    /// request and the neighbour's right to help are checked again.
    /// </summary>
    private void CallNeighbour(Neighbour neighbour, Alliance alliance, HelpRequest request) =>
        Realm.After(
            TimeSpan.FromSeconds(Realm.Random.Next(SoonestHelpSeconds, LatestHelpSeconds)),
            () =>
            {
                CloseEnded(alliance);
                if (alliance.Helps.Contains(request) && CanHelp(neighbour.CharacterId, request))
                    Help(alliance, request, neighbour.CharacterId, neighbour.Name);
            }
        );

    private EResultCS HelpAll(Player player, Alliance alliance)
    {
        CloseEnded(alliance);
        // Collected before helping, because each help changes what CanHelp returns. The count is
        // then the base of the credit and the deed.
        var open = alliance.Helps.FindAll(one => CanHelp(player.CharacterId, one));
        open.ForEach(request => Help(alliance, request, player.CharacterId, player.Name));
        var credit = open.Count * Alliances.Setting(EAllianceSetting.AllySupportGetIndividualCredit);
        Realm.Feature<TreasuryFeature>().GiveCredit(player, EIndividualCreditAchieveReason.Support, credit);
        Realm.Raise(player, DeedKind.Helped, open.Count);
        return Success;
    }

    private void Help(Alliance alliance, HelpRequest request, long helperId, string helperName)
    {
        var view = request.View;
        request.Helpers.Add(helperId);
        view.currentSupportCount++;
        // Tells the members that a full request is gone, but leaves it in the list. CloseEnded
        // removes it later.
        if (view.currentSupportCount == view.maxSupportCount)
            TellClosed(alliance, [request]);
        if (OwnerOf(request) is not { } owner || JobOf(request) is not { } job)
            return;
        // The setting is in milliseconds, while job times are in seconds.
        var least = Alliances.Setting(EAllianceSetting.AllySupport_MinimumTime) / 1000;
        // A percentage of the job's full time, not of what remains. Multiplying as long avoids an
        // overflow on long jobs.
        var share = (int)((long)job.needTime * Alliances.Setting(EAllianceSetting.AllySupport_SupportRate) / 100);
        var bonus = (int)Realm.Stats.Of(owner).GetTotal("SupportTimeBonus");
        // The larger of minimum and share counts, plus the bonus, but never more than the time
        // left. With a minimum of 60, a share of 360 and a bonus of 30 that is 390, or 100 if only
        // 100 seconds remain.
        var seconds = Math.Min(Math.Max(least, share) + bonus, job.needTime - job.reduceTime);
        job.supportReduceTime += seconds;
        Realm.Feature<TimeJobFeature>().Reduce(owner, job, seconds);
        owner.Send(
            new SC_ALLIANCE_SUPPORT_JOIN_NOTIFY
            {
                registerId = view.supportRegisterId,
                supportCharacter = helperName,
                jobType = view.jobType,
                currentSupportCount = view.currentSupportCount,
                maxSupportCount = view.maxSupportCount,
            }
        );
    }

    // Closes the requests that are over: a player's when the work has ended, a computer-played neighbour's when no player can help any
    // more.
    private void CloseEnded(Alliance alliance)
    {
        var players = Alliances.PlayersOf(alliance);
        Close(alliance, alliance.Helps.FindAll(HasEnded));

        bool HasEnded(HelpRequest request)
        {
            // Such a request has no job that could end, so it closes once it is full or each
            // player has helped. In an alliance without players it closes at the next check.
            if (OwnerOf(request) is null)
                return !players.Exists(one => CanHelp(one.CharacterId, request));
            // A job started at 12:00 that needs 3600 seconds and was shortened by 600 ends at
            // 12:50.
            return JobOf(request) is not { } job || job.startTime.AddSeconds(job.needTime - job.reduceTime) <= Realm.Now.UtcDateTime;
        }
    }

    // Closes a member's requests. Their jobs stay registered, so that no second alliance can help with them.
    private void Withdraw(Alliance alliance, long characterId) =>
        Close(alliance, alliance.Helps.FindAll(one => one.View.registerCharacterId == characterId));

    /// <summary>
    /// Takes a list separate from the alliance's own, since the requests are removed first and
    /// their ids are still needed for the message.
    /// </summary>
    private void Close(Alliance alliance, List<HelpRequest> requests)
    {
        alliance.Helps.RemoveAll(requests.Contains);
        TellClosed(alliance, requests);
    }

    /// <summary>
    /// Sends nothing for an empty list. That matters because CloseEnded comes here every second,
    /// mostly with nothing to close.
    /// </summary>
    private void TellClosed(Alliance alliance, List<HelpRequest> requests)
    {
        if (requests.Count > 0)
            Alliances.Tell(
                alliance,
                new SC_ALLIANCE_SUPPORT_DELETE { supportRegisterIds = requests.ConvertAll(static one => one.View.supportRegisterId) }
            );
    }
}
