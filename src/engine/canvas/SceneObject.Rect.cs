using System.Numerics;

namespace Engine;

/// <summary>The rectangle that an object has on a canvas.</summary>
public sealed partial class SceneObject
{
    /// <summary>Null for things of the world. What lies below a rectangle has one too.</summary>
    public LayoutRect? Rect { get; private set; }

    /// <summary>The object's rectangle, made when it has none yet.</summary>
    public LayoutRect MakeRect()
    {
        if (Rect is null)
        {
            Rect = new LayoutRect(this);
            foreach (var child in _children)
                child.MakeRect();
        }
        return Rect;
    }

    // The world matrix is stale already when a rectangle settles.
    internal void SettlePlace(Vector2 place) => _localPosition = new Vector3(place, _localPosition.Z);

    private void JoinRects()
    {
        if (Parent?.Rect is not null && Rect is null)
            MakeRect().CameWithout = true;
        Rect?.ParentChanged(resized: true);
    }
}
