using System.Numerics;
using NetworkMessage;
using Rank = NetworkMessage.EAllianceMemberRank;

namespace Realm;

/// <summary>What neighbours do by themselves in the alliances of players who are there, so that one player alone has company.</summary>
internal sealed class AllianceLifeFeature : Feature
{
    private static readonly TimeSpan Beat = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan AnswerTime = TimeSpan.FromSeconds(25);

    // Neighbours come at every beat until a fort can be built, and then now and then until there are so many.
    private const int FewMembers = 6;
    private const int EnoughMembers = 20;
    private const int EnoughApplicants = 3;

    // Requests for help that a player finds on joining: as many as the story asks to be answered.
    private const int WaitingRequests = 5;

    // Whom an alliance has sent away does not try again before that.
    private static readonly TimeSpan GrudgeTime = TimeSpan.FromDays(7);

    // One gift of welcome, however often a player comes and goes.
    private static readonly TimeSpan WelcomePause = TimeSpan.FromDays(1);

    // Helps and fundings for each rank that a player is raised by.
    private const int DeedsForRank = 10;

    private AllianceFeature Alliances => Realm.Alliances;
    private AllianceResearchFeature Research => Realm.Feature<AllianceResearchFeature>();
    private TreasuryFeature Treasury => Realm.Feature<TreasuryFeature>();

    protected override void Begin()
    {
        AllianceManners.Teach(Realm.Feature<TranslateFeature>());
        Alliances.Applied += Consider;
        Alliances.Invited += (alliance, _, characterId) =>
        {
            if (Realm.People.NeighbourOf(characterId) is not null)
                Later(alliance, () => Alliances.Join(alliance, characterId));
        };
        // Those who applied while a player led are left to the neighbour who leads now.
        Alliances.Appointed += (alliance, _, _, _) => ConsiderAll(alliance);
        foreach (var alliance in Alliances.All)
            ConsiderAll(alliance);
        Command("AllianceNewcomer", (Player player) => Recruit(Alliances.Of(player) ?? new()));
        if (!Realm.Options.IsLively)
            return;
        Alliances.Joined += Greet;
        Realm.Every(Beat, Live);
    }

    public override void Hear(Player player, Deed deed)
    {
        var isTemple = deed is { Kind: DeedKind.Built, Subject: nameof(EBuildingType.Temple) };
        if (
            !isTemple && deed.Kind is not (DeedKind.Helped or DeedKind.Funded)
            || Alliances.Of(player) is not { } alliance
            || !IsLedByNeighbour(alliance)
        )
            return;
        if (isTemple)
        {
            KeepUp(alliance, player);
            return;
        }
        var rank = Alliances.RankOf(player.CharacterId);
        var share = player.Part<AllianceShare>();
        share.Deeds += deed.Amount;
        if (rank >= Rank.Rank4 || share.Deeds < DeedsForRank || !Realm.Options.IsLively)
            return;
        share.Deeds = 0;
        Alliances.Appoint(alliance, player.CharacterId, rank + 1);
    }

    // A neighbour who leads players has no smaller a city than they have.
    private void KeepUp(Alliance alliance, Player player)
    {
        if (Realm.People.NeighbourOf(alliance.LeaderId) is { } leader)
            Realm.Feature<MapFeature>().Raise(leader, Realm.People.Describe(player).TempleLevel);
    }

    private bool IsLedByNeighbour(Alliance alliance) => Realm.People.NeighbourOf(alliance.LeaderId) is not null;

    private bool OnceIn(int beats) => Realm.Random.Next(beats) == 0;

    private T Any<T>(IReadOnlyList<T> all) => all[Realm.Random.Next(all.Count)];

    private void Later(Alliance alliance, Action act) =>
        Realm.After(
            AnswerTime,
            () =>
            {
                if (Alliances.All.Contains(alliance))
                    act();
            }
        );

    private void ConsiderAll(Alliance alliance)
    {
        foreach (var applicant in alliance.Applicants.Keys)
            Consider(alliance, applicant);
    }

    // A neighbour who leads takes every player. Neighbours who apply are left to the players among the officers.
    private void Consider(Alliance alliance, long applicantId) =>
        Later(
            alliance,
            () =>
            {
                if (
                    IsLedByNeighbour(alliance)
                    && alliance.Applicants.ContainsKey(applicantId)
                    && Realm.People.PlayerOf(applicantId) is not null
                )
                    Alliances.Join(alliance, applicantId);
            }
        );

    // A player who joins finds something to do at once.
    private void Greet(Alliance alliance, long characterId)
    {
        var neighbours = Alliances.NeighboursOf(alliance);
        if (Realm.People.PlayerOf(characterId) is not { } player || neighbours.Count == 0)
            return;
        KeepUp(alliance, player);
        for (var asked = 0; asked < WaitingRequests; asked++)
            Realm.Feature<HelpFeature>().NeighbourAsks(alliance);
        var share = player.Part<AllianceShare>();
        if (Realm.Now.UtcDateTime < share.LastWelcomed + WelcomePause)
            return;
        share.LastWelcomed = Realm.Now.UtcDateTime;
        SendGift(alliance, Any(neighbours));
    }

    private void Live()
    {
        foreach (var alliance in Alliances.All.Where(one => Alliances.PlayersOf(one).Exists(static player => player.IsOnline)).ToList())
        {
            var count = alliance.Members.Count;
            if (count < FewMembers || count < EnoughMembers && OnceIn(15))
                Recruit(alliance);
            var neighbours = Alliances.NeighboursOf(alliance);
            if (neighbours.Count == 0)
                continue;
            if (OnceIn(6))
                Realm.Feature<HelpFeature>().NeighbourAsks(alliance);
            if (OnceIn(12))
                SendGift(alliance, Any(neighbours));
            if (OnceIn(3))
                Fund(alliance, Any(neighbours));
            Treasury.Earn(
                alliance,
                (EAllianceCurrencyType)Realm.Random.Next((int)EAllianceCurrencyType.AllianceRedStone),
                50 * neighbours.Count
            );
            if (IsLedByNeighbour(alliance) && OnceIn(15))
                Govern(alliance);
        }
    }

    private void Recruit(Alliance alliance)
    {
        var isOpen = alliance.JoinType == EAllianceJoinType.Instant;
        if (Realm.People.Find(alliance.LeaderId) is not { } leader || !isOpen && alliance.Applicants.Count >= EnoughApplicants)
            return;
        // Those who settled around a player's city stay strangers, to be scouted and fought, and so does whom players march on.
        var newcomer = Realm
            .People.Neighbours.Where(one =>
                one.SettledFor == 0
                && !Realm.Feature<MapFeature>().Marches.IsWanted(one.CityId)
                && Alliances.Of(one.CharacterId) is null
                && !alliance.Applicants.ContainsKey(one.CharacterId)
                && alliance.SentAway.GetValueOrDefault(one.CharacterId) + GrudgeTime < Realm.Now.UtcDateTime
            )
            .MinBy(one => Vector2.Distance(one.Position, leader.Position) * (1 + Realm.Random.NextSingle()));
        if (newcomer is null)
            return;
        if (isOpen)
            Alliances.Join(alliance, newcomer.CharacterId);
        else
            Alliances.Apply(alliance, newcomer.CharacterId);
    }

    private void SendGift(Alliance alliance, Neighbour giver)
    {
        var gift = Any(Realm.Tables.AllianceGift.DataList);
        var package = gift.AllianceGiftType == EAllianceGiftType.Rare ? Any(Realm.Tables.Package.DataList).TemplateId : 0;
        Realm.Feature<GiftFeature>().Send(alliance, gift.TemplateId, 1, giver.Name, package);
    }

    private List<int> FundableOf(Alliance alliance) =>
        [
            .. Realm
                .Tables.AllianceResearch.DataList.Select(static row => row.TemplateId)
                .Where(id => Research.CheckFunding(alliance, id) == EResultCS.Success),
        ];

    private void Fund(Alliance alliance, Neighbour giver)
    {
        var open = FundableOf(alliance);
        if (open.Count == 0)
            return;
        var chosen = open.Contains(alliance.RecommendedResearch) ? alliance.RecommendedResearch : Any(open);
        Research.AddPoints(alliance, giver.CharacterId, chosen, Realm.Tables.AllianceResearch.CommonNode.FundingRewardNode.FundingValue);
    }

    private void Govern(Alliance alliance)
    {
        if (alliance.Researches.Values.FirstOrDefault(static one => one.state == EAllianceResearchState.Ready) is { } ready)
            Research.Start(alliance, alliance.LeaderId, ready.templateId);
        var open = FundableOf(alliance);
        if (open.Count > 0 && !open.Contains(alliance.RecommendedResearch))
            alliance.RecommendedResearch = Any(open);
        var goods = Any(Realm.Tables.AllianceStore.DataList).TemplateId;
        if (alliance.Goods.GetValueOrDefault(goods) < 3)
            Treasury.Stock(alliance, alliance.LeaderId, goods, 3);
    }
}
