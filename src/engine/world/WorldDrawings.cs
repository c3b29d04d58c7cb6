using System.Numerics;

namespace Engine;

/// <summary>
/// Many upright drawings from one texture that lie near one another, drawn as one object. A map has tens of thousands of them, so they are
/// not stored here: the derived class supplies each one when it is drawn.
/// </summary>
public abstract class WorldDrawings(Texture texture) : WorldDrawn
{
    private Color _color = Color.White;
    private uint _lit;

    public Color Color
    {
        get => _color;
        set => Repaint(ref _color, value);
    }

    /// <summary>See `WorldMesh.IsMoonlit`.</summary>
    public bool IsMoonlit { get; init; }

    /// <summary>See `WorldSprite.HasPanes`.</summary>
    public bool HasPanes { get; init; }

    /// <summary>Whether the drawings are pieces of a larger one. They are then cut so that no gap shows between them.</summary>
    public bool ArePieces { get; init; }

    /// <summary>Number of drawings, including those that are hidden now.</summary>
    protected abstract int Count { get; }

    /// <summary>
    /// Gets a drawing by its number, counted from the rearmost, and the ground that it covers in the object's own space. False while the
    /// drawing is hidden.
    /// </summary>
    protected abstract bool IsShownAt(int number, out Sprite sprite, out Area ground);

    protected override (Vector3 Min, Vector3 Max) Measure()
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < Count; i++)
            if (IsShownAt(i, out _, out var ground))
                (min, max) = (Vector2.Min(min, ground.Min), Vector2.Max(max, ground.Max));
        return min.X > max.X
            ? (Owner.Position, Owner.Position)
            : (Owner.ToWorldPoint(new Vector3(min, 0)), Owner.ToWorldPoint(new Vector3(max, 0)));
    }

    protected internal override void Draw(DrawList list, in ClipSpace space)
    {
        var view = WorldView.Current;
        if (Lit != view.Light)
        {
            Lit = view.Light;
            _lit = WorldMesh.Shine(uint.MaxValue, (_color * view.Ambient.WithAlpha(1)).Packed, IsMoonlit ? view.Night : 0);
        }
        if (_lit == 0)
            return;
        var (effect, amount) = HasPanes && view.Glow > 0 ? (DrawEffect.Panes, view.Glow) : (DrawEffect.None, 0);
        ref readonly var toWorld = ref Owner.ToWorld;
        var x = space.Way(new Vector3(toWorld.M11, toWorld.M12, toWorld.M13));
        var y = space.Way(new Vector3(toWorld.M21, toWorld.M22, toWorld.M23));
        var origin = space.Point(toWorld.Translation);
        var isSoftware = Runtime.Current.Host.IsSoftware;
        for (var i = 0; i < Count; i++)
            if (IsShownAt(i, out var sprite, out var ground))
                Upright.Draw(
                    list,
                    texture,
                    x * ground.X + y * ground.Y + origin,
                    x * ground.Width,
                    y * ground.Height,
                    sprite.Uv,
                    _lit,
                    effect,
                    amount,
                    isSoftware || ArePieces ? default : sprite.Air,
                    joins: ArePieces
                );
    }
}
