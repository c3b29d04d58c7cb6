namespace Verdanth;

public enum ESoundType
{
    BGM,
    Ambience,
    SFX,
}

/// <summary>Only one `Main` ambience plays at a time, and any number of `Sub` ones beside it.</summary>
public enum EAmbienceType
{
    Main,
    Sub,
}

/// <summary>Sounds of a troop's commander.</summary>
public enum ETroopSoundCategory
{
    StartSkill,
    Selection,
    StartMarch,
    RageFull,
}

/// <summary>Sounds of a troop's soldiers.</summary>
public enum EUnitSoundCategory
{
    March,
    Attack,
    Stop,
    DefeatMove,
    Defeat,
}
