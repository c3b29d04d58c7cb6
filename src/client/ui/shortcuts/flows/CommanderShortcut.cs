using static Verdanth.CommanderSorter;
using static Verdanth.ShortcutManager;

namespace Verdanth;

/// <summary>The shortcut that leads to the best commander who can still grow in a given way.</summary>
public static class CommanderShortcut
{
    public enum EShortcutCommanderSceneSelectType
    {
        LevelUp,
        GradeUp,
        SkillLevelUp,
        BlessingLevelUp,
        AbilityUp,
    }

    private const int NoThreshold = 100;

    /// <summary>
    /// Returns the best commander who can still grow in that way; null when there is none. `threshold` is the level or grade that the
    /// commander must not have reached. For a higher grade, those come first who have the level for it, and for a higher level those who have
    /// the grade for it.
    /// </summary>
    public static CommanderData? Find(EShortcutCommanderSceneSelectType way, ERarityType? rarity, int threshold)
    {
        var order = way == EShortcutCommanderSceneSelectType.LevelUp ? ECommanderSortType.Level : ECommanderSortType.Rarity;
        var growing = CommanderManager
            .Instance.CommanderList.Order(new CommanderSorter(order))
            .Where(commander => commander.RarityType == (rarity ?? commander.RarityType) && CanGrow(commander))
            .ToList();
        var ready = way switch
        {
            EShortcutCommanderSceneSelectType.GradeUp => growing.Find(static one => one.CanUpgradeNextGrade()),
            EShortcutCommanderSceneSelectType.LevelUp => growing.Find(static one => !one.IsMaxLevelByGrade()),
            _ => null,
        };
        return ready ?? growing.FirstOrDefault();

        bool CanGrow(CommanderData commander) =>
            way switch
            {
                EShortcutCommanderSceneSelectType.LevelUp => commander.Level < threshold && !commander.IsMaxLevel(),
                EShortcutCommanderSceneSelectType.GradeUp => commander.Grade < threshold && !commander.IsMaxGrade(),
                EShortcutCommanderSceneSelectType.SkillLevelUp => commander.IsPossibleSkillLevelUp(),
                EShortcutCommanderSceneSelectType.BlessingLevelUp => commander.HasPossibleBlessingLevelUp(),
                _ => commander.GetAvailableAbilityPoint() >= 1,
            };
    }

    internal static async Task Run(ShortcutItem item, CancellationToken token)
    {
        if (item.Read<EShortcutCommanderSceneSelectType>(0) is not { } way)
            return;
        var rarity = item.Param(1).Length > 0 ? item.Read<ERarityType>(1) : null;
        if (rarity is null && item.Param(1).Length > 0)
            return;
        var threshold = NoThreshold;
        if (item.Param(2).Length > 0 && !int.TryParse(item.Param(2), out threshold))
        {
            Log.Error($"The shortcut {item.Command} needs a number, not '{item.Param(2)}'");
            return;
        }
        var commander = Find(way, rarity, threshold);
        await UISceneManager.Instance.OpenScene("CommanderScene", HandOver).WaitAsync(token);
        if (commander is null)
            UIToastManager.Instance.ShowToast("Fail_CommanderNotGrowth");
        ShortcutManager.Instance.HighlightGuide(item.GuideTargetId);

        void HandOver(UIBase scene)
        {
            if (commander is not null)
                (scene as UICommanderBaseScene)?.SetCommanderData(commander);
        }
    }
}
