using DataCenter;
using BuffRow = DataCenter.BuffInfo.DataNode;

namespace Verdanth;

/// <summary>
/// The buffs that the player has at present, and whether another may be used. Their effects on stats come to `StatManager` in messages of
/// their own.
/// </summary>
public sealed partial class BuffManager : VanillaSingleton<BuffManager>
{
    public enum EBuffUse
    {
        Refused,
        Allowed,

        /// <summary>The buff would end another one, so the player must be asked first.</summary>
        Replaces,
    }

    // The length of the prefix that stands before the buff's id in the id of a kingdom title's effect.
    private const int TitlePrefixLength = 3;

    private readonly OrderedDictionary<int, BuffData> _buffMap = [];

    public Signal BuffChanged { get; } = new();

    private static DataTables Tables => DataContext.Tables;

    private IEnumerable<BuffRow> ActiveRows => _buffMap.Values.Select(RowOf).OfType<BuffRow>();

    public static BuffRow? RowOf(BuffData buff) => Tables.BuffInfo.GetDataNodeByIndex(buff.buffTemplateId);

    public void OnSC_CHANGE_BUFF_DATA(SC_CHANGE_BUFF_DATA message)
    {
        foreach (var buff in message.deleted)
            _buffMap.Remove(buff.buffTemplateId);
        foreach (var buff in message.added)
            _buffMap.TryAdd(buff.buffTemplateId, buff);
        foreach (var buff in message.updated)
            if (_buffMap.ContainsKey(buff.buffTemplateId))
                _buffMap[buff.buffTemplateId] = buff;
        if (message.deleted.Count + message.added.Count + message.updated.Count > 0)
            BuffChanged.Raise();
    }

    public bool IsExistBuffType(EBuffType type) => ActiveRows.Any(row => row.BuffType == type);

    /// <summary>Returns the buffs that the main screen shows, in the order in which they began.</summary>
    public List<BuffData> GetHUDDisplayBuffList() => [.. _buffMap.Values.Where(static buff => RowOf(buff)?.ViewOrder is not null)];

    /// <summary>Returns how often the buff that gives this stat can still be used; 0 without such a buff.</summary>
    public int GetBuffStackCount(string statId)
    {
        var stat = Tables.Stat.GetDataNode(statId)?.TemplateId;
        var counted = _buffMap.Values.Where(static buff => buff.buffApplyType == EBuffApplyType.Number);
        return counted.FirstOrDefault(buff => buff.statData.Exists(one => one.templateId == stat))?.buffApplyTypeValue ?? 0;
    }

    /// <summary>Returns the templates for the effects that are drawn at a map object. Each bit of `effects` is one effect.</summary>
    public static IEnumerable<string> GetObjectEffectList(long effects) =>
        GetEffectSets(effects).Select(static set => set.Effect).Where(static effect => effect.Length > 0);

    /// <summary>Returns the buffs of the kingdom titles that a city has. Each bit of `effects` is one effect.</summary>
    public static IEnumerable<BuffRow> GetKingdomTitleBuffDatas(long effects) =>
        GetEffectSets(effects)
            .Where(static set => set.Id.Length > TitlePrefixLength)
            .Select(static set => Tables.BuffInfo.GetDataNode(set.Id[TitlePrefixLength..]))
            .OfType<BuffRow>();

    /// <summary>
    /// Returns whether the player may use a buff. When it is refused, `text` is the name of the buff that forbids it; when it replaces
    /// another, `text` is the id of the popup that asks the player.
    /// </summary>
    public EBuffUse CheckBuff(int buffTemplateId, out string text)
    {
        text = "";
        if (Tables.BuffInfo.GetDataNodeByIndex(buffTemplateId) is not { } row)
            return EBuffUse.Refused;
        foreach (var condition in row.ConditionList)
        {
            if (ActiveRows.FirstOrDefault(condition.Forbids) is not { } obstacle)
                continue;
            text = StringTable.GetBuffNameString(obstacle.Id) ?? "";
            return EBuffUse.Refused;
        }
        if (FindReplaced(row) is not var (rule, _))
            return EBuffUse.Allowed;
        text = rule.DuplicatePopupId ?? "";
        return EBuffUse.Replaces;
    }

    /// <summary>Returns the running buff that this one would end, and the rule that says so; null when it ends none.</summary>
    public (DataCenter.BuffInfo.DuplicateNode Rule, BuffData Running)? FindReplaced(BuffRow row)
    {
        foreach (var rule in row.DuplicateList.Where(static rule => rule.DuplicateType == EBuffDuplicateType.Eliminate))
        foreach (var running in _buffMap.Values)
            if (RowOf(running) is { } active && rule.Names(active))
                return (rule, running);
        return null;
    }

    private static IEnumerable<DataCenter.ObjectEffectSet.DataNode> GetEffectSets(long effects) =>
        Enumerable
            .Range(0, 64)
            .Where(bit => (effects >> bit & 1) != 0)
            .Select(Tables.ObjectEffectSetCustomLoader.GetDataByIdx)
            .OfType<DataCenter.ObjectEffectSet.DataNode>();
}
