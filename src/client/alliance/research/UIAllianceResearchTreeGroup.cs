using DataCenter;

namespace Verdanth;

/// <summary>The tree of all alliance researches of one category. The lines to a research are lit once that research has a level.</summary>
public sealed class UIAllianceResearchTreeGroup : UITreeBase<UIAllianceResearchTreeItem>
{
    /// <summary>Shows the tree of a category. The first call creates its items, later calls only update them.</summary>
    public void Show(EAllianceResearchCategory category)
    {
        var research = AllianceManager.Instance.Research;
        if (Items.Count == 0)
        {
            var rows = DataContext.Tables.AllianceResearch.DataList.Where(row => row.Category == category);
            Build([.. rows.Select(static row => (row.Id, row.ResearchConditionList.Select(static need => need.ResearchId).ToArray()))]);
        }
        foreach (var (id, item) in Items)
            item.SetData(research.Get(id)!);
        LightLines((_, to) => research.Get(to)!.Level > 0);
    }
}
