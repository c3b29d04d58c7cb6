namespace Verdanth;

/// <summary>The pace of somebody on foot, from 0 to 1. He sets off slowly, and slows down before he stops.</summary>
internal struct Stride
{
    private const float SettingOffSeconds = 0.6f;
    private const float SlowingDownWay = 0.5f;
    private const float Slowest = 0.15f;

    private float _pace;

    public void Stop() => _pace = 0;

    /// <summary>The pace after so many seconds more. `left` is the way to where he stops; null when he goes on from there.</summary>
    public float After(float seconds, float? left)
    {
        _pace = MathF.Min(_pace + seconds / SettingOffSeconds, 1);
        return left is { } way ? MathF.Min(_pace, MathF.Max(way / SlowingDownWay, Slowest)) : _pace;
    }
}
