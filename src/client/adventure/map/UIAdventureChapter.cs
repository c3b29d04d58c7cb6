using System.Numerics;

namespace Verdanth;

/// <summary>
/// The map of a chapter with its areas. On a screen larger than the map's image, the image is stretched, but the things on it keep their
/// size.
/// </summary>
public sealed class UIAdventureChapter : Component
{
    [Required]
    private SceneObject _land;

    // The parents of the objects that keep their size when the map is stretched.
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
