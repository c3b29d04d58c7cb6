using System.Numerics;

namespace Engine;

/// <summary>
/// Plays a film on its object's picture. Nothing here can decode one yet: every film is over as soon as it begins, and whoever waits for
/// its end goes on.
/// </summary>
public sealed class VideoPlayer : Component
{
    /// <summary>The film's file.</summary>
    public string Url { get; set; } = "";

    public bool IsPrepared { get; private set; }
    public bool IsPlaying { get; private set; }

    /// <summary>Seconds.</summary>
    public double Time => 0;
    public double Length => 0;

    /// <summary>In pixels.</summary>
    public Vector2 Size { get; } = new(1280, 720);

    public void Prepare() => IsPrepared = true;

    public void Play() => IsPlaying = true;

    public void Stop()
    {
        IsPlaying = IsPrepared = false;
        Url = "";
    }
}
