using System.Numerics;

namespace Verdanth;

/// <summary>A drawing on the ground with a radius of 1 map unit. It can be scaled and coloured, and plays an animation.</summary>
public sealed class GroundMark : Component
{
    [Below]
    private List<WorldSprite> _sprites = [];

    [Below]
    private List<TweenPlayer> _movements = [];

    public void Play(Color color)
    {
        Owner.Active = true;
        foreach (var sprite in _sprites)
            sprite.Color = color;
        foreach (var movement in _movements)
            movement.Play().Forget();
    }

    public void Place(Vector2 place, float radius)
    {
        Owner.Position = new Vector3(place, 0);
        Owner.LocalScale = new Vector3(radius, radius, 1);
    }

    public void Stop()
    {
        foreach (var movement in _movements)
            movement.Stop();
        Owner.Active = false;
    }
}
