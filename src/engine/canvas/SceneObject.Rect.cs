using System.Numerics;

namespace Engine;

/// <summary>The rectangle that an object has on a canvas.</summary>
public sealed partial class SceneObject
{
    /// <summary>Null for objects in the world. All objects below a rectangle have one too.</summary>
    public LayoutRect? Rect { get; private set; }

    /// <summary>Returns the object's rectangle, and makes one if there is none.</summary>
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

    // Sets the position without marking the world matrix as outdated: it already is when a rectangle settles.
    internal void SettlePlace(Vector2 place) => _localPosition = new Vector3(place, _localPosition.Z);

    private void JoinRects()
    {
        if (Parent?.Rect is not null && Rect is null)
            MakeRect().CameWithout = true;
        Rect?.ParentChanged(resized: true);
    }
}
