namespace Verdanth;

/// <summary>How fast a person walks, as a fraction of the full speed (0 to 1): slowly after setting off and before a stop.</summary>
internal struct Stride
{
    private const float SettingOffSeconds = 0.6f;
    private const float SlowingDownDistance = 0.5f;
    private const float LeastPace = 0.15f;

    private float _pace;

    public void Stop() => _pace = 0;

    /// <summary>
    /// Returns the speed after `seconds` more. `left` is the distance to the next goal; null when the person does not stop there.
    /// </summary>
    public float After(float seconds, float? left)
    {
        _pace = MathF.Min(_pace + seconds / SettingOffSeconds, 1);
        return left is { } way ? MathF.Min(_pace, MathF.Max(way / SlowingDownDistance, LeastPace)) : _pace;
    }
}
