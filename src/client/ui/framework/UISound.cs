namespace Verdanth;

/// <summary>
/// The sounds with which a piece of interface opens and closes. An empty id means the usual sound of popups, "none" means silence.
/// </summary>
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

    /// <summary>Plays the sound in the next frame. Of several calls in one frame only the last counts.</summary>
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
