namespace Verdanth;

/// Plays the sounds of the interface by their ids.
public static class SoundEventContainer
{
    public static void Play(string soundId) { }

    public static void OnButtonClicked(EUIButtonState state, string? soundId) { }

    internal static void PlayPopup(UISound.SoundType type, string soundId) { }
}
