using Engine;

namespace Verdanth;

/// <summary>The sounds of whatever has none of its own, and how ids tell whose a sound is.</summary>
public sealed class SoundDefaultResource : AssetSingleton<SoundDefaultResource>
{
    [RowOf(SoundManager.Ids)]
    public string DefaultPopupOpen = "",
        DefaultPopupClose = "";

    [RowOf(SoundManager.Ids)]
    public string DefaultButtonClick = "",
        DefaultButtonDimmend = "";

    /// <summary>Everything that can be heard of the land; by the conditions of each.</summary>
    public Template? FieldSounds;

    /// <summary>What a sound is made of that is known by its id alone.</summary>
    public Template? BGMBase,
        AMBBase,
        SFXBase;

    /// <summary>Marks in the ids of a commander's and of soldiers' sounds, see `SoundHelper`.</summary>
    public Map<ETroopSoundCategory, string> TroopSoundIdPrefixes = [];
    public Map<EUnitSoundCategory, string> UnitSoundIdPrefixes = [];

    [RowOf(SoundManager.Ids)]
    public string RagePointFullSoundId = "",
        UnitStopSoundId = "",
        TroopDefeatSoundId = "";

    /// <summary>Of fights around places, and of soldiers without a sound of their own.</summary>
    [RowOf(SoundManager.Ids)]
    public string StayableAttackSoundId = "";

    /// <summary>Seconds that effects take to come and go with the view.</summary>
    public float SfxFadeTime = 0.4f;

    /// <summary>How the ids of spoken sounds begin.</summary>
    public List<string> VoiceSoundIdPrefixes { get; private set; } = [];

    /// <summary>What is heard of a city while it is in view.</summary>
    public Template? VillageSoundVolume { get; private set; }
}
