using System.Numerics;

namespace Engine;

/// <summary>Tweens of scene objects. They end when the object goes back to its pool or is destroyed.</summary>
public static class MotionExtensions
{
    public static Tween<Vector3> ScaleTo(this SceneObject one, Vector3 scale, double seconds) =>
        Tween.Vector(one.Use, () => one.LocalScale, value => one.LocalScale = value, scale, seconds).Named(one);
}
