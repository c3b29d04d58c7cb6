using NetworkMessage;

namespace Realm;

/// <summary>What one fight costs a side, by troop and kind of soldier. Others may fight the same side meanwhile.</summary>
internal sealed class Toll
{
    private readonly Dictionary<(March? Troop, int TemplateId), (long Light, long Heavy, long Healed)> _kinds = [];

    /// <summary>All who fell, also those who stood up again.</summary>
    public long Fallen { get; private set; }

    /// <summary>How many more would stand without this fight.</summary>
    public long Lost => _kinds.Values.Sum(static kind => kind.Light + kind.Heavy - kind.Healed);

    /// <summary>The troops that have paid it, but for garrisons.</summary>
    public IEnumerable<March> Troops => _kinds.Keys.Select(static kind => kind.Troop).OfType<March>().Distinct();

    public void AddFallen(March? troop, int templateId, long light, long heavy)
    {
        var kind = _kinds.GetValueOrDefault((troop, templateId));
        _kinds[(troop, templateId)] = (kind.Light + light, kind.Heavy + heavy, kind.Healed);
        Fallen += light + heavy;
    }

    public void AddHealed(March? troop, int templateId, long amount)
    {
        var kind = _kinds.GetValueOrDefault((troop, templateId));
        _kinds[(troop, templateId)] = kind with { Healed = kind.Healed + amount };
    }

    /// <summary>The troop's soldiers stand as if this fight had not been. Whom it has hurt, another one may have healed, and the other way round.</summary>
    public void Undo(March troop, List<SoldierData> soldiers)
    {
        foreach (var hurt in soldiers.Where(static group => group.state != ESoldierState.Alive))
        {
            if (!_kinds.TryGetValue((troop, hurt.templateId), out var kind))
                continue;
            var able = soldiers.First(group => group.templateId == hurt.templateId && group.state == ESoldierState.Alive);
            var cost = hurt.state == ESoldierState.HeavyDamaged ? kind.Heavy : kind.Light - kind.Healed;
            var back = Math.Clamp(cost, -able.amount, hurt.amount);
            (able.amount, hurt.amount) = (able.amount + back, hurt.amount - back);
        }
    }

    /// <summary>The troop's soldiers by kind: who stands now, what this fight has cost, and so how many its enemy has met.</summary>
    public List<SoldierDetailSchema> Describe(March? troop, List<SoldierData> soldiers, bool areLost)
    {
        return [.. soldiers.Select(static group => group.templateId).Distinct().Select(Describe).Where(static kind => kind.start > 0)];

        SoldierDetailSchema Describe(int templateId)
        {
            var (light, heavy, healed) = _kinds.GetValueOrDefault((troop, templateId));
            var standing = soldiers
                .Where(group => group.templateId == templateId && group.state == ESoldierState.Alive)
                .Sum(static group => group.amount);
            return new SoldierDetailSchema
            {
                soldierTID = templateId,
                start = standing - healed + light + heavy,
                heal = healed,
                dead = areLost ? light + heavy : 0,
                heavyDamaged = areLost ? 0 : heavy,
                slightDamaged = areLost ? 0 : light,
                end = standing,
            };
        }
    }
}
