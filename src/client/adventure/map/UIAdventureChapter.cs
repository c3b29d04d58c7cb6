using Engine;

namespace Verdanth;

/// <summary>A chapter's land, with a place for each of its areas.</summary>
public sealed class UIAdventureChapter : Component
{
    private List<UIAdventureArea> _areas = [];

    public void SetData(AdventureChapterDataExtension chapter)
    {
        for (var i = 0; i < _areas.Count; i++)
            _areas[i].SetData(chapter.GetAreaData(i + 1));
    }

    public void ForceClickArea(int areaNumber) => _areas.ElementAtOrDefault(areaNumber - 1)?.OnClicked();
}
