namespace Verdanth;

public enum ESoundType { BGM, Ambience, SFX }

/// `Main` sounds alone, any number of `Sub` beside it.
public enum EAmbienceType { Main, Sub }

/// Sounds of a troop's commander.
public enum ETroopSoundCategory { StartSkill, Selection, StartMarch, RageFull }

/// Sounds of a troop's soldiers.
public enum EUnitSoundCategory { March, Attack, Stop, DefeatMove, Defeat }
