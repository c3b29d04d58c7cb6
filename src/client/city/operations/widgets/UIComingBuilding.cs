using System.Numerics;

namespace Verdanth;

/// <summary>
/// A large picture of a building at its next level, with a small one of the present building. The parts that are new glint once.
/// </summary>
public sealed class UIComingBuilding : UIWidget
{
    private readonly AssetSlot<Sprite> _comingSprite = new(),
        _presentSprite = new();

    [Required]
    private Picture _coming,
        _present;

    // The present level's picture, and an arrow to the next level's. Hidden when both look alike.
    [Required]
    private SceneObject _way;

    // `_light` is the next level's shape in white. `_cover`, the present level's picture at the same size, hides all but the new parts.
    [Required]
    private Picture _light,
        _cover;

    [Required]
    private TweenPlayer _glints;
    private (string? Present, string? Coming) _shown;

    // Whether the building's new parts are to glint once both levels' pictures are loaded.
    private bool _isGlintDue;

    public void SetData(Building building, int nextLevel)
    {
        var age = VillageManager.MyVillageData.LatestAge.Value;
        var row = building.BasicDataNode;
        var present = UIBuildingThumbnail.PathOf(row, building.Level, age);
        var coming = UIBuildingThumbnail.PathOf(row, nextLevel, building.IsAgePromotable ? age + 1 : age);
        if (_shown == (present, coming))
            return;
        _shown = (present, coming);
        _coming.Sprite = _light.Sprite = _comingSprite.Get(coming, Use);
        _present.Sprite = _cover.Sprite = _presentSprite.Get(present, Use);
        _isGlintDue = false;
        _way.Active = present != coming;
        if (present == coming || _coming.Sprite is not { } next || _cover.Sprite is not { } now)
            return;
        var room = _coming.Rect.Local.Size / next.Size;
        var scale = Math.Min(room.X, room.Y);
        var half = new Vector2(0.5f);
        _cover.Rect.Extra = now.Size * scale;
        _cover.Rect.Offset = _coming.Rect.Offset + ((next.Pivot - half) * next.Size - (now.Pivot - half) * now.Size) * scale;
        _isGlintDue = true;
    }

    protected override void OnFrame()
    {
        if (!_isGlintDue || _coming.Sprite is not { IsThere: true } || _cover.Sprite is not { IsThere: true })
            return;
        _isGlintDue = false;
        _glints.Play();
    }
}
