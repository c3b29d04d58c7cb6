using BuffRow = DataCenter.BuffInfo.DataNode;

namespace Realm;

/// <summary>The buffs that a player has at the time.</summary>
[Kept]
public sealed class Buffs
{
    public readonly List<BuffData> Active = [];
}

/// <summary>Boosts, the peace shield and War Frenzy: they begin, replace one another and run out.</summary>
internal sealed class BuffFeature : Feature
{
    protected override void Begin()
    {
        On<CS_BUFF_ITEM_USE>((player, message) => player.Send(new SC_BUFF_ITEM_USE { result = UseItem(player, message.itemObjectId) }));
        Command(
            "BuffAdd",
            (Player player, string id) => Give(player, Realm.Tables.BuffInfo.GetDataNode(id) ?? throw new ArgumentException(id))
        );
    }

    public override void Create(Player player) => Return(player);

    public override void Return(Player player)
    {
        foreach (var buff in player.Part<Buffs>().Active)
            AwaitEnd(player, buff);
    }

    public override void Login(Player player) => player.Send(new SC_CHANGE_BUFF_DATA { added = [.. player.Part<Buffs>().Active] });

    public override IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player) =>
        RowsOf(player)
            .SelectMany(static row => row.StatDataList)
            .Select(static stat => (stat.StatId, stat.StatValue ?? "", stat.StatReason));

    /// <summary>Uses up one count of a buff that is counted. Does nothing for a player without such a buff.</summary>
    public void UseUp(Player player, EBuffType type)
    {
        if (player.Part<Buffs>().Active.Find(buff => RowOf(buff)?.BuffType == type) is not { } counted)
            return;
        counted.buffApplyTypeValue--;
        player.Send(new SC_CHANGE_BUFF_DATA { updated = [counted] });
        End(player, HasRunOut);
    }

    public bool Has(Player player, EBuffType type) => RowsOf(player).Any(row => row.BuffType == type);

    /// <summary>Returns the bits of the effects that everybody sees over the player's city.</summary>
    public long EffectsOf(Player player) =>
        RowsOf(player)
            .Select(static row => row.RefNodeBy_EffectSetId())
            .Aggregate(0L, static (bits, set) => set is null ? bits : bits | 1L << set.Idx);

    /// <summary>Returns `Success`, or a refusal when another buff rules this one out.</summary>
    public EResultCS Check(Player player, BuffRow row)
    {
        var isForbidden = row.ConditionList.Any(condition => RowsOf(player).Any(condition.Forbids));
        return isForbidden ? EResultCS.FailedBuffConditionCheck : EResultCS.Success;
    }

    /// <summary>
    /// Begins a buff, and ends those that it replaces. If it stacks with a running buff, it only adds its time or count to that one.
    /// </summary>
    public void Give(Player player, BuffRow row)
    {
        var active = player.Part<Buffs>().Active;
        if (active.Find(buff => Names(row, EBuffDuplicateType.Stack, RowOf(buff))) is { } running)
        {
            running.buffApplyTypeValue = (int)Math.Min(int.MaxValue, (long)running.buffApplyTypeValue + row.ApplyTypeValue);
            AwaitEnd(player, running);
            player.Send(new SC_CHANGE_BUFF_DATA { updated = [running] });
            return;
        }
        var replaced = active.FindAll(buff => Replaces(row, RowOf(buff)));
        var added = new BuffData
        {
            buffTemplateId = row.TemplateId,
            buffApplyType = row.ApplyType,
            buffApplyTypeValue = row.ApplyTypeValue,
            startTime = Realm.Now.UtcDateTime,
            statData =
            [
                .. row.StatDataList.Select(static stat => new StatData
                {
                    templateId = stat.RefNodeBy_StatId()!.TemplateId,
                    value = stat.StatValue ?? "",
                    reason = stat.StatReason,
                }),
            ],
        };
        active.RemoveAll(replaced.Contains);
        active.Add(added);
        AwaitEnd(player, added);
        Tell(player, new SC_CHANGE_BUFF_DATA { added = [added], deleted = [.. replaced] });
    }

    public void End(Player player, EBuffType type) => End(player, buff => RowOf(buff)?.BuffType == type);

    /// <summary>
    /// Ends the player's peace shield. Called as soon as the player sends a troop or scout against somebody who is no ally. A temple that
    /// is high enough also gives War Frenzy.
    /// </summary>
    public void BeginWar(Player player)
    {
        End(player, EBuffType.PeaceShield);
        var level = Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple);
        var temple = Array.Find(Realm.Tables.BuildingTemple.DataList, row => row.Level == level);
        if (Realm.Tables.BuffInfo.GetDataNode(temple?.BuffId ?? "") is { } frenzy)
            Give(player, frenzy);
    }

    private EResultCS UseItem(Player player, ObjectIdType itemId)
    {
        var item = player.Part<Wallet>().Items.Values.FirstOrDefault(one => one.itemObjectId == itemId);
        var itemRow = Realm.Tables.ItemNormal.GetDataNodeByIndex(item?.templateId ?? 0);
        if (itemRow?.BuffTypeInfoNode?.RefNodeBy_BuffId() is not { } row)
            return EResultCS.FailedInsufficientItem;
        var result = Check(player, row);
        if (result != EResultCS.Success)
            return result;
        if (!Realm.Wallet.TakeItem(player, itemRow.TemplateId, 1))
            return EResultCS.FailedInsufficientItem;
        Give(player, row);
        Realm.Raise(player, DeedKind.ItemUsed, subject: itemRow.Id);
        return EResultCS.Success;
    }

    private void End(Player player, Predicate<BuffData> isOver)
    {
        var active = player.Part<Buffs>().Active;
        var ended = active.FindAll(isOver);
        if (ended.Count == 0)
            return;
        active.RemoveAll(ended.Contains);
        Tell(player, new SC_CHANGE_BUFF_DATA { deleted = [.. ended] });
    }

    private void Tell(Player player, SC_CHANGE_BUFF_DATA change)
    {
        player.Send(change);
        Realm.Stats.Refresh(player);
        Realm.Feature<MapFeature>().ShowCity(player);
    }

    // Ends buffs when this one's time is over. The timer needs no cancelling, since it ends only what has run out by then.
    private void AwaitEnd(Player player, BuffData buff)
    {
        if (buff.buffApplyType == EBuffApplyType.Time)
            Realm.After(EndOf(buff) - Realm.Now.UtcDateTime, () => End(player, HasRunOut));
    }

    private static DateTime EndOf(BuffData buff) => buff.startTime.AddSeconds(buff.buffApplyTypeValue);

    private bool HasRunOut(BuffData buff) =>
        buff.buffApplyType switch
        {
            EBuffApplyType.Time => Realm.Now.UtcDateTime >= EndOf(buff),
            EBuffApplyType.Number => buff.buffApplyTypeValue <= 0,
            _ => false,
        };

    private static bool Replaces(BuffRow row, BuffRow? active) =>
        row == active
        || row.BuffType == EBuffType.WarFrenzy && active?.BuffType == EBuffType.WarFrenzy
        || Names(row, EBuffDuplicateType.Eliminate, active);

    private static bool Names(BuffRow row, EBuffDuplicateType way, BuffRow? active) =>
        active is not null && row.DuplicateList.Any(rule => rule.DuplicateType == way && rule.Names(active));

    private BuffRow? RowOf(BuffData buff) => Realm.Tables.BuffInfo.GetDataNodeByIndex(buff.buffTemplateId);

    private IEnumerable<BuffRow> RowsOf(Player player) => player.Part<Buffs>().Active.Select(RowOf).OfType<BuffRow>();
}
