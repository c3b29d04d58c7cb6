using DataCenter;

namespace Verdanth;

// Decorations that the temple's latest upgrades have opened, and that the player has not seen in the menu of buildings yet.
public sealed partial class VillageManager
{
    /// <summary>Template ids of the newly opened decorations. They bear a badge until the menu of buildings is closed.</summary>
    public List<int> DecoReddotDatas { get; } = [];

    public void OnClosedConstructionPopup()
    {
        if (DecoReddotDatas.Count == 0)
            return;
        DecoReddotDatas.Clear();
        ReddotManager.Instance.Refresh(ReddotTagHelper.ConstructionReddotTag);
    }

    // Gives a badge to decorations that the temple's upgrades have opened during an absence; on a device without a stored level, to those
    // of level 1.
    private void OnMyTempleInitialized(FieldObjectCity city)
    {
        var known = OrvekPlayerPrefs.GetIntUnique(OrvekPlayerPrefsKey.LastTempleLevel);
        if (known == city.TempleLevel)
            return;
        MarkOpenedDecorations(known, known == 0 ? 1 : city.TempleLevel);
        if (known > 0 && known < city.TempleLevel)
            TutorialManager.Instance.TempleReachedWhileAway = city.TempleLevel;
        else
            OrvekPlayerPrefs.SetIntUnique(OrvekPlayerPrefsKey.LastTempleLevel, city.TempleLevel);
    }

    private void MarkOpenedDecorations(int above, int upTo)
    {
        if (!AreDecorationsOpen)
            return;
        var rows = DataContext.Tables.BuildingTemple.DataList;
        var known = rows.Where(row => row.Level <= above)
            .SelectMany(static row => row.OpenDecoList)
            .Select(static one => one.OpenDecoId)
            .ToHashSet();
        foreach (var opened in rows.Where(row => row.Level > above && row.Level <= upTo).SelectMany(static row => row.OpenDecoList))
            if (
                known.Add(opened.OpenDecoId)
                && DataContext.Tables.Decoration.GetDataNode(opened.OpenDecoId) is { } row
                && !DecoReddotDatas.Contains(row.TemplateId)
            )
                DecoReddotDatas.Add(row.TemplateId);
        ReddotManager.Instance.Refresh(ReddotTagHelper.ConstructionReddotTag);
    }
}
