using Engine;

namespace Verdanth;

/// <summary>The sounds of the interface, from the first notice of the start on.</summary>
public static class SoundEventContainer
{
    private sealed class State : RuntimePart
    {
        public readonly Signal<string> Due = new();
    }

    /// <summary>Tells the id of each sound that begins.</summary>
    public static Signal<string> Due => Runtime.Part<State>().Due;

    public static void Play([RowOf(SoundManager.Ids)] string? soundId)
    {
        if (string.IsNullOrEmpty(soundId))
            return;
        Audio.Play(Audio.Find(soundId));
        Due.Raise(soundId);
    }

    /// <summary>A dimmed button has one sound, whatever its own is.</summary>
    public static void OnButtonClicked(EUIButtonState state, string? soundId)
    {
        var usual = SoundDefaultResource.Instance;
        var click = string.IsNullOrEmpty(soundId) ? usual?.DefaultButtonClick : soundId;
        Play(state == EUIButtonState.Dimmed ? usual?.DefaultButtonDimmend : click);
    }

    internal static void PlayPopup(UISound.SoundType type, string soundId)
    {
        var usual = SoundDefaultResource.Instance;
        var fallback = type == UISound.SoundType.Open ? usual?.DefaultPopupOpen : usual?.DefaultPopupClose;
        Play(soundId.Length > 0 ? soundId : fallback);
    }
}
