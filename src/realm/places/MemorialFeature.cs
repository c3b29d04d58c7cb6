using System.Numerics;
using DataCenter;
using Kind = DataCenter.FieldObjectMemorial.DataNode;

namespace Realm;

/// <summary>
/// The memorials, whose state each player has for himself. They are buried until the player digs them out. Those that are awake raise a
/// bonus of their kind.
/// </summary>
internal sealed class MemorialFeature : Feature
{
    private const int MostLocks = MemorialRules.MostLocks;

    private static readonly EMemorialState[] GrownStates = [EMemorialState.Restorable, EMemorialState.Deactive];

    protected override void Begin()
    {
        On<CS_MEMORIAL_EXCAVATED_REWARD>((player, message) => player.Send(Excavate(player, message.spawnTemplateId)));
        On<CS_MEMORIAL_DEACTIVE_LOCK>((player, message) => player.Send(Lock(player, message.candidateMemorialTIds)));
        Command("MemorialState", (Player player, EMemorialState state) => SetState(player, SpotsNear(player).First(), state));
        Command(
            "MemorialWake",
            (Player player, int count) => SpotsNear(player).Take(count).ToList().ForEach(spotId => Wake(player, spotId))
        );
    }

    // Gives a grown city memorials in several states. Of one kind, one is awake and one asleep: with both awake, the player gets the first
    // bonus.
    public override void Grow(Player player)
    {
        var states = player.Part<Memorials>().States;
        var spots = SpotsNear(player).Skip(1).ToList();
        foreach (var (spotId, state) in spots.Zip(GrownStates))
            states[spotId] = state;
        var sleeper = KindOf(spots.ElementAtOrDefault(1));
        foreach (var spotId in spots.Skip(GrownStates.Length).Where(id => KindOf(id) == sleeper).Take(1))
            states[spotId] = EMemorialState.Active;
    }

    public override void Login(Player player) =>
        player.Send(
            new SC_MEMORIAL_FULL_DATA
            {
                fullData = [.. SpotsNear(player).Select(spotId => Describe(player, spotId))],
                deactiveLockedMemorialTIds = player.Part<Memorials>().LockedKinds,
            }
        );

    public override IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player)
    {
        foreach (var kind in AwakeSpots(player).Select(KindOf).OfType<Kind>().GroupBy(static kind => kind))
            if (MemorialRules.GetStep(kind.Key, kind.Count()) is { Level: > 0 } step)
                yield return (step.StatId, step.StatValue, EStatReason.MemorialBuff);
    }

    public void SetState(Player player, int spotId, EMemorialState state)
    {
        player.Part<Memorials>().States[spotId] = state;
        Tell(player, [spotId]);
    }

    /// <summary>Ends the restoration of a memorial. It sleeps from then on, and its reward comes by mail.</summary>
    public void Restore(Player player, int spotId)
    {
        SetState(player, spotId, EMemorialState.Deactive);
        if (KindOf(spotId)?.MemorialRestoreRewardNode is { } reward)
            Realm.Mail.Send(
                player,
                EMailCategory.Reward,
                EMailContentsType.RewardMemorial,
                new MemorialRestoreRewardSchema { mapIndex = Realm.MapIndex, spawnTemplateId = spotId },
                rewards: [Realm.ToStuff(reward.StuffType, reward.StuffId, reward.StuffAmount)!]
            );
        Realm.Raise(player, DeedKind.MemorialRestored);
    }

    /// <summary>
    /// Wakes a memorial. When too many are awake, another one falls asleep; one of a locked kind only if there is no other.
    /// </summary>
    public void Wake(Player player, int spotId)
    {
        var states = player.Part<Memorials>().States;
        var others = AwakeSpots(player).Where(id => id != spotId).ToList();
        states[spotId] = EMemorialState.Active;
        if (others.Count == 0 || others.Count < Realm.Tables.FieldObjectMemorial.SettingNode.MemorialActiveMax)
        {
            Tell(player, [spotId]);
            return;
        }
        var sleeper = others.MinBy(IsLocked);
        states[sleeper] = EMemorialState.Deactive;
        // Told together, since the client announces each bonus that is higher after a message than before it.
        Tell(player, [sleeper, spotId]);
        if (IsLocked(sleeper))
            player.Send(new SC_MEMORIAL_LOCKED_ONE_DEACTIVATED());

        bool IsLocked(int id) => player.Part<Memorials>().LockedKinds.Contains(KindOf(id)?.TemplateId ?? 0);
    }

    private void Tell(Player player, int[] changedSpots)
    {
        player.Send(new SC_MEMORIAL_UPDATE { updateMemorial = [.. changedSpots.Select(spotId => Describe(player, spotId))] });
        Realm.Stats.Refresh(player);
    }

    private SC_MEMORIAL_EXCAVATED_REWARD Excavate(Player player, int spotId)
    {
        if (
            KindOf(spotId)?.MemorialExcavateRewardNode is not { } reward
            || player.Part<Memorials>().StateOf(spotId) != EMemorialState.Excavatable
        )
            return new() { result = EResultCS.FailedMemorialDifferentState };
        SetState(player, spotId, EMemorialState.Restorable);
        List<StuffData> found = [Realm.ToStuff(reward.StuffType, reward.StuffId, reward.StuffAmount)!];
        Realm.Wallet.Give(player, found);
        return new() { rewardList = found };
    }

    private SC_MEMORIAL_DEACTIVE_LOCK Lock(Player player, List<int> kinds)
    {
        if (kinds.Count > MostLocks || kinds.Exists(kind => Realm.Tables.FieldObjectMemorial.GetDataNodeByIndex(kind) is null))
            return new() { result = EResultCS.FailedMemorialDeactiveLockLimitExceed };
        var locked = player.Part<Memorials>().LockedKinds;
        locked.Clear();
        locked.AddRange(kinds);
        return new() { deactiveLockedMemorialTIds = locked };
    }

    private static IEnumerable<int> AwakeSpots(Player player) =>
        player.Part<Memorials>().States.Where(static one => one.Value == EMemorialState.Active).Select(static one => one.Key);

    private Kind? KindOf(int spotId) =>
        Realm.Tables.FieldObjectMemorial.GetDataNodeByIndex(
            Realm.Ground.Spots(EFieldObjectType.Memorial).FirstOrDefault(spot => spot.TemplateId == spotId)?.SpawnId ?? 0
        );

    private static MemorialData Describe(Player player, int spotId) =>
        new() { spawnTemplateId = spotId, state = player.Part<Memorials>().StateOf(spotId) };

    // Returns the ids of all memorials, the nearest to the player's city first.
    private IEnumerable<int> SpotsNear(Player player) =>
        Realm
            .Ground.Spots(EFieldObjectType.Memorial)
            .OrderBy(spot => Vector2.Distance(Ground.PlaceOf(spot), player.Part<Character>().Position))
            .Select(static spot => spot.TemplateId);
}
