using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>On a stuff icon that was made to fly: it jumps up where it is, and then goes to its target, becoming smaller.</summary>
public sealed class StuffTrailEffector : Component
{
    private float _seconds = 0.9f;

    /// <summary>How high it rises before it sets out, in units of the canvas.</summary>
    private float _rise = 70;
    private float _scaleAtEnd = 0.45f;

    /// <summary>Where it goes unless `Play` is told otherwise.</summary>
    private ETrailTarget _trailTargetType = ETrailTarget.Inventory;

    /// <summary>Ends when it has arrived, when it is gone, or at once when there is nowhere to go.</summary>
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
