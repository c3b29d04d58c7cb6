/*
 * Gathers what a computer-played neighbour can bring up when answering one player. `Remember`
 * stores fights in `_fights`, and `SituationOf` reads them together with rallies, mails, alliances
 * and the `Feud` part. The result is a `Situation` with facts, their times and the names that fill
 * in an answer. The three `LookFor` methods add to that same object, and some steps ask which
 * facts are already there, so their order matters. Facts found in `_told` for this pair are marked
 * last.
 */
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>What neighbours know of what has happened between them and the players.</summary>
public sealed partial class ChatFeature
{
    /// <summary>
    /// `Memory` limits fights and scouting mails, `MomentOfTriumph` only the outcome of a joint
    /// attack. If that attack ends at 12:00, it counts until just before 12:15; a city burnt at
    /// 12:00 counts until just before 14:00.
    /// </summary>
    private static readonly TimeSpan Memory = TimeSpan.FromHours(2),
        MomentOfTriumph = TimeSpan.FromMinutes(15);

    // As neighbours call them in an answer.
    private static readonly Dictionary<ECivilizationType, (string English, string Korean)> Peoples = new()
    {
        [ECivilizationType.Greece] = ("Greeks", "그리스"),
        [ECivilizationType.Norse] = ("Norse", "북방"),
        [ECivilizationType.China] = ("Chinese", "중국"),
        [ECivilizationType.Japan] = ("Japanese", "일본"),
        [ECivilizationType.Korea] = ("Koreans", "한국"),
        [ECivilizationType.Egypt] = ("Egyptians", "이집트"),
        [ECivilizationType.India] = ("Indians", "인도"),
    };

    // Fights of the last hours for a city, and each player's own attacks. The newest comes last.
    private readonly List<BattleRecord> _fights = [];

    // Who has spoken with whom of what.
    private readonly HashSet<(long PlayerId, long NeighbourId, ENeighbourFact Fact, DateTimeOffset When)> _told = [];

    private void Remember(BattleRecord fight)
    {
        // Old fights go only when a new one arrives, so the list may hold expired ones in between,
        // and readers have to check the time themselves.
        _fights.RemoveAll(old => old.Ended + Memory < Realm.Now);
        // A fight over a city is kept whoever attacked. Any other fight is kept only if a player
        // was on the attacking side.
        if (fight.Defender.Shown is CityData || fight.Attacker.Players.Any())
            _fights.Add(fight);
    }

    /// <summary>
    /// `neighbourId` must belong to an existing character whose civilization is in `Peoples`;
    /// otherwise this throws.
    /// </summary>
    private Situation SituationOf(Player player, long neighbourId, string text, string saidBefore)
    {
        var now = new Situation
        {
            SaidBefore = saidBefore,
            WrittenBefore = _written.GetValueOrDefault((player.CharacterId, neighbourId), ""),
            Had = player.Part<PersonalChats>().Answers,
        };
        var neighbour = Realm.People.Find(neighbourId)!;
        now.Name("me", neighbour.Name);
        now.Name("level", $"{neighbour.TempleLevel}");
        now.Name("power", $"{neighbour.Power:N0}");
        now.Name("writer", player.Name);
        now.Name("alliance", Alliances.Of(neighbourId)?.Name);
        now.Name("leader", Realm.People.Find(Alliances.Of(neighbourId)?.LeaderId ?? 0)?.Name);
        now.Name("king", Realm.Feature<TitleFeature>().King?.Name);
        // Set directly, since this name has an English and a Korean form and the others are one
        // string.
        now.Names["people"] = Peoples[neighbour.Civilization];
        // There may be an Isolde besides WildIsolde.
        var named = Realm.People.Neighbours.Where(one =>
            one.CharacterId != neighbourId && text.Contains(one.Name, StringComparison.OrdinalIgnoreCase)
        );
        // A text about WildIsolde contains "Isolde" as well, and the longer name wins, 10 letters
        // against 6. With no match `MaxBy` returns null and both names stay unset.
        if (named.MaxBy(static one => one.Name.Length) is { } other)
        {
            now.Name("other", other.Name);
            now.Name("others", Alliances.Of(other.CharacterId)?.Name);
        }
        now.Add(Alliances.AreAllies(player.CharacterId, neighbourId) ? ENeighbourFact.Allies : ENeighbourFact.Strangers);
        LookForRallies(now, player, neighbourId);
        LookForFires(now, player, neighbourId);
        LookForScouts(now, player, neighbour);
        // Nobody cheers at somebody else's fight.
        var attack = _fights.FindLast(fight => fight.Attacker is { Troops.Count: > 1 } side && side.Players.Contains(player));
        // Needs the `Allies` fact added above. Only the player's latest attack with more than one
        // troop is looked at.
        if (now.Facts.ContainsKey(ENeighbourFact.Allies) && attack is not null && attack.Ended + MomentOfTriumph > Realm.Now)
            now.Add(attack.Attacker.HasWon ? ENeighbourFact.Victory : ENeighbourFact.Defeat, attack.Ended);
        // The time is part of the key: a victory of 12:00 already spoken of does not silence one
        // of 12:10. This has to follow every `Add`, or later facts would miss their mark.
        now.Told.UnionWith(
            now.Facts.Where(fact => _told.Contains((player.CharacterId, neighbourId, fact.Key, fact.Value))).Select(static fact => fact.Key)
        );
        return now;
    }

    // An army that is still to come matters more than what has burnt, so its names come first.
    private void LookForRallies(Situation now, Player player, long neighbourId)
    {
        foreach (var rally in Realm.Feature<RallyFeature>().All)
        {
            if (rally.Target is not CityData city || rally.Leader.Home.characterId == neighbourId)
                continue;
            // The neighbour's own city is tested first, because he may also be the player's ally
            // and would otherwise count as just a friend.
            if (city.characterId == neighbourId)
                now.Add(ENeighbourFact.RallyOnHim);
            else if (city.characterId == player.CharacterId)
                now.Add(ENeighbourFact.RallyOnMe);
            else if (Alliances.AreAllies(player.CharacterId, city.characterId))
                now.Add(ENeighbourFact.RallyOnFriend);
            else
                continue;
            now.Name("foe", rally.Leader.Home.characterName);
            now.Name("friend", city.characterName);
            now.Name("count", $"{rally.Soldiers:N0}");
        }
    }

    /// <summary>
    /// Looks at the neighbour's city first and the player's second, since a raid by the neighbour
    /// is judged by whether the player had burnt his city.
    /// </summary>
    private void LookForFires(Situation now, Player player, long neighbourId)
    {
        var raids = _fights.FindAll(fight => fight.Defender.Shown is CityData && fight.Ended + Memory > Realm.Now);
        // Only a won attack counts as a fire. A player who merely joined it is as guilty as its
        // leader. Without such a fight, a `Feud` with this neighbour still counts as the player's
        // fire, but has no time or foe.
        if (raids.FindLast(fight => fight.Defender.CharacterId == neighbourId && fight.Attacker.HasWon) is { } fire)
        {
            var isByPlayer = fire.Attacker.Players.Contains(player);
            now.Add(isByPlayer ? ENeighbourFact.HisFireByMe : ENeighbourFact.HisFire, fire.Ended);
            now.Name("foe", NameOf(fire.Attacker));
        }
        else if (player.Part<Feud>().CharacterId == neighbourId)
            now.Add(ENeighbourFact.HisFireByMe);
        // Unlike above, the outcome is not asked: a raid that was beaten off is a raid too.
        var raid = raids.FindLast(fight => fight.Defender.CharacterId == player.CharacterId);
        // Without a raid this compares null with an id, which is false, so a burning city is still
        // noticed below.
        if (raid?.Attacker.CharacterId == neighbourId)
        {
            // Nobody is sorry for his revenge.
            if (!now.Facts.ContainsKey(ENeighbourFact.HisFireByMe))
                now.Add(ENeighbourFact.HisRaid, raid.Ended);
        }
        else if (Realm.Feature<MapFeature>().CityOf(player).buildingState == ESocialBuildingState.Burning)
        {
            // A city may burn on after its raid has left the memory. The fact then has the default
            // time and no foe.
            now.Add(ENeighbourFact.MyFire, raid?.Ended ?? default);
            if (raid is not null)
                now.Name("foe", NameOf(raid.Attacker));
        }
    }

    private string? NameOf(BattleRecord.Side side) => Realm.People.Find(side.CharacterId)?.Name;

    /// <summary>
    /// Warnings are matched by the scout's character id, the player's own reports by the target's
    /// name. A mail whose contents cannot be read is passed over.
    /// </summary>
    private void LookForScouts(Situation now, Player player, Person neighbour)
    {
        foreach (var mail in player.Part<Mailbox>().Mails.Where(mail => mail.sendTime + Memory > Realm.Now.UtcDateTime))
            if (
                mail.contentsType == EMailContentsType.ScoutWarningInfo
                && SchemaJson.TryRead<ReconWarningMailSchema>(mail.contents, out var warning, out _)
                && warning.characterId == neighbour.CharacterId
            )
                now.Add(ENeighbourFact.HisScout, mail.sendTime);
            else if (
                mail.contentsType == EMailContentsType.ScoutSuccessReport
                && SchemaJson.TryRead<ReconSuccessMailSchema>(mail.contents, out var report, out _)
                && report.targetName == neighbour.Name
            )
                now.Add(ENeighbourFact.MyScout, mail.sendTime);
    }
}
