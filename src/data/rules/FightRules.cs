namespace DataCenter;

/// <summary>How much a player's bonuses and commanders strengthen soldiers in a fight. Client and realm both use these rules.</summary>
public static class FightRules
{
    /// <summary>The value at which a skill is worth as much as one plain attack. Skill values are in per cent of such an attack.</summary>
    public const double ValueOfBlow = 100;

    // Commanders use their skill once in this many attacks, when their rage is full.
    private const double BlowsPerSkill = 7;

    /// <summary>
    /// The exponent with which a troop's strength in a fight grows with its number of soldiers. It would be 2 if damage grew with that
    /// number, but damage grows only with its square root. So attacks that are twice as hard are worth less than twice as many soldiers.
    /// </summary>
    public const double Concentration = 1.5;

    // Most monsters and computer-played neighbours are this many times as strong as their soldiers alone, because of their commanders.
    private const double UsualEnemyStrength = 1.3;

    /// <summary>
    /// Returns by how many per cent a bonus strengthens soldiers of this kind. Of the second commander (`sub`), only the skills count.
    /// </summary>
    public static float GetBonus(IPlayerStats player, EStatType type, EUnitCategory category, CommanderStats? main, CommanderStats? sub)
    {
        const EStatTargetType ByKind = EStatTargetType.UnitCategory;
        var kind = category.ToString();
        return player.GetTotal(type)
            + player.GetTotal(type, ByKind, kind)
            + (main?.GetAbilityAndSkillValue(type, ByKind, kind) ?? 0)
            + (sub?.GetSkillValue(type, ByKind, kind) ?? 0);
    }

    /// <summary>
    /// Returns by which factor the player's bonuses and commanders strengthen these soldiers, divided by `UsualEnemyStrength`.
    /// </summary>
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
        return Math.Sqrt(attack / plainAttack * (toughness / plainToughness)) * Math.Pow(blows, 1 / Concentration) / UsualEnemyStrength;

        double Raise(Soldier.DataNode kind, EStatType up, EStatType down) =>
            Math.Max(
                0.1,
                1 + (GetBonus(player, up, kind.UnitCategory, main, sub) - GetBonus(player, down, kind.UnitCategory, main, sub)) / 100
            );
    }

    // Returns what the commander's skill is worth in plain attacks. Only damage, healing and shields count.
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
