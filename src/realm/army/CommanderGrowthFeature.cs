/*
 * Lets a player summon commanders and raise the grade, skills, blessing and abilities of those he
 * has. Apart from summoning, each request runs through `Change`, which looks up the commander's
 * record, hands it to one step as a `Pupil`, and has `CommanderFeature` announce the change only
 * when the step succeeds. The steps check first, pay next and write to the record last, so that a
 * refusal costs nothing and leaves the record as it was. Steps that report numbers fill in the
 * reply that their handler made, and the handler sends it after the change itself has gone out.
 */
using DataCenter;
using CommanderRow = DataCenter.CommanderBasic.DataNode;

namespace Realm;

/// <summary>Commanders are summoned with statues, and rise in grade, skills, abilities and blessing.</summary>
internal sealed class CommanderGrowthFeature : Feature
{
    /// <summary>
    /// The same id names the item that pays for a reset and the store row from which the price in
    /// gems is read.
    /// </summary>
    private const string ResetItem = SpecialItems.ResetAbilities;

    private CommanderFeature Commanders => Realm.Feature<CommanderFeature>();
    private DataTables Tables => Realm.Tables;
    private int MaxSkillLevel => Tables.GeneralSettingCustomLoader.GetValue(EGeneralSetting.CommanderSkillMaxLevel);

    protected override void Begin()
    {
        On<CS_COMMANDER_SUMMON>(
            (player, message) =>
                player.Send(new SC_COMMANDER_SUMMON { commanderTemplateId = message.commanderTemplateId, result = Summon(player, message) })
        );
        On<CS_COMMANDER_GRADEUP>(
            (player, message) => player.Send(new SC_COMMANDER_GRADEUP { result = Change(player, message.commanderTemplateId, GradeUp) })
        );
        On<CS_COMMANDER_AWAKEN>(
            (player, message) => player.Send(new SC_COMMANDER_AWAKEN { result = Change(player, message.templateId, Awaken) })
        );
        On<CS_COMMANDER_SKILL_LEVELUP>(
            (player, message) =>
            {
                // The reply is made before the change because `RaiseSkill` writes the drawn skill
                // and its levels into it. After a refusal only the result is set.
                var reply = new SC_COMMANDER_SKILL_LEVELUP();
                reply.result = Change(player, message.templateId, pupil => RaiseSkill(pupil, reply));
                player.Send(reply);
            }
        );
        On<CS_COMMANDER_BLESSING_LEVELUP>(
            (player, message) =>
            {
                var reply = new SC_COMMANDER_BLESSING_LEVELUP();
                reply.result = Change(player, message.templateId, pupil => RaiseBlessing(pupil, reply));
                player.Send(reply);
            }
        );
        On<CS_COMMANDER_ABILITY_LEVELUP>(
            (player, message) =>
            {
                // `Learn` reads the wanted ability from this reply, so its id has to be filled in
                // before `Change` runs.
                var reply = new SC_COMMANDER_ABILITY_LEVELUP { abilityTemplateId = message.abilityTemplateId };
                reply.result = Change(player, message.commanderTemplateId, pupil => Learn(pupil, reply));
                player.Send(reply);
            }
        );
        On<CS_COMMANDER_ABILITY_RESET_ITEM_USE>(
            (player, message) =>
            {
                var result = Change(player, message.commanderTemplateId, pupil => Forget(pupil, byGems: false));
                player.Send(new SC_COMMANDER_ABILITY_RESET_ITEM_USE { result = result });
            }
        );
        On<CS_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT>(
            (player, message) =>
            {
                var result = Change(player, message.commanderTemplateId, pupil => Forget(pupil, byGems: true));
                player.Send(new SC_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT { result = result });
            }
        );
    }

    public override void Grow(Player player)
    {
        const long Stars = 40;
        const long Statues = 40;
        var rows = Commanders.Playable.ToArray();
        // The amount is the same for all rows, so `Distinct` leaves one entry for each rarity:
        // five commanders of two rarities give two stacks of 40 stars.
        var stars = rows.Select(static row => ($"Material_Star_{row.Rarity}", Stars)).Distinct();
        // `Playable` is ordered by template id, so the commander with the highest one is left
        // without statues.
        var statues = rows.SkipLast(1).Select(static row => (row.StatueDataNode.StuffId, Statues));
        foreach (var (id, amount) in stars.Concat(statues))
            Realm.Wallet.Refund(player, [Realm.ToStuff(EStuffType.Item, id, amount)!]);
    }

    /// <summary>
    /// `Record` is the object in the player's army and not a copy, so what a step writes counts at
    /// once. That is why a step must not touch it before its last check has passed.
    /// </summary>
    private sealed record Pupil(Player Player, CommanderData Record, CommanderRow Row);

    // Changes a commander and sends him to the client. The reply to the request follows after that.
    private EResultCS Change(Player player, int templateId, Func<Pupil, EResultCS> change)
    {
        if (!player.Part<Army>().Commanders.TryGetValue(templateId, out var record))
            return EResultCS.FailedCommanderNotExist;
        // The `!` relies on a rule: each commander in an army has a row in the table under his
        // template id.
        var result = change(new Pupil(player, record, Tables.CommanderBasic.GetDataNodeByIndex(templateId)!));
        // This also raises the deed for the quests and works out the stats again, so the steps
        // needn't do either.
        if (result == EResultCS.Success)
            Commanders.Changed(player, record);
        return result;
    }

    /// <summary>
    /// A price that can't be turned into stuff counts as unpaid, not as free.
    /// </summary>
    private EResultCS Pay(Player player, EStuffType type, string id, long amount) =>
        Realm.ToStuff(type, id, amount) is { } price ? Realm.Wallet.Pay(player, [price]) : EResultCS.FailedInsufficientItem;

    /// <summary>
    /// This doesn't go through `Change`, because there is no record to change yet. `Put` sends the
    /// new commander to the client and raises the deed.
    /// </summary>
    private EResultCS Summon(Player player, CS_COMMANDER_SUMMON message)
    {
        if (Tables.CommanderBasic.GetDataNodeByIndex(message.commanderTemplateId) is not { UseAble: true } row)
            return EResultCS.FailedCommanderNotExist;
        if (player.Part<Army>().Commanders.ContainsKey(row.TemplateId))
            return EResultCS.FailedCommanderAleadyExist;
        var statue = row.StatueDataNode.StuffId;
        // The object that the client picked must be this commander's own statue. It serves for
        // this check only: the payment goes by the statue's id.
        if (Realm.Feature<ItemFeature>().Find(player, message.itemObjectId)?.Id != statue)
            return EResultCS.FailedSummonNotEnoughStatueAmount;
        // Whatever the reason for a failed payment, the client is told that statues are missing.
        if (Pay(player, EStuffType.Item, statue, row.SummonNeedStatueAmount) != EResultCS.Success)
            return EResultCS.FailedSummonNotEnoughStatueAmount;
        Commanders.Put(player, Commanders.Make(row));
        return EResultCS.Success;
    }

    private EResultCS GradeUp(Pupil pupil)
    {
        var (player, record, row) = pupil;
        // Two rows take part. To go from grade 2 to 3, the row of grade 3 gives the level needed
        // and the row of grade 2 gives the cost. No row for the next grade means that the top is
        // reached.
        if (Tables.CommanderGrade.GetDataNode(row.Rarity, record.grade + 1) is not { } next)
            return EResultCS.FailedCommanderMaxGrade;
        if (record.level < next.NeedLevel)
            return EResultCS.FailedCommanderGradeUpInsufficientLevel;
        var cost = Tables.CommanderGrade.GetDataNode(row.Rarity, record.grade)?.GradeUpCostNode;
        // A grade without a cost node is left for free.
        var result = cost is null ? EResultCS.Success : Pay(player, cost.StuffType, cost.StuffId, cost.StuffAmount);
        if (result != EResultCS.Success)
            return result;
        record.grade++;
        // Skills that open at just this grade go from level 0 to 1, which lets `RaiseSkill` draw
        // them. `Max` keeps a level that is already higher.
        foreach (var skill in record.skillLevels)
            if (row.SkillList.Any(slot => slot.Index == skill.index && slot.SkillNeedGrade == record.grade))
                skill.level = Math.Max(1, skill.level);
        return result;
    }

    // `CommanderData.GetSkillLevelUpItem` in the client shows the same price.
    private EResultCS RaiseSkill(Pupil pupil, SC_COMMANDER_SKILL_LEVELUP reply)
    {
        var (player, record, row) = pupil;
        // Level 0 marks a locked skill. Locked and full skills stay out of the draw, so a payment
        // can't be spent on either.
        var open = record.skillLevels.FindAll(skill => skill.level > 0 && skill.level < MaxSkillLevel);
        // The price follows the number of raises so far over all skills together, not the level of
        // the skill drawn. After three raises, the node for the fourth is read.
        var step = Tables.CommanderSkillLevelUpCustomLoader.GetSkillLevelUpNode(record.skillLevelUpTimes + 1);
        if (open.Count == 0 || step?.NeedStuffList.FirstOrDefault(need => need.Rarity == row.Rarity) is not { } price)
            return EResultCS.FailedCommanderSkillLevelupMaxLevel;
        var result = Pay(player, EStuffType.Item, row.StatueDataNode.StuffId, price.Amount);
        if (result != EResultCS.Success)
            return result;
        // Chance picks the skill, each open one being equally likely, and only after the payment.
        // The reply takes the old level and the one above it before the record is raised.
        var drawn = open[Realm.Random.Next(open.Count)];
        (reply.index, reply.prevLevel, reply.currLevel) = (drawn.index, drawn.level, drawn.level + 1);
        drawn.level++;
        record.skillLevelUpTimes++;
        return result;
    }

    private EResultCS Awaken(Pupil pupil)
    {
        if (pupil.Row.AwakenSkillNode is null)
            return EResultCS.FailedCommanderAwakenInawakeableCommander;
        if (pupil.Record.awakenLevel > 0)
            return EResultCS.FailedCommanderAwakenAlreadyAwaken;
        // A locked skill has level 0 and so bars the way too: each skill has to be open and full.
        if (pupil.Record.skillLevels.Any(skill => skill.level < MaxSkillLevel))
            return EResultCS.FailedCommanderAwakenInsufficientSkillLevel;
        pupil.Record.awakenLevel = 1;
        return EResultCS.Success;
    }

    private EResultCS RaiseBlessing(Pupil pupil, SC_COMMANDER_BLESSING_LEVELUP reply)
    {
        var (player, record, row) = pupil;
        // Unlike a grade, a blessing has its cost in the row of the level to be reached: from
        // level 3, row 4 gives both the cost and the commander's level needed. A missing row and a
        // row without a cost both count as the end.
        if (Tables.CommanderBlessingLevel.GetDataNode(row.BlessingId, record.blessLevel + 1) is not { LevelUpCostNode: { } cost } next)
            return EResultCS.FailedCommanderBlessMaxLevel;
        if (record.level < next.CommanderLevel)
            return EResultCS.FailedCommanderBlessingLevelupCommanderLevel;
        var result = Pay(player, cost.StuffType, cost.StuffId, cost.StuffAmount);
        if (result != EResultCS.Success)
            return result;
        (reply.prevLevel, reply.currLevel) = (record.blessLevel, next.Level);
        record.blessLevel = next.Level;
        return result;
    }

    private EResultCS Learn(Pupil pupil, SC_COMMANDER_ABILITY_LEVELUP reply)
    {
        var (_, record, row) = pupil;
        var ability = Tables.CommanderAbility.GetDataNodeByIndex(reply.abilityTemplateId);
        // The ability has to belong to one of this commander's groups, since the client may ask
        // for any id.
        if (ability is null || !row.AbilityGroupList.Any(group => group.AbilityGroupId == ability.AbilityGroupId))
            return EResultCS.FailedCommanderAbilityNotExists;
        if (record.level < row.AbilityUnlockLevel)
            return EResultCS.FailedCommanderAbilityInvalidLevel;
        // It isn't enough to have learnt the abilities that come before: each must be at its
        // highest level. One not learnt yet counts as level 0.
        if (ability.ConditionList.Select(static one => one.RefNodeBy_AbilityId()!).Any(before => LevelOf(before) < before.MaxLevel))
            return EResultCS.FailedCommanderAbilityPrerequisiteNotLearned;
        if (
            LevelOf(ability) >= ability.MaxLevel
            || Tables.CommanderAbilityLevel.GetDataNode(ability.Id, LevelOf(ability) + 1) is not { } next
        )
            return EResultCS.FailedCommanderAbilityMaxLevel;
        // Points aren't kept as a balance. What level and grade have earned is worked out anew and
        // compared with what is spent: with 10 earned and 8 spent, a step for 2 passes and one for
        // 3 is refused.
        if (
            record.abilityUsedPoint + next.AbilityPointCost
            > CommanderStats.AbilityPointsAt(Tables, row.Rarity, record.level, record.grade)
        )
            return EResultCS.FailedCommanderAbilityInsufficientPoint;
        // Removing before adding keeps a single entry for each ability, and lets a first level and
        // a later one take the same path.
        record.abilityList.RemoveAll(one => one.templateId == ability.TemplateId);
        record.abilityList.Add(new NetworkMessage.CommanderAbility { templateId = ability.TemplateId, level = next.Level });
        record.abilityUsedPoint += next.AbilityPointCost;
        reply.abilityLevel = next.Level;
        return EResultCS.Success;

        int LevelOf(DataCenter.CommanderAbility.DataNode one) =>
            record.abilityList.Find(known => known.templateId == one.TemplateId)?.level ?? 0;
    }

    private EResultCS Forget(Pupil pupil, bool byGems)
    {
        var (player, record, _) = pupil;
        // With no points spent there is nothing to take back, so the player isn't charged.
        if (record.abilityUsedPoint == 0)
            return EResultCS.FailedAbilityReset;
        var gems = Tables.StoreNormal.GetDataNode(ResetItem)?.CostNode.StuffAmount ?? InstantPacks.NotForSale;
        var result = byGems ? Realm.Wallet.PayGems(player, gems) : Pay(player, EStuffType.Item, ResetItem, 1);
        if (result != EResultCS.Success)
            return result;
        // The list and the points spent must be cleared together. `Learn` compares the points
        // spent with those earned, so 0 makes all of them free again.
        record.abilityList.Clear();
        record.abilityUsedPoint = 0;
        return result;
    }
}
