using Engine;

namespace Verdanth;

/// The sounds of whatever has none of its own, and how ids tell whose a sound is.
public sealed class SoundDefaultResource : AssetSingleton<SoundDefaultResource>
{
    [RowOf(SoundManager.Ids)] public string DefaultPopupOpen = "", DefaultPopupClose = "";
    [RowOf(SoundManager.Ids)] public string DefaultButtonClick = "", DefaultButtonDimmend = "";

    /// Everything that can be heard of the land; by the conditions of each.
    public Template? FieldSounds;

    /// What a sound is made of that is known by its id alone.
    public Template? BGMBase, AMBBase, SFXBase;

    /// Marks in the ids of a commander's and of soldiers' sounds, see `SoundHelper`.
    public Map<ETroopSoundCategory, string> TroopSoundIdPrefixes = [];
    public Map<EUnitSoundCategory, string> UnitSoundIdPrefixes = [];

    [RowOf(SoundManager.Ids)] public string RagePointFullSoundId = "", UnitStopSoundId = "", TroopDefeatSoundId = "";

    /// Of fights around places, and of soldiers without a sound of their own.
    [RowOf(SoundManager.Ids)] public string StayableAttackSoundId = "";

    /// Seconds that effects take to come and go with the view.
    public float SfxFadeTime = 0.4f;
}
