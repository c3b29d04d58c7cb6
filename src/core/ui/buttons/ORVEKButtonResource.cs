namespace Verdanth;

/// <summary>How buttons move when they are pressed and let go.</summary>
public sealed class ORVEKButtonResource : AssetSingleton<ORVEKButtonResource>
{
    [Inline]
    public sealed class DefaultTweenInfo
    {
        public Curve? Curve;
        public float Duration = 0.1f,
            Delay,
            Scale = 1.1f;
    }

    private static readonly DefaultTweenInfo Pressed = new() { Scale = 0.96f };
    private static readonly DefaultTweenInfo Released = new() { Scale = 1 };

    public DefaultTweenInfo BeginInfo = new(),
        EndInfo = new();

    // Until the settings are loaded, buttons use the default values above.
    internal static DefaultTweenInfo Begin => TryGetInstance(out var resource) ? resource.BeginInfo : Pressed;
    internal static DefaultTweenInfo End => TryGetInstance(out var resource) ? resource.EndInfo : Released;
}
