using System.Numerics;

namespace Verdanth;

/// <summary>
/// Keeps this part of the main screen right below `_other`, although the two lie in different groups. This part glides when the height of
/// `_other` changes.
/// </summary>
public sealed class StandsBelow : Component
{
    private const double GlideSeconds = 0.25;

    [Required]
    private SceneObject _other;
    private readonly TweenSlot _glide = new();
    private Vector2? _place;
    private float _height;

    protected override void OnFrame()
    {
        var height = _other.MakeRect().Height;
        if (height != _height)
            GlideBelow(height);
    }

    // A method of its own: what the closures below capture would otherwise be allocated in each frame.
    private void GlideBelow(float height)
    {
        _height = height;
        var rect = Owner.MakeRect();
        var place = _place ??= rect.Offset;
        _glide.Start(() =>
            Tween.Vector(Use, () => rect.Offset, offset => rect.Offset = offset, place - new Vector2(0, height), GlideSeconds)
        );
    }
}
