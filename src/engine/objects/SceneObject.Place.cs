using System.Numerics;

namespace Engine;

/// <summary>
/// The object's position, rotation and scale: those with `Local` are relative to its parent, the others are in the world.
/// </summary>
public sealed partial class SceneObject
{
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _toWorld = Matrix4x4.Identity;
    private bool _worldIsStale = true;

    // The components with `TracksMoves`. They are kept apart, so that moving a crowd touches little memory.
    private Component[] _moveTrackers = [];

    public Vector3 LocalPosition
    {
        get
        {
            Rect?.Settle();
            return _localPosition;
        }
        set
        {
            Rect?.Settle();
            if (_localPosition == value)
                return;
            Rect?.Shift(new Vector2(value.X - _localPosition.X, value.Y - _localPosition.Y));
            _localPosition = value;
            MarkMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            if (value == default)
                value = Quaternion.Identity;
            if (_localRotation != value)
            {
                _localRotation = value;
                MarkMoved();
            }
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            if (_localScale != value)
            {
                _localScale = value;
                MarkMoved();
            }
        }
    }

    /// <summary>Degrees about the x, y and z axes. The turn about z is applied first, then x, then y.</summary>
    public Vector3 LocalAngles
    {
        get => Geometry.Angles(_localRotation);
        set => LocalRotation = Geometry.Rotation(value);
    }

    public Vector3 Position
    {
        get => ToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Parent.FromWorld(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? _localRotation : Quaternion.Normalize(Parent.Rotation * _localRotation);
        set =>
            LocalRotation = Parent is null || value == default ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    public Vector3 Angles
    {
        get => Geometry.Angles(Rotation);
        set => Rotation = Geometry.Rotation(value);
    }

    /// <summary>
    /// The product of all scales from the root down to this object. It is exact unless an ancestor is scaled unevenly, and this object or
    /// one between them is turned.
    /// </summary>
    public Vector3 Scale
    {
        get => Parent is null ? _localScale : Parent.Scale * _localScale;
        set => LocalScale = Parent is null ? value : Divide(value, Parent.Scale);
    }

    /// <summary>The matrix that takes the object's own points to the world.</summary>
    public ref readonly Matrix4x4 ToWorld
    {
        get
        {
            if (_worldIsStale)
            {
                Rect?.Settle();
                _toWorld = Matrix4x4.CreateScale(_localScale);
                // Most objects are not turned.
                if (!_localRotation.IsIdentity)
                    _toWorld *= Matrix4x4.CreateFromQuaternion(_localRotation);
                _toWorld.Translation = _localPosition;
                if (Parent is not null)
                    _toWorld *= Parent.ToWorld;
                _worldIsStale = false;
            }
            return ref _toWorld;
        }
    }

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, ToWorld);

    public Vector3 FromWorld(Vector3 point)
    {
        if (ToWorld.IsIdentity)
            return point;
        return Matrix4x4.Invert(ToWorld, out var inverse) ? Vector3.Transform(point, inverse) : Vector3.Zero;
    }

    // Marks the world matrices of this object and of all below it as out of date. If this object's own is marked already, those below are,
    // too: reading one of them would have updated this one.
    internal void MarkMoved()
    {
        if (_worldIsStale)
            return;
        _worldIsStale = true;
        foreach (var component in _moveTrackers)
            component.OnMoved();
        foreach (var child in _children)
            child.MarkMoved();
    }

    private static Vector3 Divide(Vector3 a, Vector3 b) =>
        new(b.X == 0 ? 0 : a.X / b.X, b.Y == 0 ? 0 : a.Y / b.Y, b.Z == 0 ? 0 : a.Z / b.Z);
}
