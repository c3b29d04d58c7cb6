namespace Verdanth;

/// <summary>Plays the sounds of the interface, from the first notice at the game's start on.</summary>
public static class SoundEventContainer
{
    private sealed class State : RuntimePart
    {
        public readonly Signal<string> Due = new();
    }

    /// <summary>Raised with the id of each sound that begins.</summary>
    public static Signal<string> Due => Runtime.Part<State>().Due;

    public static void Play([RowOf(SoundManager.Ids)] string? soundId)
    {
        if (string.IsNullOrEmpty(soundId))
            return;
        Audio.Play(Audio.Find(soundId));
        Due.Raise(soundId);
    }

    /// <summary>Plays a button's click. A dimmed button always has the same sound, whatever its own is.</summary>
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
