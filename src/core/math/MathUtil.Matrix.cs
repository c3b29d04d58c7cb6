/*
 * Works in the row-vector layout of `System.Numerics`: the first three rows hold the scaled axes,
 * the fourth the position. `GetTransformMatrix` composes such a matrix, the getters read its parts
 * back, and `FromMatrix` hands those parts to a scene object. A negative scale does not survive
 * the round trip, because scale is read as a length.
 */
using System.Numerics;

namespace Verdanth;

/// <summary>Builds transform matrices (scale first, then rotation, then position) and takes them apart.</summary>
public static partial class MathUtil
{
    public static Matrix4x4 GetTransformMatrix(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        // The left factor applies first, so the scale acts along the object's own axes; swapped,
        // an uneven scale would skew rotated objects.
        var matrix = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(rotation);
        matrix.Translation = position;
        return matrix;
    }

    [Listed]
    public static Vector3 GetAddLocalPos(Vector3 position, Quaternion rotation, Vector3 scale, Vector3 localPos) =>
        GetAddLocalPos(GetTransformMatrix(position, rotation, scale), localPos);

    /// <summary>
    /// With position (10, 0, 0), no rotation and scale 2, the local point (1, 0, 0) lands on (12,
    /// 0, 0).
    /// </summary>
    public static Vector3 GetAddLocalPos(Matrix4x4 matrix, Vector3 localPos) => Vector3.Transform(localPos, matrix);

    public static Vector3 GetPosition(Matrix4x4 matrix) => matrix.Translation;

    /// <summary>Returns the rotation that looks along the matrix's z axis, with its y axis up.</summary>
    public static Quaternion GetRotation(Matrix4x4 matrix)
    {
        var forward = Geometry.Direction(new Vector3(matrix.M31, matrix.M32, matrix.M33));
        var right = Geometry.Direction(Vector3.Cross(new Vector3(matrix.M21, matrix.M22, matrix.M23), forward));
        // The cross product is zero when the y and z axes are parallel or one is missing, which
        // leaves no rotation to derive.
        if (forward == Vector3.Zero || right == Vector3.Zero)
            return Quaternion.Identity;
        // Recomputed instead of read from the matrix, so that the three axes are perpendicular
        // even if the matrix is skewed.
        var up = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(
            new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1)
        );
    }

    public static Vector3 GetScale(Matrix4x4 matrix) =>
        new(
            new Vector4(matrix.M11, matrix.M12, matrix.M13, matrix.M14).Length(),
            new Vector4(matrix.M21, matrix.M22, matrix.M23, matrix.M24).Length(),
            new Vector4(matrix.M31, matrix.M32, matrix.M33, matrix.M34).Length()
        );

    [Listed]
    public static void FromMatrix(SceneObject target, Matrix4x4 matrix)
    {
        target.Position = GetPosition(matrix);
        target.Rotation = GetRotation(matrix);
        target.LocalScale = GetScale(matrix);
    }
}
