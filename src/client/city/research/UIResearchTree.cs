namespace Verdanth;

/// <summary>The academy's researches of one tab, laid out when the tab is first seen.</summary>
public sealed class UIResearchTree : UITreeBase<UIResearchTreeItem>
{
    /// <summary>Makes the items the first time; afterwards it only brings them up to date.</summary>
    public void Show(IReadOnlyList<ResearchData> researches, Action<ResearchData> onClick)
    {
        if (Items.Count == 0)
        {
            Build([
                .. researches.Select(static one =>
                    (one.Id, one.Node.ResearchConditionList.Select(static need => need.ResearchId).ToArray())
                ),
            ]);
            foreach (var research in researches)
                Items.GetValueOrDefault(research.Id)?.SetData(research, onClick);
        }
        foreach (var item in Items.Values)
            item.Refresh();
        LightLines((from, _) => Items[from].Research.Level > 0);
    }
}
