using System.Numerics;

namespace Verdanth;

/// <summary>An effect that plays once and then returns to its pool, such as dust or sparks.</summary>
public sealed class ShortEffect : Component, IPooled
{
    [Required]
    public float Seconds;

    // The pictures of the effect's animation, if it has one.
    private List<Sprite> _pictures = [];
    private FlipBook? _book;

    public static void Play(string? template, Vector3 place, float size)
    {
        if (string.IsNullOrEmpty(template) || VillageManager.Instance.EffectsRoot is not { } root)
            return;
        if (ObjectPool.Take(template, root, place) is not { } effect)
            return;
        effect.LocalScale = new Vector3(size, size, 1);
    }

    public void OnReused()
    {
        if (_book is not null)
            _book.IsPaused = false;
        _book?.Show(_pictures, anew: true);
        Run(async token =>
        {
            await Wait.Seconds(Seconds, token);
            ObjectPool.Keep(Owner);
        });
    }

    public void OnReturn() { }
}
