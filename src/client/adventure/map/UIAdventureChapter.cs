using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// A chapter's land, with a place for each of its areas. On a screen that is larger than its picture, the picture is stretched, and what
/// stands there moves apart.
/// </summary>
public sealed class UIAdventureChapter : Component
{
    [Required]
    private SceneObject _land = null!;

    /// <summary>What these hold keeps its size.</summary>
    private List<SceneObject> _standing = [];
    private List<UIAdventureArea> _areas = [];

    public void SetData(AdventureChapterDataExtension chapter)
    {
        for (var i = 0; i < _areas.Count; i++)
            _areas[i].SetData(chapter.GetAreaData(i + 1));
    }

    public void ForceClickArea(int areaNumber) => _areas.ElementAtOrDefault(areaNumber - 1)?.OnClicked();

    protected override void OnLateFrame()
    {
        var screen = Owner.MakeRect().Size;
        var stretch = new Vector3(Vector2.Max(Vector2.One, screen / _land.MakeRect().Size), 1);
        if (stretch == _land.LocalScale)
            return;
        var keptSize = _land.LocalScale / stretch;
        _land.LocalScale = stretch;
        foreach (var group in _standing)
        foreach (var one in group.Children)
            one.LocalScale *= keptSize;
    }
}
