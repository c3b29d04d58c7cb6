using Engine;

namespace Verdanth;

/// Says which sound of the interface is due. Whoever plays sounds listens to `Due`.
public static class SoundEventContainer
{
    private sealed class State : RuntimePart
    {
        public readonly Signal<string> Due = new();
    }

    /// With the sound's id.
    public static Signal<string> Due => Runtime.Part<State>().Due;

    public static void Play([RowOf(SoundManager.Ids)] string? soundId)
    {
        if (!string.IsNullOrEmpty(soundId)) Due.Raise(soundId);
    }

    /// A dimmed button has one sound, whatever its own is.
    public static void OnButtonClicked(EUIButtonState state, string? soundId)
    {
        var usual = SoundDefaultResource.Instance;
        Play(state == EUIButtonState.Dimmed ? usual?.DefaultButtonDimmend : string.IsNullOrEmpty(soundId) ? usual?.DefaultButtonClick : soundId);
    }

    internal static void PlayPopup(UISound.SoundType type, string soundId)
    {
        var usual = SoundDefaultResource.Instance;
        Play(soundId.Length > 0 ? soundId : type == UISound.SoundType.Open ? usual?.DefaultPopupOpen : usual?.DefaultPopupClose);
    }
}
