using System.Numerics;

namespace Engine;

/// <summary>Movements of scene objects, which end with the object's use.</summary>
public static class MotionExtensions
{
    public static Tween<Vector3> ScaleTo(this SceneObject one, Vector3 scale, double seconds) =>
        Tween.Vector(one.Use, () => one.LocalScale, value => one.LocalScale = value, scale, seconds).Named(one);
}
