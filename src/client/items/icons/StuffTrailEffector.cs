using System.Numerics;

namespace Verdanth;

/// <summary>Lets a stuff icon fly: it rises a little, and then moves to its target while it becomes smaller.</summary>
public sealed class StuffTrailEffector : Component
{
    private float _seconds = 0.9f;

    // How high the icon rises first, in canvas units.
    private float _rise = 70;
    private float _scaleAtEnd = 0.45f;

    // The target when `Play` is given none.
    private ETrailTarget _trailTargetType = ETrailTarget.Inventory;

    /// <summary>Ends when the icon has arrived or is gone, or at once when it has no target.</summary>
    public async Task Play(SceneObject? target = null)
    {
        target ??= TrailEffectManager.Instance.FindTarget(_trailTargetType);
        if (!target.IsAlive() || Owner.Parent?.Rect is not { } layer)
            return;
        var rect = Owner.MakeRect();
        var start = rect.Offset;
        var over = start + new Vector2(0, _rise);
        var end = layer.FromScreen(TrailEffectManager.PlaceOf(target));
        var size = Owner.LocalScale.X;
        await Tween.Float(Use, static () => 0, Move, 1, _seconds).Ease(Ease.InOutSine).Ended;

        void Move(float part)
        {
            rect.Offset = TrailEffectManager.Bend(start, over, end, part);
            Owner.LocalScale = new Vector3(new Vector2(size * float.Lerp(1, _scaleAtEnd, part * part)), 1);
        }
    }
}
