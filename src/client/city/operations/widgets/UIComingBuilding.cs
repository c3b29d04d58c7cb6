using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A building as its next level will make it, large, and the present one beside it. What is new glints once.</summary>
public sealed class UIComingBuilding : UIWidget
{
    private readonly AssetSlot<Sprite> _comingSprite = new(),
        _presentSprite = new();

    [Required]
    private Picture _coming = null!,
        _present = null!;

    /// <summary>The present building and the way from it. Levels that look alike need neither.</summary>
    [Required]
    private SceneObject _way = null!;

    /// <summary>The coming building's shape as light. The present building covers it at the same size, so that only what is new shines.</summary>
    [Required]
    private Picture _light = null!,
        _cover = null!;

    [Required]
    private TweenPlayer _glints = null!;
    private (string? Present, string? Coming) _shown;

    /// <summary>It is to glint as soon as the coming building's picture has been painted.</summary>
    private bool _waits;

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
        _waits = false;
        _way.Active = present != coming;
        if (present == coming || _coming.Sprite is not { } next || _cover.Sprite is not { } now)
            return;
        var room = _coming.Rect.Local.Size / next.Size;
        var scale = Math.Min(room.X, room.Y);
        var half = new Vector2(0.5f);
        _cover.Rect.Extra = now.Size * scale;
        _cover.Rect.Offset = _coming.Rect.Offset + ((next.Pivot - half) * next.Size - (now.Pivot - half) * now.Size) * scale;
        _waits = true;
    }

    protected override void OnFrame()
    {
        if (!_waits || _coming.Sprite is not { IsThere: true } || _cover.Sprite is not { IsThere: true })
            return;
        _waits = false;
        _glints.Play();
    }
}
