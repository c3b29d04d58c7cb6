namespace NetworkMessage;

/// Where a commander is.
public enum ECommanderStateType
{
    InCity,
    InField,
}

/// A commander's place in a troop.
public enum ECommanderRoleType
{
    None,
    Main,
    Sub,
}

/// The columns of a commander's abilities.
public enum EAbilityCategory
{
    Category1,
    Category2,
    Category3,
    Category4,
    Category5,
}

/// What soldiers can do at the moment.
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

/// The kinds of soldier. EUnitAppearance counts them differently.
public enum EUnitCategory
{
    None,
    Infantry,
    Archery,
    Cavalry,
    Siege,
    Max,
}

/// How soldiers are drawn. EUnitCategory counts them differently.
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

/// Where additional units march.
public enum EExtensionUnitLocation
{
    Front,
    Back,
}

/// How a troop is arranged.
public enum ETroopFormationType
{
    Default,
    Rally,
    Scout,
    AssistCarriage,
    RaidBoss,
}

/// What awakening does to a commander's skills.
public enum ESkillAwakenType
{
    None,
    Change,
    Acquire,
}

/// The keys of the combat settings table.
public enum ECombatSetting
{
    DeathMoveSpeed,
}

/// Portraits that are more than a number.
public enum EProfileImageType : byte
{
    Default,
    Max = 201,
    Photo = 222,
}
