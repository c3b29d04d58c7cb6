using Engine;

namespace Verdanth;

/// <summary>The sounds of opening and closing; without one it is that of every popup. "none" is none.</summary>
public sealed class UISound : Component
{
    public enum SoundType
    {
        None,
        Open,
        Close,
    }

    private const string Silence = "none";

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
        var soundId = UISounds.Get(type) ?? "";
        if (soundId != Silence)
            SoundEventContainer.PlayPopup(type, soundId);
    }
}
