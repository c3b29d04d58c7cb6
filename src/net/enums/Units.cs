namespace NetworkMessage;

/// <summary>Whether a commander is in the city or on the map.</summary>
public enum ECommanderStateType
{
    InCity,
    InField,
}

/// <summary>Whether a commander leads a troop or is its second.</summary>
public enum ECommanderRoleType
{
    None,
    Main,
    Sub,
}

/// <summary>The groups into which a commander's abilities are divided.</summary>
public enum EAbilityCategory
{
    Category1,
    Category2,
    Category3,
    Category4,
    Category5,
}

/// <summary>The health of soldiers, and whether they are being trained to a higher tier.</summary>
public enum ESoldierState
{
    Alive,
    SligntDamaged,
    HeavyDamaged,
    Recover,
    Dead,
    Upgrading,
    Max,
}

/// <summary>The kinds of soldier. The numbers differ from those of `EUnitAppearance`.</summary>
public enum EUnitCategory
{
    None,
    Infantry,
    Archery,
    Cavalry,
    Siege,
    Max,
}

/// <summary>The kinds of figure that soldiers are drawn with. The numbers differ from those of `EUnitCategory`.</summary>
public enum EUnitAppearance
{
    Common,
    Infantry,
    Cavalry,
    Archery,
    Siege,
    HugeMonster,
    SingleMonster,
    RaidBoss,
    Count,
}

/// <summary>Whether additional units march before or behind a troop.</summary>
public enum EExtensionUnitLocation
{
    Front,
    Back,
}

/// <summary>The arrangements of a troop's figures.</summary>
public enum ETroopFormationType
{
    Default,
    Rally,
    Scout,
    AssistCarriage,
    RaidBoss,
}

/// <summary>How awakening a commander changes the skills: one is replaced, or one is added.</summary>
public enum ESkillAwakenType
{
    None,
    Change,
    Acquire,
}

/// <summary>The ids of the rows in the table of combat settings.</summary>
public enum ECombatSetting
{
    DeathMoveSpeed,
}

/// <summary>Numbers of portraits with a special meaning.</summary>
public enum EProfileImageType : byte
{
    Default,
    Max = 201,
    Photo = 222,
}
