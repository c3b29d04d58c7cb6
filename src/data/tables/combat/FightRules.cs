namespace DataCenter;

/// <summary>What a player's bonuses and commanders make of soldiers who fight. Client and realm reckon by it alike.</summary>
public static class FightRules
{
    /// <summary>A skill of this value is worth one plain blow: it counts in per cent.</summary>
    public const double ValueOfBlow = 100;

    // Rage sets skills off once in so many blows.
    private const double BlowsPerSkill = 7;

    // Blows grow with the root of a side's number, so that harder blows are worth less than more soldiers.
    private const double Concentration = 1.5;

    // So many times as strong are most monsters and neighbours by the commanders who lead them.
    private const double EdgeOfFoes = 1.3;

    /// <summary>Per cent that a bonus adds to soldiers of a kind. Of the sub commander only the skills count.</summary>
    public static float GetBonus(IPlayerStats player, EStatType type, EUnitCategory category, CommanderStats? main, CommanderStats? sub)
    {
        const EStatTargetType ByKind = EStatTargetType.UnitCategory;
        var kind = category.ToString();
        return player.GetTotal(type)
            + player.GetTotal(type, ByKind, kind)
            + (main?.GetAbilityAndSkillValue(type, ByKind, kind) ?? 0)
            + (sub?.GetSkillValue(type, ByKind, kind) ?? 0);
    }

    /// <summary>How many times as strong a player's troop is as the same soldiers under a common enemy.</summary>
    public static double GetEdge(
        DataTables tables,
        IPlayerStats player,
        IEnumerable<(Soldier.DataNode? Kind, long Amount)> soldiers,
        CommanderStats? main,
        CommanderStats? sub
    )
    {
        var (plainAttack, plainToughness, attack, toughness) = (0.0, 0.0, 0.0, 0.0);
        foreach (var (kind, amount) in soldiers)
        {
            if (kind is null)
                continue;
            plainAttack += amount * kind.AttackPower;
            plainToughness += amount * (kind.DefensePower + kind.HealthPower);
            attack += amount * kind.AttackPower * Raise(kind, EStatType.TroopsAttackUp, EStatType.TroopsAttackDown);
            toughness += amount * kind.DefensePower * Raise(kind, EStatType.TroopsDefenceUp, EStatType.TroopsDefenceDown);
            toughness += amount * kind.HealthPower * Raise(kind, EStatType.TroopsHealthUp, EStatType.TroopsHealthDown);
        }
        if (plainAttack <= 0 || plainToughness <= 0)
            return 1;
        var blows = 1 + (GetSkillBlows(tables, main) + GetSkillBlows(tables, sub)) / BlowsPerSkill;
        return Math.Sqrt(attack / plainAttack * (toughness / plainToughness)) * Math.Pow(blows, 1 / Concentration) / EdgeOfFoes;

        double Raise(Soldier.DataNode kind, EStatType up, EStatType down) =>
            Math.Max(
                0.1,
                1 + (GetBonus(player, up, kind.UnitCategory, main, sub) - GetBonus(player, down, kind.UnitCategory, main, sub)) / 100
            );
    }

    // What his skill strikes, heals or wards off, in plain blows.
    private static double GetSkillBlows(DataTables tables, CommanderStats? commander) =>
        commander
            ?.ActiveSkill?.FunctionSetList.SelectMany(static set => set.FunctionList)
            .Where(part =>
                tables.SkillFunction.GetDataNode(part.Id)?.FunctionType
                    is ESkillFunctionType.DamageFactor
                        or ESkillFunctionType.Heal
                        or ESkillFunctionType.Shield
            )
            .Sum(static part => CommanderStats.Parse(part.Value)) / ValueOfBlow
        ?? 0;
}
