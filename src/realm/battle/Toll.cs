namespace Realm;

/// <summary>One side's losses in one fight, by troop and kind of soldier. The same side may be in other fights meanwhile.</summary>
internal sealed class Toll
{
    private readonly Dictionary<(March? Troop, int TemplateId), (long Light, long Heavy, long Healed)> _kinds = [];

    /// <summary>How many soldiers fell, including those who were healed during the fight.</summary>
    public long Fallen { get; private set; }

    /// <summary>How many more soldiers could still fight if this fight hadn't taken place.</summary>
    public long Lost => _kinds.Values.Sum(static kind => kind.Light + kind.Heavy - kind.Healed);

    /// <summary>The troops that had losses. A garrison's soldiers belong to no troop.</summary>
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

    /// <summary>Forgets which soldiers fell. `Fallen` still counts them, since the enemy has felled them.</summary>
    public void ForgetKinds() => _kinds.Clear();

    /// <summary>
    /// Changes the troop's soldiers to what they would be without this fight. The numbers are kept in bounds, since soldiers wounded in one
    /// fight may be healed in another.
    /// </summary>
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

    /// <summary>
    /// Returns the troop's soldiers by kind: how many can fight now, how many this fight has cost, and how many there would be
    /// without its losses.
    /// </summary>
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
