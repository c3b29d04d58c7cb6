using System.Numerics;
using Rank = NetworkMessage.EAllianceMemberRank;

namespace Realm;

/// <summary>Lets computer-played neighbours act in the alliances of players who are online, so that a single player has company.</summary>
internal sealed class AllianceLifeFeature : Feature
{
    private static readonly TimeSpan Beat = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan AnswerTime = TimeSpan.FromSeconds(25);

    // While an alliance has fewer members than this, a computer-played neighbour joins it each time that this feature's timer runs, so that
    // there are soon enough to build a fort.
    private const int FewMembers = 6;

    // While an alliance has fewer members than this, a computer-played neighbour joins it now and then.
    private const int EnoughMembers = 20;

    private const int EnoughApplicants = 3;

    // How many requests for help a player finds on joining. A daily quest asks for as many.
    private const int WaitingRequests = 5;

    // How long a computer-played neighbour doesn't apply again to an alliance that has rejected or expelled him.
    private static readonly TimeSpan ReapplyPause = TimeSpan.FromDays(7);

    // The least time between two welcome gifts, however often a player leaves and joins.
    private static readonly TimeSpan WelcomePause = TimeSpan.FromDays(1);

    // How many helps and fundings raise a player by one rank.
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
        // When a computer-played neighbour replaces a player as the leader, he decides on the applications that are still open.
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

    // Raises the temple of a computer-played neighbour who leads an alliance to at least the player's level.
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

    // Decides on an application after a while. A computer-played neighbour who leads accepts every player; neighbours' applications are
    // left to officers who are players.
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

    // Gives a player who has joined the alliance requests to help with, and a welcome gift.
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
        // Computer-played neighbours who settled around a player's city get no alliance, so that the player can scout and fight them. Nor
        // do those whose cities are a player's target.
        var newcomer = Realm
            .People.Neighbours.Where(one =>
                one.SettledFor == 0
                && !Realm.Feature<MapFeature>().Marches.IsWanted(one.CityId)
                && Alliances.Of(one.CharacterId) is null
                && !alliance.Applicants.ContainsKey(one.CharacterId)
                && alliance.SentAway.GetValueOrDefault(one.CharacterId) + ReapplyPause < Realm.Now.UtcDateTime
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
