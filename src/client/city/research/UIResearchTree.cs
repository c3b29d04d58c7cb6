namespace Verdanth;

/// <summary>The tree of researches on one tab of the academy's window.</summary>
public sealed class UIResearchTree : UITreeBase<UIResearchTreeItem>
{
    /// <summary>Shows the researches: the first time it creates their items, afterwards it only updates them.</summary>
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
