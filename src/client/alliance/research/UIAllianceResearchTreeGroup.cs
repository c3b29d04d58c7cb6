using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>The alliance's researches of one category. A line is lit once the research that it leads to has a level.</summary>
public sealed class UIAllianceResearchTreeGroup : UITreeBase<UIAllianceResearchTreeItem>
{
    /// <summary>Makes the items the first time; afterwards it only brings them up to date.</summary>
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
