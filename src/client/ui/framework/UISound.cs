using Engine;

namespace Verdanth;

/// <summary>The sounds of opening and closing; empty ones are those of every popup, and what is not listed is silent.</summary>
public sealed class UISound : Component
{
    public enum SoundType
    {
        None,
        Open,
        Close,
    }

    private Map<SoundType, string> UISounds = new() { [SoundType.Open] = "", [SoundType.Close] = "" };
    private SoundType _reserved;

    /// <summary>In the next frame; of several in one frame only the last.</summary>
    public void Play(SoundType type)
    {
        if (_reserved == SoundType.None)
            FrameLoop.Post(PlayReserved);
        _reserved = type;
    }

    private void PlayReserved()
    {
        var type = _reserved;
        _reserved = SoundType.None;
        if (UISounds.TryGetValue(type, out var soundId))
            SoundEventContainer.PlayPopup(type, soundId);
    }
}
