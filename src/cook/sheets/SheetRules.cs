/*
 * Gathers the faults that show only when rows or tables are compared with each other, once the
 * tables have been loaded. Check runs the groups of rules one after another, and they add to one
 * shared list through Fault; PlaceRules, TutorialRules and StoryRules get that same method as a
 * delegate. A fault does not stop the rules after it, so one run can show many. SheetStep writes
 * no tables unless the list comes back empty, and uses the table and id of each fault to find its
 * line.
 */
using DataCenter;
using NetworkMessage;

namespace Cook.Sheets;

/// <summary>
/// Checks what the game relies on in the tables and no single column can express. Without these checks, a missing row would only show when
/// a player needs it.
/// </summary>
internal sealed class SheetRules(DataTables tables)
{
    // Formulas that the game's code asks for by name.
    private static readonly string[] Formulas =
    [
        "SpeedUpTraining",
        "SoldierCureTimeFormula",
        "BuildTimeFormula",
        "ResearchTimeFormula",
        "TotalHospitalCapacity",
        "TotalRallyTroopUnitAmount",
        "ScoutRangeBonus",
        "IncreaseByPercentage",
        "SoliderLoadageFormula",
        "AllianceBuildingConstructionCost",
        "AllianceBuildingMaxHp",
        "AllianceStorageMaxValue",
        "LoadSpeed",
        "LoadTime",
    ];

    /// <summary>
    /// Faults stay in the order in which the rules find them. The list is not emptied between
    /// calls, so each instance is meant for one Check.
    /// </summary>
    private readonly List<(string Table, string Id, string Cause)> _faults = [];

    /// <summary>
    /// Returns each fault with the table and the id of the row that it is about. The id is empty when the fault is not in a single row.
    /// </summary>
    public IReadOnlyList<(string Table, string Id, string Cause)> Check()
    {
        Calculations();
        Decorations();
        Troops();
        Commanders();
        Skills();
        Map();
        new PlaceRules(tables, Fault).Check();
        Monsters();
        Boxes();
        Resupplies();
        new TutorialRules(tables, Fault).Check();
        new StoryRules(tables.GuideMission.ChapterList, Fault).Check();
        return _faults;
    }

    private void Calculations()
    {
        // A sheet without any stat formulas passes; as soon as it has one, it must have the whole
        // list above.
        if (tables.StatCalculator.StatFormulaList.Length > 0)
        {
            foreach (var formula in Formulas.Where(formula => tables.StatCalculator.GetStatFormulaNode(formula) is null))
                Fault("StatCalculator", "", $"the formula '{formula}' is missing");
        }

        foreach (var template in tables.FormulaTemplate.TemplateList)
        {
            // A template must have exactly one expression at its root; the operands hang below
            // that one.
            if (template.ExpressionList.Length != 1 || !template.ExpressionList.All(IsSound))
            {
                Fault(
                    "FormulaTemplate",
                    template.Id,
                    "a calculation takes two operands, Inverse takes one, and a value is a Constant or an ExternalParam with its argument"
                );
            }
        }
    }

    /// <summary>
    /// Walks the tree of a formula down to its values. A node without a calculation is a value and
    /// must have no operands. Inverse over the Constant '4' is sound; Inverse over two values is
    /// not, nor is a two-operand calculation over one. Negate is refused whatever stands below it.
    /// Constants are read in the invariant culture, so '0.5' means the same on every machine.
    /// </summary>
    private static bool IsSound(DataCenter.FormulaTemplate.ExpressionNode expression) =>
        expression.CalculationType switch
        {
            null => expression.ExpressionList.Length == 0
                && expression.ValueType switch
                {
                    EExpressionValueType.Constant => double.TryParse(
                        expression.ConstValue,
                        System.Globalization.CultureInfo.InvariantCulture,
                        out _
                    ),
                    EExpressionValueType.ExternalParam => expression.Arg is not null,
                    _ => false,
                },
            ECalculation.Negate => false,
            ECalculation.Inverse => expression.ExpressionList.Length == 1 && expression.ExpressionList.All(IsSound),
            _ => expression.ExpressionList.Length == 2 && expression.ExpressionList.All(IsSound),
        };

    private void Decorations()
    {
        var opened = tables.BuildingTemple.DataList.SelectMany(level => level.OpenDecoList).Select(open => open.OpenDecoId).ToHashSet();
        foreach (var decoration in tables.Decoration.DataList)
        {
            if (!opened.Contains(decoration.Id))
                Fault("Decoration", decoration.Id, "no level of BuildingTemple has an 'OpenDeco' for it: nobody could put it up");

            // One fault stands for the decoration, however many ages lack a row.
            if (Enum.GetValues<EAge>().Any(age => tables.DecoResource.GetDataNode(decoration.Id, ECivilizationType.Common, age) is null))
                Fault("Decoration", decoration.Id, "it needs a row in DecoResource for each age, of the civilization Common");
        }
    }

    private void Troops()
    {
        // Zero would break that division, and a negative speed would give a march a negative time.
        foreach (var soldier in tables.Soldier.DataList.Where(soldier => soldier.MoveSpeed <= 0))
            Fault("Soldier", soldier.Id, "'moveSpeed' must be above 0: the time of a march is divided by it");
    }

    private void Commanders()
    {
        foreach (var commander in tables.CommanderBasic.DataList)
        {
            // With the ids 'Ann' and 'Anna', a search for 'Ann' would also find the sounds of
            // 'Anna'. The shorter id is the one reported.
            if (tables.CommanderBasic.DataList.Any(other => other != commander && other.Id.Contains(commander.Id)))
                Fault("CommanderBasic", commander.Id, "the id is part of another commander's, and sounds are found by part of their names");

            if (
                tables.CommanderGrade.GetDataNode(commander.Rarity, 1) is null
                || tables.CommanderLevel.GetDataNode(commander.Rarity, 1) is null
            )
            {
                Fault("CommanderBasic", commander.Id, $"there is no first grade or no first level for {commander.Rarity}");
            }
        }

        // A commander needs a certain level for the next grade, while his present grade limits his level. The needed level must be within
        // that limit.
        foreach (var grades in tables.CommanderGrade.DataList.GroupBy(grade => grade.Rarity))
        {
            var levels = tables.CommanderLevel.DataList.Where(level => level.Rarity == grades.Key).ToList();
            // Ascends only reports. The comparison below still runs on rows in the wrong order, so
            // one misplaced grade can bring further faults with it.
            Ascends("CommanderGrade", grades, grade => grade.Grade, grade => grade.Id);
            Ascends("CommanderLevel", levels, level => level.Level, _ => "");
            // Pairs each grade with the one below it: grades 1, 2 and 3 give (1, 2) and (2, 3).
            // The last grade is never first in a pair, which is why it may go without a price.
            foreach (var (grade, next) in grades.Zip(grades.Skip(1)))
            {
                // The highest level open at this grade. If levels 1 to 10 need grade 1 and 11 to
                // 20 need grade 2, grade 1 ends at 10, so grade 2 may need level 10 but not 11.
                // DefaultIfEmpty makes this 0 when no level is open, where Max alone would throw.
                var highest = levels.Where(level => level.NeedGrade <= grade.Grade).Select(level => level.Level).DefaultIfEmpty().Max();
                if (next.NeedLevel > highest)
                    Fault("CommanderGrade", next.Id, $"it needs level {next.NeedLevel}, but the grade before ends at {highest}");

                if (grade.GradeUpCostNode is null)
                    Fault("CommanderGrade", grade.Id, "only the last grade has no price for the next");
            }
        }

        // GroupBy keeps the rows of a group in sheet order, which CountsFromOne depends on.
        foreach (var blessing in tables.CommanderBlessingLevel.DataList.GroupBy(level => level.BlessingId))
            CountsFromOne("CommanderBlessingLevel", blessing, level => level.Level, level => level.Id);
    }

    private void Skills()
    {
        // A skill without any level rows forms no group in the check below, so it has to be looked
        // for from the side of the skills.
        foreach (var skill in tables.CommanderSkill.DataList.Where(skill => tables.CommanderSkillLevel.GetDataNode(skill.Id, 1) is null))
            Fault("CommanderSkill", skill.Id, "the skill has no first level");

        foreach (var skill in tables.CommanderSkillLevel.DataList.GroupBy(level => level.CommanderSkillId))
            CountsFromOne("CommanderSkillLevel", skill, level => level.Level, level => level.Id);

        // Asks for as many numbers as there are rows. With rows 1, 2 and 4, the count runs to 3
        // and finds 3 missing, so a gap shows without the row 4 being looked at.
        for (var count = 1; count <= tables.CommanderSkillLevelUp.DataList.Length; count++)
        {
            if (tables.CommanderSkillLevelUpCustomLoader.GetSkillLevelUpNode(count) is null)
                Fault("CommanderSkillLevelUp", "", $"the row 'Skill_LevelUp{count}' is missing: they count from 1 without gaps");
        }
    }

    private void Map()
    {
        foreach (var gather in tables.FieldObjectGather.DataList)
        {
            if (gather.LoadSpeed is null && gather.LoadTime is null)
                Fault("FieldObjectGather", gather.Id, "'loadSpeed' or 'loadTime' must be there");

            if (gather.Id != gather.GatherObjectType.ToString())
                Fault("FieldObjectGather", gather.Id, "the id must be its type's name: both find its texts");

            if (gather.CurrencyLoad < 1)
                Fault("FieldObjectGather", gather.Id, "'currencyLoad' must be at least 1: amounts are divided by it");

            BothThemes(gather.RefNodeBy_AssetId());
        }

        foreach (
            var site in tables.FieldObjectAllianceResourceObject.DataList.Where(site =>
                site.Id != site.AllianceResourceObjectType.ToString()
            )
        )
        {
            Fault("FieldObjectAllianceResourceObject", site.Id, "the id must be its type's name: both find its texts");
        }

        foreach (var nest in tables.FieldObjectMonsterNest.DataList)
            BothThemes(nest.RefNodeBy_AssetId());

        foreach (var kind in tables.FieldObjectSize.DataList)
        {
            // The 'SubType' without a name is the fallback, and only the first such entry counts.
            // If there is none, the first condition below is already true, so the second never
            // touches null.
            var fallback = kind.SubTypeList.FirstOrDefault(type => string.IsNullOrEmpty(type.SubType));
            if (
                fallback?.GetSizeNode(EFieldObjectSizeType.Interaction) is null
                || fallback.GetSizeNode(EFieldObjectSizeType.Collision) is null
            )
            {
                Fault(
                    "FieldObjectSize",
                    kind.FieldObjectType.ToString(),
                    "one 'SubType' without a name must give Interaction and Collision"
                );
            }
        }

        CountsFromOne("RallyBasic", tables.RallyBasic.RallyReadyMinuteList, minute => minute.Order, _ => "");
    }

    private void Monsters()
    {
        // Only groups identified by their level matter here. The lookup by group and level can
        // give back one row, so when two rows share both, the other differs from the result and is
        // reported.
        foreach (var level in tables.NpcLevel.DataList.Where(level => level.RefNodeBy_GroupId()?.IdentifyByLevel == true))
        {
            if (tables.NpcLevel.GetDataNode(level.GroupId, level.Level) != level)
                Fault("NpcLevel", level.Id, $"{level.GroupId} is identified by its level, and has this one already");
        }
    }

    // Everything in a box must be something that a player can own. A box within it is owned as an item, so it is named by that item's id.
    private void Boxes()
    {
        // A null among the rewards marks an entry that could not be turned into something to own.
        foreach (var box in tables.Box.DataList.Where(box => tables.BoxCustomLoader.GetRewards(box.Id).Contains(null)))
            Fault("Box", box.Id, "it holds something that nobody can own; a box within it goes by the id of its item");

        foreach (var choice in tables.Select.DataList)
        {
            // The choices must stand in the sheet in the order in which they are shown, beginning
            // at 1.
            CountsFromOne("Select", choice.SelectDataList, one => one.DisplayOrder, _ => choice.Id);
            if (tables.SelectCustomLoader.GetRewards(choice.Id).Contains(null))
                Fault("Select", choice.Id, "it holds something that nobody can own; a box within it goes by the id of its item");
        }
    }

    // The windows for hourglasses, goods and VIP points offer only those of the player's items that ResupplyList names.
    private void Resupplies()
    {
        foreach (var need in tables.ResupplyList.DataList)
        {
            var named = need.ItemListList.Select(one => one.ItemId).ToHashSet();
            // Goes from the items to the list, so that an item added to ItemNormal is reported
            // until each need it serves names it.
            foreach (var item in tables.ItemNormal.DataList.Where(item => Serves(item, need.Id) && !named.Contains(item.Id)))
                Fault("ResupplyList", need.Id, $"an 'ItemList' must name {item.Id}: its owner could not use it there");
        }
    }

    /// <summary>
    /// The order of the cases matters. An hourglass of type All serves each need that is the name
    /// of an accelerate type, while any other hourglass serves just its own type. Hourglasses never
    /// reach the cases for VIP points and currency packs. A pack of currency serves the need whose
    /// id is that currency's id.
    /// </summary>
    private static bool Serves(DataCenter.ItemNormal.DataNode item, string need) =>
        item switch
        {
            { AccelerateInfoNode.AccelerateType: EItemAccelerateType.All } => Enum.TryParse<EItemAccelerateType>(need, out _),
            { AccelerateInfoNode: { } hourglass } => need == hourglass.AccelerateType.ToString(),
            { IsVipUp: true } => need == "Vip",
            _ => item.RewardTypeInfoNode is { StuffType: EStuffType.Currency } pack && need == pack.StuffId,
        };

    /// <summary>
    /// A row without an asset passes here. The fault names the asset and not the row that uses it,
    /// so two rows with one incomplete asset report it twice.
    /// </summary>
    private void BothThemes(DataCenter.FieldObjectAsset.DataNode? asset)
    {
        if (asset is not null && Enum.GetValues<ThemeType>().Any(theme => asset.GetObjectResourceNode(theme) is null))
            Fault("FieldObjectAsset", asset.Id, "it stands on every kind of land and needs a look for each");
    }

    /// <summary>
    /// Where runs lazily and raises 'next' once for each row, whether it fits or not. For 1, 2, 4,
    /// 5 the third row has 4 where 3 is due; it is reported and the method returns, since one gap
    /// would put the rows after it off as well. No rows at all pass.
    /// </summary>
    private void CountsFromOne<T>(string table, IEnumerable<T> rows, Func<T, int> number, Func<T, string> id)
    {
        var next = 1;
        foreach (var row in rows.Where(row => number(row) != next++))
        {
            Fault(table, id(row), "the rows count from 1 without gaps, in order");
            return;
        }
    }

    /// <summary>
    /// Gaps are allowed, equal numbers are not: 1, 3, 3 reports the second 3. Unlike CountsFromOne,
    /// it reports each pair that is out of order. It walks 'rows' twice, so they must be
    /// repeatable.
    /// </summary>
    private void Ascends<T>(string table, IEnumerable<T> rows, Func<T, int> number, Func<T, string> id)
    {
        foreach (var (_, later) in rows.Zip(rows.Skip(1)).Where(pair => number(pair.First) >= number(pair.Second)))
            Fault(table, id(later), "the rows must ascend");
    }

    /// <summary>
    /// An empty id means that the fault belongs to the sheet as a whole.
    /// </summary>
    private void Fault(string table, string id, string cause) => _faults.Add((table, id, cause));
}
