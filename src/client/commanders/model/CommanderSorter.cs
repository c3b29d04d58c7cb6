/*
 * Orders commanders for a list by the property given to the constructor, and falls back to
 * `DisplayOrder` when that gives no difference.
 */
namespace Verdanth;

/// <summary>Sorts commanders by one property, the highest first, but names from A to Z. Equal ones follow their `DisplayOrder`.</summary>
public sealed class CommanderSorter(CommanderSorter.ECommanderSortType sortOp) : IComparer<CommanderData>
{
    public enum ECommanderSortType
    {
        None,
        Rarity,
        Grade,
        Level,
        Name,
        GodPower,
    }

    public int Compare(CommanderData? x, CommanderData? y)
    {
        // With a null on either side the property is skipped, and the null counts as
        // `DisplayOrder` 0.
        var order = x is null || y is null ? 0 : CompareByKey(x, y);
        return order != 0 ? order : (x?.DisplayOrder ?? 0).CompareTo(y?.DisplayOrder ?? 0);
    }

    /// <summary>
    /// Swapping y and x puts high values first: grades 5 and 3 give 3 - 5 = -2, so x comes first.
    /// `None` gives 0, which leaves only `DisplayOrder`.
    /// </summary>
    private int CompareByKey(CommanderData x, CommanderData y) =>
        sortOp switch
        {
            ECommanderSortType.Rarity => y.RarityType - x.RarityType,
            ECommanderSortType.Grade => y.Grade - x.Grade,
            ECommanderSortType.Level => y.Level - x.Level,
            ECommanderSortType.Name => string.Compare(x.Name, y.Name, StringComparison.CurrentCulture),
            ECommanderSortType.GodPower => y.GetTotalGodPower().CompareTo(x.GetTotalGodPower()),
            _ => 0,
        };
}
