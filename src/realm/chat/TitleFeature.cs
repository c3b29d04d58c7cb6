/*
 * Keeps the kingdom's titles: who holds each one is stored in `Court.Seats` under the title's
 * template id, and everything shown to players is derived from that. `Begin` fills empty seats,
 * answers the client's requests and starts the watch that hands the crown to the leader of the
 * alliance holding the sanctuary. Appointments, favours, the command and the crown all go through
 * `Give`, which changes the seats first, then calls `Dress` for those affected and broadcasts the
 * news. `Remove` only empties a seat. A holder id of 0 marks a vacant seat.
 */
using TitleRow = DataCenter.KingdomTitle.DataNode;

namespace Realm;

/// <summary>The king, and the titles that he and his council give and take.</summary>
public sealed class TitleFeature : Feature
{
    private const string FavourTitle = "Gardener";

    private static readonly TimeSpan FavourTime = TimeSpan.FromMinutes(5);

    public Person? King => Realm.People.Find(SeatOf(Crown).HolderId);

    private Court Court => Realm.Part<Court>();
    private DataCenter.KingdomTitle.Root Table => Realm.Tables.KingdomTitle;
    private TitleRow Crown => Table.DataList.First(static row => row.KingdomTitleTier == EKingdomTitleTier.K0);
    private MapFeature Map => Realm.Feature<MapFeature>();

    public bool IsKing(Player player) => SeatOf(Crown).HolderId == player.CharacterId;

    /// <summary>
    /// Searches the seats in table order, so it relies on nobody having two titles. An id of 0
    /// matches the first vacant title instead of giving null.
    /// </summary>
    public TitleRow? TitleOf(long characterId) => Table.DataList.FirstOrDefault(row => SeatOf(row).HolderId == characterId);

    /// <summary>
    /// Called when the player has written in the kingdom's room. If the king is a computer-played neighbour, he gives a player without a
    /// title the gardener's after a while, if nobody has it.
    /// </summary>
    public void Notice(Player player) => Realm.After(FavourTime, () => ShowFavour(player));

    public override void Return(Player player) => Dress(player.CharacterId);

    public override void Login(Player player) => player.Send(new SC_KINGDOMTITLE_K1APPOINT_COUNT { count = Court.Appointments });

    protected override void Begin()
    {
        On<CS_KINGDOMTITLE_TIER_DATA>(
            (player, _) => player.Send(new SC_KINGDOMTITLE_TIER_DATA { kingdomTitleTierData = [.. Table.DataList.Select(Describe)] })
        );
        On<CS_KINGDOMTITLE_HISTORY_DATA>(
            (player, _) =>
                player.Send(
                    new SC_KINGDOMTITLE_HISTORY_DATA { currentKingdomTitle = Reign(King, default), histories = [.. Court.PastKings] }
                )
        );
        On<CS_KINGDOMTITLE_UPDATE_TIER>(
            (player, message) => player.Send(new SC_KINGDOMTITLE_UPDATE_TIER { result = Appoint(player, message) })
        );
        On<CS_KINGDOMTITLE_TIER_DELETE>(
            (player, message) => player.Send(new SC_KINGDOMTITLE_TIER_DELETE { result = Remove(player, message) })
        );
        // Goes straight to `Give`, so authority, price and waiting time don't count here.
        Command(
            "KingdomTitle",
            (Player player, string id) => Give(Table.GetDataNode(id) ?? throw new ArgumentException(id), player.CharacterId)
        );
        Realm.Feature<ProfileFeature>().Describing += AddTitle;
        if (Court.Seats.Count == 0)
            MakeUpCourt();
        // Cities don't get their titles from the seats by themselves, so this has to follow
        // `MakeUpCourt`.
        foreach (var seat in Court.Seats.Values.ToArray())
            Dress(seat.HolderId);
        WatchSanctuary();
        Realm.Feature<ConquestFeature>().Taken += (_, _, _) => WatchSanctuary();
        // The sanctuary's alliance can get another leader without a conquest, which only this
        // repeated look notices. Repeating is cheap, as `Give` returns at once when the holder is
        // the same.
        Realm.Every(TimeSpan.FromSeconds(5), WatchSanctuary);
    }

    private void MakeUpCourt()
    {
        // The strongest neighbour gets the first title in table order. `Dequeue` throws when the
        // neighbours run out, so there must be at least one for each title filled below.
        var nobles = new Queue<Neighbour>(Realm.People.Neighbours.OrderByDescending(static one => one.Power));
        // Two titles stay vacant: the council's last one, and the one that a computer-played king gives to a player who chats.
        var vacant = Table.DataList.Last(static row => row.KingdomTitleTier == EKingdomTitleTier.K1);
        // `Appoint` counts the waiting time from `Given`, so one of up to two days is already over
        // when the realm is founded.
        foreach (var row in Table.DataList.Where(row => row != vacant && row.Id != FavourTitle))
            Court.Seats[row.TemplateId] = new Seat { HolderId = nobles.Dequeue().CharacterId, Given = Realm.Founded.AddDays(-2) };
        // The next council appointment is therefore priced as the second.
        Court.Appointments = 1;
    }

    private void WatchSanctuary()
    {
        if (Map.Objects.OfType<LokiSanctuaryObjectData>().FirstOrDefault() is not { } sanctuary)
            return;
        // The leader of the alliance that holds the sanctuary is king. While nobody holds it, the last king stays.
        if (Realm.Alliances.Find(sanctuary.allianceId) is { } holder)
            Give(Crown, holder.LeaderId);
        Realm.Feature<ConquestFeature>().ShowKing(King?.Name ?? "");
    }

    private void ShowFavour(Player player)
    {
        // Everything is checked when the time is up, not when the player wrote, since king and
        // titles may have changed meanwhile. If he wrote several times, the later calls find that
        // he has a title and do nothing.
        var isKingPlayed = Realm.People.PlayerOf(SeatOf(Crown).HolderId) is not null;
        if (!isKingPlayed && TitleOf(player.CharacterId) is null && Table.GetDataNode(FavourTitle) is { } row && SeatOf(row).HolderId == 0)
            Give(row, player.CharacterId);
    }

    /// <summary>
    /// All that can refuse comes before the payment, and the payment before `Give`, so no gems are
    /// spent on a refused appointment.
    /// </summary>
    private EResultCS Appoint(Player player, CS_KINGDOMTITLE_UPDATE_TIER message)
    {
        // Rulers of other kingdoms, who are near during the war, get no titles.
        if (Realm.People.Find(message.characterDbId) is null || Realm.People.IsForeign(message.characterDbId))
            return EResultCS.FailedKingdomTitleNotUnknownUser;
        // `Give` will take this title away, so the player must command it as well as the new one.
        var held = TitleOf(message.characterDbId);
        if (
            Table.GetDataNodeByIndex(message.templateId) is not { } row
            || !Commands(player, row)
            || held is not null && !Commands(player, held)
        )
            return EResultCS.FailedKingdomTitleNotUserAuthority;
        // Without this, `Give` would do nothing for the same holder, but a council seat would have
        // been paid for already.
        if (held == row)
            return EResultCS.FailedAlreadyKingdomTitleAppoint;
        // `KingdomTitleManager.GetRemainAppointTime` in the client shows the same waiting time.
        if (Realm.Now.UtcDateTime < SeatOf(row).Given.AddSeconds(row.AppointCoolTime ?? 0))
            return EResultCS.FailedKingdomTitleAppointCoolTime;
        var result = row.KingdomTitleTier == EKingdomTitleTier.K1 ? PayForCouncil(player) : EResultCS.Success;
        if (result != EResultCS.Success)
            return result;
        // Must be read before `Give` overwrites the seat, or the letter would go to the new
        // holder.
        var former = SeatOf(row).HolderId;
        Give(row, message.characterDbId);
        Dismiss(former, player, row);
        return result;
    }

    // `KingdomTitleManager.GetK1AppointPayCost` in the client shows the same price.
    private EResultCS PayForCouncil(Player player)
    {
        // The price depends on how many appointments this reign has had: after 2, the row for 3
        // applies. With a limit of 3, the fourth is refused before anything is paid.
        var next = Court.Appointments + 1;
        var cost = Table.K1AppointCostNode.CostSettingList.FirstOrDefault(one => one.AppointCount == next);
        if (cost is null || next > Table.K1AppointCostNode.AppointLimit)
            return EResultCS.FailedKingdomTitleK1AppointCount;
        var result =
            cost.AppointGemCost == 0 ? EResultCS.Success : Realm.Wallet.Pay(player, [StuffData.Of(ECurrencyType.Gem, cost.AppointGemCost)]);
        // A failed payment leaves the count, and so the next price, as it was.
        if (result == EResultCS.Success)
            CountAppointments(next);
        return result;
    }

    private EResultCS Remove(Player player, CS_KINGDOMTITLE_TIER_DELETE message)
    {
        if (Table.GetDataNodeByIndex(message.templateId) is not { } row || !Commands(player, row))
            return EResultCS.FailedKingdomTitleNotUserAuthority;
        // A vacant seat has holder 0 and would match a message with 0. Comparing the ids also
        // refuses a request made before the seat changed hands.
        if (message.characterDbId == 0 || SeatOf(row).HolderId != message.characterDbId)
            return EResultCS.FailedKingdomTitleNotUnknownUser;
        // `Given` stays, so the waiting time still runs from the last appointment, not from the
        // removal.
        Court.Seats[row.TemplateId].HolderId = 0;
        Dress(message.characterDbId);
        // Some of the king's buffs may depend on whether another title is vacant.
        Dress(SeatOf(Crown).HolderId);
        Dismiss(message.characterDbId, player, row);
        return EResultCS.Success;
    }

    // Gives a title, and takes it from its last holder. A character with another title loses that, since nobody has two.
    private void Give(TitleRow row, long characterId)
    {
        var before = SeatOf(row).HolderId;
        if (before == characterId)
            return;
        if (row == Crown)
        {
            // `King` reads the crown's seat, so the ended reign has to be recorded before the seat
            // changes.
            if (King is { } last)
                Court.PastKings.Add(Reign(last, Realm.Now.UtcDateTime));
            CountAppointments(0);
        }
        // Has to come before the new seat is set, as `TitleOf` could otherwise find the new title
        // and empty that.
        if (TitleOf(characterId) is { } held)
            Court.Seats[held.TemplateId].HolderId = 0;
        Court.Seats[row.TemplateId] = new Seat { HolderId = characterId, Given = Realm.Now.UtcDateTime };
        // The set drops repeats: a new king is both `characterId` and the crown's holder, but is
        // dressed once.
        foreach (var changed in new HashSet<long> { before, characterId, SeatOf(Crown).HolderId })
            Dress(changed);
        var holder = Describe(row);
        var news = new NotificationKingdomTitleSuccess
        {
            type = ENotificationType.KingdomTitleSuccess,
            allianceInitial = holder.allianceInitial,
            characterName = holder.characterName,
            templateId = row.TemplateId,
        };
        Realm.Broadcast(new SC_NOTIFICATION_MESSAGE { data = news });
    }

    // Updates a character's city and buffs after a change of title.
    private void Dress(long characterId)
    {
        // Works from the seats as they are now, so call it after changing them. Without a person
        // or a city it does nothing.
        if (Realm.People.Find(characterId) is not { } person || Map.Find(person.CityId) is not CityData city)
            return;
        var title = TitleOf(characterId);
        city.kingdomTitleTemplateId = title?.TemplateId ?? 0;
        if (Realm.People.PlayerOf(characterId) is not { } player)
        {
            // Clears the bits of all titles, then sets that of the present one. The sum serves as
            // a bitwise or, which holds only while the titles' bits differ: 8 and 32 make 40, but
            // 8 and 8 would make 16, another bit.
            city.effects = city.effects & ~Table.DataList.Sum(EffectOf) | EffectOf(title);
            Map.ShowCity(city);
            return;
        }
        var buffs = Realm.Feature<BuffFeature>();
        // Ending the old buffs first also covers a lost title, where nothing is given afterwards.
        buffs.End(player, EBuffType.KingdomTitle);
        // An entry that names another title is left out while that title has a holder.
        foreach (var entry in title?.BuffListList ?? [])
            if (entry.RefNodeBy_NotApplyIfTitleApponted() is not { } taker || SeatOf(taker).HolderId == 0)
                buffs.Give(player, entry.RefNodeBy_BuffInfoId()!);
    }

    private void AddTitle(ProfileData profile)
    {
        var title = TitleOf(profile.characterId);
        profile.kingdomTitleTemplateId = title?.TemplateId ?? 0;
        profile.effects |= EffectOf(title);
    }

    private void CountAppointments(int count)
    {
        Court.Appointments = count;
        Realm.Broadcast(new SC_KINGDOMTITLE_K1APPOINT_COUNT { count = count });
    }

    /// <summary>
    /// Only the first buff of a title counts, and its set's index is the bit's number: index 5
    /// gives 32. No title gives 0. A shift of a long wraps at 64, so indexes must stay below that.
    /// </summary>
    private static long EffectOf(TitleRow? title) =>
        title?.BuffListList[0].RefNodeBy_BuffInfoId()?.RefNodeBy_EffectSetId() is { } set ? 1L << set.Idx : 0;

    /// <summary>
    /// Authority comes from the tier of the player's own title: the table lists which tiers each
    /// tier may appoint and remove.
    /// </summary>
    private bool Commands(Player player, TitleRow title)
    {
        var tier = TitleOf(player.CharacterId)?.KingdomTitleTier;
        return Table.AuthorityDataList.Any(one =>
            one.KingdomTitleTier == tier && one.AppointAndRemoveList.Any(below => below.Tier == title.KingdomTitleTier)
        );
    }

    /// <summary>
    /// For a title without a stored seat this is a new object that nobody keeps, so changes must go
    /// to `Court.Seats` itself.
    /// </summary>
    private Seat SeatOf(TitleRow row) => Court.Seats.GetValueOrDefault(row.TemplateId) ?? new Seat();

    private string InitialOf(long characterId) => Realm.Alliances.Of(characterId)?.Initial ?? "";

    private KingdomTitleTierData Describe(TitleRow row)
    {
        var seat = SeatOf(row);
        var holder = Realm.People.Find(seat.HolderId);
        return new()
        {
            templateId = row.TemplateId,
            characterDbId = seat.HolderId,
            allianceInitial = InitialOf(seat.HolderId),
            characterName = holder?.Name ?? "",
            characterImage = holder?.Image ?? 0,
            updateTime = seat.Given,
        };
    }

    /// <summary>
    /// The round is one more than the reigns already ended: the first king is recorded as 1, and
    /// his successor is then shown as 2. The default `end` stands for a reign that goes on.
    /// </summary>
    private KingdomTitleHistory Reign(Person? king, DateTime end) =>
        new()
        {
            kingdomRound = Court.PastKings.Count + 1,
            allianceInitial = InitialOf(king?.CharacterId ?? 0),
            characterName = king?.Name ?? "",
            characterImage = king?.Image ?? 0,
            roundEndTime = end,
        };

    /// <summary>
    /// Only a player gets the letter, and it names the one who took the title, not the loser.
    /// </summary>
    private void Dismiss(long characterId, Player by, TitleRow row)
    {
        if (Realm.People.PlayerOf(characterId) is not { } loser)
            return;
        var letter = new KingdomTitleRemoveSchema
        {
            characterId = by.CharacterId,
            allianceInitial = InitialOf(by.CharacterId),
            characterName = by.Name,
            characterImage = by.Part<Character>().Image,
            templateId = row.TemplateId,
        };
        Realm.Mail.Send(loser, EMailCategory.System, EMailContentsType.KingdomTitleRemove, letter);
    }
}
