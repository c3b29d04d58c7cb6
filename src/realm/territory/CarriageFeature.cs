/*
 * Runs each carriage from its dispatch until it is dissolved at home. `Dispatch` checks and takes
 * the goods, `SetOut` and `Add` put the carriage on the map, and `Go` and `Drive` start a way with
 * its timer. `Arrive` then delivers and turns back, or dissolves the carriage. The record's
 * `doAssist` and `isCanceled` hold the state: both are false on the way out, and one is true on
 * the way home. `Keep` and `Return` carry `_carriages` over to the next run through
 * `CarriageBook`.
 */
using System.Numerics;
using DataCenter;
using static NetworkMessage.EResultCS;

namespace Realm;

/// <summary>
/// Sends carriages with goods to members of the sender's alliance. The trading post's tax is taken off, and the empty carriage comes home.
/// </summary>
internal sealed class CarriageFeature : Feature
{
    private const float CarriageRadius = 3;
    /// <summary>
    /// In per cent. Neighbours need a fixed rate because `OfPost` gives 0 without a player.
    /// </summary>
    private const decimal NeighbourTax = 20;

    private static readonly TimeSpan LookTime = TimeSpan.FromSeconds(1);

    private readonly List<Carriage> _carriages = [];

    private MapFeature Map => Realm.Feature<MapFeature>();

    protected override void Begin()
    {
        On<CS_ASSIST_POPUP>((player, message) => player.Send(DescribeWay(player, message.memberCharacterId)));
        On<CS_ASSIST_REQUEST>((player, message) => player.Send(new SC_ASSIST_RESPONSE { result = Dispatch(player, message) }));
        On<CS_ASSIST_CANCEL>((player, message) => player.Send(new SC_ASSIST_CANCEL { result = Recall(player, message.index) }));
        Map.CityShown += Rename;
        // `Present` brings each position up to date before `Follow` sees it. Nothing called from
        // here may add or remove a carriage, since `List.ForEach` throws when the list changes.
        Realm.Every(LookTime, () => _carriages.ForEach(carriage => Map.Sight.Follow(Present(carriage))));
    }

    public override void Login(Player player)
    {
        if (OwnedBy(player) is { Count: > 0 } own)
            player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { added = [.. own.Select(Present)] });
    }

    public override void NewDay(Player player) => player.Part<CarriageBook>().SentToday = 0;

    /// <summary>
    /// Rebuilds the saved list from the running carriages, so those dissolved meanwhile drop out. A
    /// neighbour's carriage has no owner to be saved with and is kept with its receiver.
    /// </summary>
    public override void Keep(Player player)
    {
        var away = player.Part<CarriageBook>().Away;
        away.Clear();
        away.AddRange(_carriages.Where(one => one.Owner == player || IsGiftFor(player, one)).Select(Pack));
    }

    public override void Return(Player player)
    {
        var book = player.Part<CarriageBook>();
        Realm.Wallet.Refund(player, ToStuff(book.OnTheRoad));
        // Emptied so that the goods aren't refunded again at the next start. `Away` can stay,
        // since `Keep` rebuilds it.
        book.OnTheRoad.Clear();
        foreach (var carriage in book.Away)
            Resume(player, carriage);
    }

    /// <summary>Sends goods from a computer-played neighbour, who doesn't have to own them.</summary>
    public void SendFromNeighbour(Neighbour sender, Person receiver, List<CurrencyData> goods) =>
        SetOut((CityData)Map.Find(sender.CityId)!, receiver, 0, goods, NeighbourTax);

    /// <summary>Returns how many of the player's carriages are on their way, to a receiver or home.</summary>
    public int CountOf(Player player) => OwnedBy(player).Count;

    private static List<StuffData> ToStuff(IEnumerable<CurrencyData> goods) =>
        [.. goods.Select(static one => StuffData.Of(one.type, one.amount))];

    /// <summary>
    /// `targetObjectId` in the record is the receiver's character id, whereas the one in `moveData`
    /// is the object id of the city being driven to.
    /// </summary>
    private static bool IsGiftFor(Player player, Carriage carriage) =>
        carriage is { Owner: null, Record: var record } && record.targetObjectId == player.CharacterId;

    /// <summary>
    /// No position is saved: path, speed and start time are enough to work it out again.
    /// </summary>
    private static CarriageAway Pack(Carriage carriage)
    {
        var (record, errand) = (carriage.Record, carriage.Errand);
        return new()
        {
            SenderId = carriage.Owner is null ? record.characterId : 0,
            Index = record.index,
            TaxRate = carriage.TaxRate,
            Goods = record.assistCurrencyData,
            HasDelivered = record.doAssist,
            IsCanceled = record.isCanceled,
            ReceiverId = record.targetObjectId,
            CityId = errand.TargetId,
            ReceiverName = errand.HolderName,
            Place = errand.Place,
            Path = record.moveData.path,
            Speed = record.moveData.speed,
            Began = carriage.Began,
        };
    }

    private void Resume(Player player, CarriageAway kept)
    {
        var home = kept.SenderId == 0 ? Map.CityOf(player) : Map.Find(Realm.People.NeighbourOf(kept.SenderId)?.CityId ?? 0) as CityData;
        // Without a home city there is nowhere to return to, so the carriage isn't taken up again.
        if (home is null)
            return;
        // Built from the saved values and not planned anew, because `Place` must remain where the
        // city stood at departure for `Deliver` to notice a move.
        var errand = new Errand
        {
            Home = home,
            TargetId = kept.CityId,
            Place = kept.Place,
            IsFriendly = true,
            HolderName = kept.ReceiverName,
        };
        var carriage = Add(errand, kept.ReceiverId, kept.Path[0], kept.Index, kept.Goods, kept.TaxRate);
        (carriage.Record.doAssist, carriage.Record.isCanceled) = (kept.HasDelivered, kept.IsCanceled);
        // The flags must be set before this line, as they choose the destination. Passing the
        // saved start time lets the carriage go on where it would be by now, and not from the
        // beginning of its path.
        Drive(carriage, IsOnItsWayHome(carriage) ? home.objectId : kept.CityId, kept.Path, kept.Speed, kept.Began);
    }

    private List<Carriage> OwnedBy(Player player) => _carriages.FindAll(one => one.Owner == player);

    private long OfPost(Player? player, string statId) =>
        player is null ? 0 : Realm.Stats.OfBuilding(player, EBuildingType.TradingPost, statId);

    /// <summary>
    /// Shared by the preview and the dispatch. `Success` guarantees that the receiver exists and
    /// that a way to the city was found, which the callers rely on.
    /// </summary>
    private EResultCS CheckReceiver(Player player, long receiverId)
    {
        if (Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.TradingPost) == 0)
            return FailedAssistNotExistTradingPost;
        if (Realm.People.Find(receiverId) is not { } receiver)
            return FailedAssistNotExistTarget;
        if (receiverId == player.CharacterId || !Realm.Alliances.AreAllies(player.CharacterId, receiverId))
            return FailedAssistNotAllianceMember;
        var isReached = Realm.Feature<SeasonFeature>().ShareGround(Map.CityOf(player), Map.Find(receiver.CityId)!);
        return isReached && Realm.Ground.FindWay(player.Part<Character>().Position, receiver.Position) is not null
            ? Success
            : FailedAssistNoPass;
    }

    private SC_ASSIST_POPUP DescribeWay(Player player, long receiverId)
    {
        var reply = new SC_ASSIST_POPUP
        {
            result = CheckReceiver(player, receiverId),
            todayAssistCount = player.Part<CarriageBook>().SentToday,
        };
        // Only after `Success` may the receiver and the way be taken as not null.
        if (reply.result == Success)
            reply.preCalcPath = Realm.Ground.FindWay(player.Part<Character>().Position, Realm.People.Find(receiverId)!.Position)!;
        return reply;
    }

    private EResultCS CheckLoad(Player player, CS_ASSIST_REQUEST message)
    {
        var goods = message.data;
        var isKnown = Realm.Tables.FieldObjectAssistCarriage.DataList.Any(row => row.Index == message.index);
        // `Recall` finds a carriage by its index alone, so a player can't have two on their way
        // with the same one.
        if (!isKnown || OwnedBy(player).Exists(one => one.Record.index == message.index))
            return FailedInvalidAssistCarriageIndex;
        if (!Realm.Feature<MarchFeature>().HasFreePlace(player))
            return FailedAssistNotEnoughCommanderLine;
        if (player.Part<CarriageBook>().SentToday >= OfPost(player, "DailyAssistLimit"))
            return FailedAssistDailyAssistLimitOver;
        if (goods.Count == 0)
            return FailedAssistNoResource;
        // Each entry is compared with the spare amount by itself, so a type may appear only once:
        // with 100 to spare, two entries of 60 would each pass but together ask for 120.
        if (
            goods.DistinctBy(static one => one.type).Count() < goods.Count
            || goods.Exists(one => one.amount <= 0 || one.amount > SpareOf(player, one.type))
        )
            return FailedAssistInvalidResourceAmount;
        // The traffic limit applies to what arrives after tax, not to what is loaded.
        var arriving = goods.Sum(one => TerritoryRules.AfterTax(one.amount, OfPost(player, "TaxRate")));
        return arriving > OfPost(player, "CurrencyTraffic") ? FailedAssistResourceExceedMaxAmount : Success;
    }

    // Returns how much of a resource the player can send: what the storehouse doesn't protect.
    private long SpareOf(Player player, ECurrencyType type) =>
        type is >= ECurrencyType.Food and <= ECurrencyType.Gold
            ? Realm.Wallet.Amount(player, ToStuff([new() { type = type }])[0])
                - Realm.Stats.OfBuilding(player, EBuildingType.Storehouse, $"CurrencyProtection_{type}")
            : 0;

    /// <summary>
    /// The payment comes after all checks because it is the first step that changes anything.
    /// Nothing after it can refuse the request.
    /// </summary>
    private EResultCS Dispatch(Player player, CS_ASSIST_REQUEST message)
    {
        var result = CheckReceiver(player, message.targetId);
        if (result == Success)
            result = CheckLoad(player, message);
        if (result == Success)
            result = Realm.Wallet.Pay(player, ToStuff(message.data));
        if (result != Success)
            return result;
        player.Part<CarriageBook>().SentToday++;
        var home = Map.CityOf(player);
        // The tax rate is fixed here for the whole journey; a later change of the trading post
        // doesn't affect this carriage.
        var carriage = SetOut(home, Realm.People.Find(message.targetId)!, message.index, message.data, OfPost(player, "TaxRate"));
        player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { added = [carriage.Record] });
        return Success;
    }

    private Carriage SetOut(CityData home, Person receiver, int index, List<CurrencyData> goods, decimal taxRate)
    {
        var city = Map.Find(receiver.CityId)!;
        // The carriage starts at a gate on the side facing the receiver, worked out with the
        // city's radius, and not at the city's centre.
        var gate = Marches.Toward(home.position, receiver.Position, home.radius);
        var carriage = Add(Map.Marches.Plan(home, city)!, receiver.CharacterId, gate, index, goods, taxRate);
        // Comes after `Add`, since the path begins at the position where the record was put on the
        // map.
        Go(carriage, city);
        return carriage;
    }

    /// <summary>
    /// Creates the carriage, new or resumed, but doesn't set it moving: the caller must follow with
    /// `Go` or `Drive`, or no timer will ever bring it to an end.
    /// </summary>
    private Carriage Add(Errand errand, long receiverId, Vector2 place, int index, List<CurrencyData> goods, decimal taxRate)
    {
        var home = errand.Home;
        var record = new AssistCarriageObjectData
        {
            type = EFieldObjectType.AssistCarriage,
            radius = CarriageRadius,
            index = index,
            characterId = home.characterId,
            characterName = home.characterName,
            allianceId = home.allianceId,
            allianceInitial = home.allianceInitial,
            targetObjectId = receiverId,
            assistCurrencyData = goods,
        };
        Map.Put(record, Realm.NextId().objectId, place);
        var carriage = new Carriage
        {
            Record = record,
            Errand = errand,
            Owner = Realm.People.PlayerOf(home.characterId),
            TaxRate = taxRate,
        };
        _carriages.Add(carriage);
        return carriage;
    }

    private EResultCS Recall(Player player, int index)
    {
        // Only a carriage still on its way out matches. One that has delivered or was already
        // recalled is refused, so the count for today isn't lowered twice.
        if (OwnedBy(player).Find(one => one.Record.index == index) is not { Record: { doAssist: false, isCanceled: false } } carriage)
            return FailedInvalidAssistCarriageIndex;
        // Set before `GoHome`, which reads the flag to give back one of today's carriages.
        carriage.Record.isCanceled = true;
        GoHome(carriage);
        return Success;
    }

    private static bool IsOnItsWayHome(Carriage carriage) => carriage.Record.doAssist || carriage.Record.isCanceled;

    // A receiver who has left the alliance or moved the city meanwhile gets nothing.
    private void Deliver(Carriage carriage)
    {
        var record = carriage.Record;
        // Exactly one of the two flags becomes true, and from then on the carriage counts as on
        // its way home.
        record.doAssist = Map.Marches.WhyInVain(carriage.Errand) is null;
        record.isCanceled = !record.doAssist;
        GoHome(carriage);
        // The goods stay on the carriage, and the owner gets them back in `Dissolve` when it
        // reaches home, not now.
        if (record.isCanceled)
        {
            if (carriage.Owner is { } turnedAway)
                Realm.Mail.Send(
                    turnedAway,
                    EMailCategory.Report,
                    EMailContentsType.AssistFail,
                    new AssistFailMailSchema { targetName = carriage.Errand.HolderName, currencies = record.assistCurrencyData }
                );
            return;
        }
        // A new list, so the record keeps the amounts before tax. The ranking, the receiver and
        // both reports use the taxed amounts.
        var goods = record.assistCurrencyData.ConvertAll(one => new CurrencyData
        {
            type = one.type,
            amount = TerritoryRules.AfterTax(one.amount, carriage.TaxRate),
        });
        Realm
            .Alliances.Of(record.characterId)
            ?.Member(record.characterId)
            ?.Count(EAllianceMemberRankingType.AssistResource, goods.Sum(static one => one.amount));
        if (carriage.Owner is { } sender)
            Report(sender, from: "", to: carriage.Errand.HolderName);
        // The receiver may be no player; then the sender's report has gone out, but there is no
        // wallet to fill.
        if (Realm.People.PlayerOf(record.targetObjectId) is not { } player)
            return;
        Realm.Wallet.Give(player, ToStuff(goods));
        Report(player, from: record.characterName, to: "");

        // The report for the sender names only the receiver, and the other way round.
        void Report(Player reader, string from, string to) =>
            Realm.Mail.Send(
                reader,
                EMailCategory.Report,
                EMailContentsType.AssistSuccess,
                new AssistSuccessMailSchema
                {
                    assistOwnerName = from,
                    targetName = to,
                    taxRate = (float)carriage.TaxRate,
                    currencies = goods,
                    assistTime = Realm.Now.UtcDateTime,
                }
            );
    }

    private void GoHome(Carriage carriage)
    {
        // One of the flags must be set already. `Began` still holds the departure here, until `Go`
        // overwrites it. The dates are compared because `NewDay` sets the count to 0: a carriage
        // sent yesterday and recalled today would otherwise bring it to -1.
        var record = carriage.Record;
        // A carriage that returns with its goods doesn't count among those sent today.
        if (record.isCanceled && carriage.Owner is { } owner && carriage.Began.UtcDateTime.Date == Realm.Now.UtcDateTime.Date)
            owner.Part<CarriageBook>().SentToday--;
        Go(carriage, carriage.Errand.Home);
        // Sent after `Go`, so that the owner and the onlookers get the new path and not the one
        // just left.
        carriage.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [record] });
        Map.Sight.TellMove(record.objectId, record.moveData, record.position);
        TellOwnership(record);
    }

    private void Rename(CityData home)
    {
        foreach (var record in _carriages.Select(static one => one.Record).Where(one => one.characterId == home.characterId))
        {
            var name = (home.characterName, home.allianceId, home.allianceInitial);
            // A city may be shown again with nothing changed; then no message is needed.
            if ((record.characterName, record.allianceId, record.allianceInitial) == name)
                continue;
            (record.characterName, record.allianceId, record.allianceInitial) = name;
            TellOwnership(record);
        }
    }

    private void TellOwnership(AssistCarriageObjectData record) =>
        Map.Sight.Tell(
            new UpdateAssistCarriageData
            {
                objectId = record.objectId,
                characterName = record.characterName,
                allianceId = record.allianceId,
                allianceInitial = record.allianceInitial,
                targetObjectId = record.targetObjectId,
                doAssist = record.doAssist,
                isCanceled = record.isCanceled,
            }
        );

    private void Go(Carriage carriage, FieldObjectData city)
    {
        // Brings the position up to date first, so that a recalled carriage turns round where it
        // is now.
        var record = Present(carriage);
        // With no way found, the carriage drives in a straight line. `SendFromNeighbour` doesn't
        // check for a way, and the ground may have changed since a player's dispatch.
        var path = Realm.Ground.FindWay(record.position, city.position) ?? [record.position, city.position];
        var bonus = OfPost(carriage.Owner, "TransportMoveSpeedBonus");
        var speed = TerritoryRules.GetCarriageSpeed(Realm.Tables, Realm.Stats.Of(carriage.Owner), bonus);
        Drive(carriage, city.objectId, path, speed, Realm.Now);
    }

    private void Drive(Carriage carriage, long cityId, List<Vector2> path, float speed, DateTimeOffset began)
    {
        // The initializer reads the old state for `prevState` before the new object takes its
        // place. `path` must have at least one point, since its last one becomes the target.
        carriage.Record.moveData = new FieldObjectMoveData
        {
            state = EMoveState.Move,
            prevState = carriage.Record.moveData.state,
            path = path,
            pathIndex = 1,
            targetPosition = path[^1],
            targetObjectId = cityId,
            speed = speed,
        };
        carriage.Began = began;
        // A recalled carriage still has the timer of its way out. Left running, it would call
        // `Arrive` at the old time and dissolve the carriage before it got home.
        carriage.Timer?.Dispose();
        // Counted from `began`, not from now: a way of 10 minutes that began 4 minutes ago rings
        // in 6. For a resumed carriage that is overdue, the delay is negative.
        carriage.Timer = Realm.After(began + Marches.TimeOf(carriage.Record.moveData) - Realm.Now, () => Arrive(carriage));
    }

    /// <summary>
    /// Serves both ways, and the flags tell them apart, so they must be set before a way home is
    /// started.
    /// </summary>
    private void Arrive(Carriage carriage)
    {
        if (IsOnItsWayHome(carriage))
            Dissolve(carriage);
        else
            Deliver(carriage);
    }

    // Returns the carriage's record with its present position.
    private AssistCarriageObjectData Present(Carriage carriage)
    {
        var move = carriage.Record.moveData;
        // The position is worked out from the start time, so calling this often or seldom doesn't
        // change where the carriage is.
        if (move is { state: EMoveState.Move, path.Count: > 1 })
            Map.Marches.MoveOn(carriage.Record, move, carriage.Began);
        return carriage.Record;
    }

    private void Dissolve(Carriage carriage)
    {
        _carriages.Remove(carriage);
        carriage.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { deleted = [carriage.Record.objectId] });
        Map.Remove(carriage.Record.objectId);
        // Undelivered goods go back in full, since the record holds them before tax. A neighbour's
        // carriage has no owner, so nothing is refunded.
        if (carriage is { Owner: { } owner, Record.doAssist: false })
            Realm.Wallet.Refund(owner, ToStuff(carriage.Record.assistCurrencyData));
    }
}
