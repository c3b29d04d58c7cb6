using System.Numerics;

namespace Verdanth;

/// <summary>One number over a fight: a sign and digits that swell, rise and fade.</summary>
public sealed class WorldSpaceDamageText : Component
{
    private const int PlusIndex = 10;
    private const int MinusIndex = 11;

    // The fraction of the number's life after which the number begins to fade.
    private const float FadeFrom = 0.7f;

    // Stretches the number upwards, since the camera's tilt makes everything on the ground this much lower.
    private const float TiltStretch = 1.15f;

    // The pooled number keeps its glyphs from one use to the next.
    private readonly List<WorldSprite> _glyphs = [];
    private DamageTextResource.Look _look = null!;
    private Vector2 _from;
    private Color _color;
    private int _side;

    /// <summary>The count of glyphs, with the sign.</summary>
    public int Length { get; private set; }

    public void SetText(long amount, DamageTextResource.Look look, Color color)
    {
        (_look, _color) = (look, color);
        Span<char> digits = stackalloc char[20];
        Math.Max(0, amount).TryFormat(digits, out var count);
        Length = count + 1;
        ShowGlyph(0, look.IsDamage ? MinusIndex : PlusIndex);
        for (var i = 0; i < count; i++)
            ShowGlyph(i + 1, digits[i] - '0');
        for (var i = Length; i < _glyphs.Count; i++)
            _glyphs[i].Sprite = null;
    }

    /// <summary>
    /// Sets the position on the map from which the number rises. `side` is 1 when the enemies are on the left, -1 when they are on the
    /// right.
    /// </summary>
    public void Place(Vector2 place, int side) => (_from, _side) = (place, side);

    /// <summary>
    /// Moves, scales and fades the number. `progress` is the fraction of its life that is over, from 0 to 1. The number's size follows
    /// `textFactor`, and not the figures' `zoomFactor`: when the camera comes near, figures grow more on the screen than numbers.
    /// </summary>
    public void UpdateTime(float progress, float zoomFactor, float textFactor)
    {
        var swell = MathF.Max(0, MathF.Sin(2 * MathF.PI * progress));
        var scale = (1 + swell * _look.ScalePower) * _look.DefaultScale * textFactor;
        var risen = 1 - (1 - progress) * (1 - progress);
        Owner.LocalScale = new Vector3(scale, scale * TiltStretch, 1);
        var way = new Vector2(_look.Drift, _look.Rise) * risen;
        Owner.LocalPosition = new Vector3(_from + way * new Vector2(_side, 1) * zoomFactor, 0);
        var color = _color.WithAlpha(MathF.Min(1, (1 - progress) / (1 - FadeFrom)));
        for (var i = 0; i < Length; i++)
            _glyphs[i].Color = color;
    }

    private void ShowGlyph(int slot, int index)
    {
        var settings = DamageTextResource.Instance;
        if (slot == _glyphs.Count)
            _glyphs.Add(new SceneObject("Glyph", Owner).Add(new WorldSprite { IsLit = false }));
        _glyphs[slot].Sprite = settings.NumberSprites[index];
        _glyphs[slot].Owner.LocalPosition = new Vector3(settings.Spacing * (slot - (Length - 1) / 2f), 0, 0);
    }
}
