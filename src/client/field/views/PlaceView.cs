using System.Numerics;

namespace Verdanth;

/// <summary>Draws a nest, a resource field or a building as a single picture, as wide as the ground that it keeps free.</summary>
public abstract class PlaceView : FieldObjectStayable
{
    [Required]
    private WorldSprite _view;

    // The drawing's width, as a multiple of the width of the object's ground.
    private float _spread = 1;

    protected WorldSprite View => _view;
    protected override WorldSprite MainSprite => _view;

    /// <summary>Half the drawing's width in map units. The drawing is enlarged further when the camera moves away.</summary>
    protected float DrawnRadius { get; private set; }

    // The ground is half as deep as it is wide.
    protected override Vector2 Reach => new Vector2(DrawnRadius, DrawnRadius / 2) * Size;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        DrawnRadius = CollisionRadius * _spread;
        ShowLook();
    }

    protected void ShowLook()
    {
        _view.Sprite = FieldObjectData is { } data ? FieldSprites.Get(FieldObjectPictures.GetPath(data)) : null;
        _view.Size = new Vector2(DrawnRadius * 2, 0);
    }

    protected override void Recolor()
    {
        base.Recolor();
        if (FieldObjectData is { } data)
            _view.Banner = FieldObjectPictures.GetBannerColor(data);
    }

    /// <summary>
    /// Plays an effect over the whole object, until it is stopped or the object's drawing is removed. The effect's template must have a
    /// radius of one unit, since it is scaled to the size of the object.
    /// </summary>
    protected EffectManager.EffectItem PlayLasting(string template) =>
        EffectManager.Instance.PlayParticle(
            new EffectManager.EffectItemCreateParam
            {
                RefPath = template,
                AttachedTransform = Model,
                Looping = true,
                Duration = EffectManager.InfiniteLifeTime,
                InitialLocalScale = new Vector3(DrawnRadius, DrawnRadius, 1),
            }
        );
}
