using System.Numerics;

namespace Engine;

/// The everyday movements of scene objects. They end with the object's use.
public static class MotionExtensions
{
    public static Tween<Vector3> MoveTo(this SceneObject one, Vector3 localPosition, double seconds) =>
        Tween.Vector(one.Use, () => one.LocalPosition, value => one.LocalPosition = value, localPosition, seconds).Named(one);

    public static Tween<Vector3> ScaleTo(this SceneObject one, Vector3 scale, double seconds) =>
        Tween.Vector(one.Use, () => one.LocalScale, value => one.LocalScale = value, scale, seconds).Named(one);

    public static Tween<Vector3> ScaleTo(this SceneObject one, float scale, double seconds) => one.ScaleTo(new Vector3(scale, scale, 1), seconds);

    public static Tween<Vector3> TurnTo(this SceneObject one, Vector3 localAngles, double seconds) =>
        Tween.Vector(one.Use, () => one.LocalAngles, value => one.LocalAngles = value, localAngles, seconds).Named(one);

    /// Swells by a part of the object's size and swings back to it.
    public static Tween<float> Punch(this SceneObject one, float strength, double seconds, int swings = 3)
    {
        var scale = one.LocalScale;
        return Tween.Float(one.Use, static () => 0, Swing, 1, seconds).Ease(Ease.Linear).Named(one);

        void Swing(float time) => one.LocalScale = time >= 1 ? scale
            : scale * new Vector3(Factor(time), Factor(time), 1);
        float Factor(float time) => 1 + strength * (1 - time) * MathF.Sin(time * swings * MathF.PI);
    }
}
