namespace Verdanth;

/// <summary>
/// The sounds of buttons, popups and soldiers that have none of their own, and the prefixes that tell what the id of a sound is for.
/// </summary>
public sealed class SoundDefaultResource : AssetSingleton<SoundDefaultResource>
{
    [RowOf(SoundManager.Ids)]
    public string DefaultPopupOpen = "",
        DefaultPopupClose = "";

    [RowOf(SoundManager.Ids)]
    public string DefaultButtonClick = "",
        DefaultButtonDimmend = "";

    /// <summary>Holds the music and the ambience of the main screen, each with the conditions under which it plays.</summary>
    public Template? FieldSounds;

    /// <summary>The templates for music, ambience and effects that are played by their id alone.</summary>
    public Template? BGMBase,
        AMBBase,
        SFXBase;

    /// <summary>Prefixes in the ids of a commander's and of soldiers' sounds, see `SoundHelper`.</summary>
    public Map<ETroopSoundCategory, string> TroopSoundIdPrefixes = [];
    public Map<EUnitSoundCategory, string> UnitSoundIdPrefixes = [];

    [RowOf(SoundManager.Ids)]
    public string RagePointFullSoundId = "",
        UnitStopSoundId = "",
        TroopDefeatSoundId = "";

    /// <summary>The attack sound of places, and of troops whose soldiers have none of their own.</summary>
    [RowOf(SoundManager.Ids)]
    public string StayableAttackSoundId = "";

    /// <summary>Seconds in which effects fade in and out as their source comes into view or leaves it.</summary>
    public float SfxFadeTime = 0.4f;

    /// <summary>The prefixes of the ids of spoken sounds.</summary>
    public List<string> VoiceSoundIdPrefixes { get; private set; } = [];

    /// <summary>Holds the sounds of a city, which play while the city is in view.</summary>
    public Template? VillageSoundVolume { get; private set; }
}
