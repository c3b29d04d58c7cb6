using Engine;

namespace Verdanth;

/// <summary>Makes a high building transparent while what the player has selected or is placing stands behind it.</summary>
public sealed class SeeThrough : Component
{
    // Of the building's height: what stands farther behind looks over it.
    private const float Hiding = 0.8f;

    [Required]
    private BuildingVisual _visual = null!;
    private Building? _building;
    private bool _hides;

    protected override void OnActivated() => _building = FindAbove<Building>();

    protected override void OnFrame()
    {
        var hides = HidesSelection();
        if (hides == _hides)
            return;
        _hides = hides;
        _visual.SetTransparent(hides);
    }

    private bool HidesSelection()
    {
        if (_building is null || ConstructionManager.Instance?.Tiler?.SelectedVillageObject is not { IsInvisible: false } selected)
            return false;
        var way = selected.GetWorldPosition() - _building.GetWorldPosition();
        return way.Y > 0 && way.Y < _visual.Height * Hiding && MathF.Abs(way.X) < _building.Size / 2f;
    }
}
