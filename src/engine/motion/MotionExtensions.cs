using System.Numerics;

namespace Engine;

/// <summary>The everyday movements of scene objects. They end with the object's use.</summary>
public static class MotionExtensions
{
    public static Tween<Vector3> MoveTo(this SceneObject one, Vector3 localPosition, double seconds) =>
        Tween.Vector(one.Use, () => one.LocalPosition, value => one.LocalPosition = value, localPosition, seconds).Named(one);

    public static Tween<Vector3> ScaleTo(this SceneObject one, Vector3 scale, double seconds) =>
        Tween.Vector(one.Use, () => one.LocalScale, value => one.LocalScale = value, scale, seconds).Named(one);

    public static Tween<Vector3> ScaleTo(this SceneObject one, float scale, double seconds) =>
        one.ScaleTo(new Vector3(scale, scale, 1), seconds);
}
