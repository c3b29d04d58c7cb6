using DataCenter;

namespace Realm;

/// <summary>Commanders join, learn, and look after buildings.</summary>
internal sealed class CommanderFeature : Feature
{
    // Grade and level of the commanders that a new player has with the option `Grown`, in the order of the table. The player has yet to
    // summon the others.
    private static readonly (int Grade, int Level)[] Veterans = [(3, 24), (2, 18), (1, 8), (4, 32), (3, 22), (4, 34)];

    protected override void Begin()
    {
        On<CS_COMMANDER_DEPLOY>((player, message) => player.Send(new SC_COMMANDER_DEPLOY { result = Deploy(player, message) }));
        Realm.Wallet.Handle(EStuffType.Commander, Give);
        Command(
            "CommanderCreateAll",
            (Player player, int level, int grade, int skillLevel, int blessLevel) =>
            {
                foreach (var row in Playable)
                    Put(player, Make(row, grade, level, skillLevel, blessLevel));
            }
        );
    }

    public IEnumerable<DataCenter.CommanderBasic.DataNode> Playable =>
        Realm.Tables.CommanderBasic.DataList.Where(static row => row.UseAble).OrderBy(static row => row.TemplateId);

    public override void Grow(Player player)
    {
        foreach (var (row, veteran) in Playable.Zip(Veterans))
            Put(player, Make(row, veteran.Grade, veteran.Level, skillLevel: veteran.Grade));
    }

    public override void Login(Player player) =>
        player.Send(new SC_INIT_COMMANDER_DATA { commanders = [.. player.Part<Army>().Commanders.Values] });

    public override long PowerOf(Player player) => player.Part<Army>().Commanders.Values.Sum(PowerOf);

    /// <summary>A commander's blessing counts only while he is posted at the building that it belongs to.</summary>
    public override IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player)
    {
        foreach (var commander in player.Part<Army>().Commanders.Values)
        {
            var blessing = RowOf(commander)?.RefNodeBy_BlessingId();
            if (blessing?.DeployBuildingId != commander.deployBuilding)
                continue;
            foreach (var stat in Realm.Tables.CommanderBlessingLevel.GetDataNode(blessing.Id, commander.blessLevel)?.StatDataList ?? [])
                yield return (stat.StatId, stat.StatValue, stat.StatReason);
        }
    }

    /// <summary>Makes a commander's record. Numbers beyond what the tables have are clamped.</summary>
    public CommanderData Make(DataCenter.CommanderBasic.DataNode row, int grade = 1, int level = 1, int skillLevel = 1, int blessLevel = 1)
    {
        var tables = Realm.Tables;
        grade = Math.Clamp(grade, 1, tables.CommanderGrade.DataList.Max(static one => one.Grade));
        skillLevel = Math.Clamp(skillLevel, 1, tables.GeneralSettingCustomLoader.GetValue(EGeneralSetting.CommanderSkillMaxLevel));
        var reached = LevelsOf(row, grade).Last(one => one.Level <= Math.Max(1, level));
        var skills = row.SkillList.Select(skill => new CommanderSkillLevel
        {
            index = skill.Index,
            level = grade >= skill.SkillNeedGrade ? skillLevel : 0,
        });
        return new CommanderData
        {
            templateId = row.TemplateId,
            grade = grade,
            level = reached.Level,
            accumulatedLevelExp = reached.AccumulatedExp ?? 0,
            skillLevels = [.. skills],
            skillLevelUpTimes = row.SkillList.Count(skill => grade >= skill.SkillNeedGrade) * (skillLevel - 1),
            blessLevel = Math.Clamp(blessLevel, 1, tables.CommanderBlessingLevel.DataList.Count(one => one.BlessingId == row.BlessingId)),
        };
    }

    /// <summary>Adds a commander. One whom the player already has gets the new numbers but keeps his post.</summary>
    public void Put(Player player, CommanderData commander)
    {
        var commanders = player.Part<Army>().Commanders;
        var known = commanders.GetValueOrDefault(commander.templateId);
        commanders[commander.templateId] = commander;
        if (known is null)
        {
            player.Send(new SC_CHANGE_COMMANDER_DATA { added = [commander] });
            RaiseChanged(player, commander);
            return;
        }
        (commander.state, commander.deployBuilding) = (known.state, known.deployBuilding);
        Changed(player, commander);
    }

    /// <summary>Tells the client, the quests and the stats that a commander has grown or has another post.</summary>
    public void Changed(Player player, CommanderData commander)
    {
        player.Send(new SC_CHANGE_COMMANDER_DATA { updated = [commander] });
        // This comes before the stats, so that his troop has his new record when the bonuses are worked out.
        RaiseChanged(player, commander);
        Realm.Stats.Refresh(player);
    }

    /// <summary>Sets what a commander is doing. Does nothing for the id 0 or a commander whom the player doesn't have.</summary>
    public void SetState(Player player, int templateId, ECommanderStateType state)
    {
        if (!player.Part<Army>().Commanders.TryGetValue(templateId, out var commander))
            return;
        commander.state = state;
        player.Send(new SC_CHANGE_COMMANDER_DATA { updated = [commander] });
        Realm.Feature<WallFeature>().Relieve(player);
    }

    /// <summary>
    /// Gives a commander experience, up to the last level of his grade. Does nothing for a commander whom the player doesn't have.
    /// </summary>
    public void GiveExperience(Player player, int templateId, long experience)
    {
        if (!player.Part<Army>().Commanders.TryGetValue(templateId, out var commander) || RowOf(commander) is not { } row)
            return;
        var levels = LevelsOf(row, commander.grade).ToArray();
        var total = Math.Min(commander.accumulatedLevelExp + experience, levels[^1].AccumulatedExp ?? 0);
        if (total <= commander.accumulatedLevelExp)
            return;
        commander.accumulatedLevelExp = total;
        commander.level = levels.Last(one => (one.AccumulatedExp ?? 0) <= total).Level;
        Changed(player, commander);
    }

    private IEnumerable<DataCenter.CommanderLevel.DataNode> LevelsOf(DataCenter.CommanderBasic.DataNode row, int grade) =>
        Realm.Tables.CommanderLevel.DataList.Where(one => one.Rarity == row.Rarity && one.NeedGrade <= grade);

    private DataCenter.CommanderBasic.DataNode? RowOf(CommanderData commander) =>
        Realm.Tables.CommanderBasic.GetDataNodeByIndex(commander.templateId);

    private void RaiseChanged(Player player, CommanderData commander) =>
        Realm.Raise(player, DeedKind.CommanderChanged, subject: RowOf(commander)?.Id ?? "", level: commander.level);

    // Gives a commander to the player. If the player already has him, he becomes statues instead.
    // `PackageHelper.ToPlayersParams` in the client shows the same number of them.
    private void Give(Player player, StuffData stuff)
    {
        if (Realm.Tables.CommanderBasic.GetDataNodeByIndex(stuff.templateId) is not { UseAble: true } row)
            return;
        var doubles = stuff.amount;
        if (!player.Part<Army>().Commanders.ContainsKey(row.TemplateId))
        {
            Put(player, Make(row));
            doubles--;
        }
        if (
            doubles > 0
            && Realm.ToStuff(EStuffType.Item, row.StatueDataNode.StuffId, doubles * row.OverlapRewardStatueAmount) is { } statues
        )
            Realm.Wallet.Give(player, [statues]);
    }

    private EResultCS Deploy(Player player, CS_COMMANDER_DEPLOY message)
    {
        var commanders = player.Part<Army>().Commanders;
        if (!commanders.TryGetValue(message.commanderTemplateId, out var commander))
            return EResultCS.FailedCommanderDeploy;
        var entries = Realm.Tables.BuildingBasic.GetDataNode(message.deployBuilding)?.DeployDataList ?? [];
        if (
            !entries.Any(entry => entry.CommanderId == RowOf(commander)?.Id)
            || Realm.Feature<BuildingFeature>().LevelOf(player, message.deployBuilding) < 1
        )
            return EResultCS.FailedCommanderDeploy;
        if (commanders.Values.FirstOrDefault(one => one.deployBuilding == message.deployBuilding) is { } relieved)
        {
            relieved.deployBuilding = EBuildingType.None;
            player.Send(new SC_CHANGE_COMMANDER_DATA { updated = [relieved] });
        }
        commander.deployBuilding = message.deployBuilding;
        Changed(player, commander);
        return EResultCS.Success;
    }

    public long PowerOf(CommanderData commander) =>
        CommanderStats.Of(Realm.Tables, commander) is { } stats && RowOf(commander) is { } row
            ? row.GodPower
                + stats.GrownGodPower
                + (Realm.Tables.CommanderBlessingLevel.GetDataNode(row.BlessingId, commander.blessLevel)?.GodPower ?? 0)
            : 0;
}
