namespace NetworkMessage;

/// <summary>Where a commander is.</summary>
public enum ECommanderStateType
{
    InCity,
    InField,
}

/// <summary>A commander's place in a troop.</summary>
public enum ECommanderRoleType
{
    None,
    Main,
    Sub,
}

/// <summary>The columns of a commander's abilities.</summary>
public enum EAbilityCategory
{
    Category1,
    Category2,
    Category3,
    Category4,
    Category5,
}

/// <summary>What soldiers can do at the moment.</summary>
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

/// <summary>The kinds of soldier. EUnitAppearance counts them differently.</summary>
public enum EUnitCategory
{
    None,
    Infantry,
    Archery,
    Cavalry,
    Siege,
    Max,
}

/// <summary>How soldiers are drawn. EUnitCategory counts them differently.</summary>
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

/// <summary>Where additional units march.</summary>
public enum EExtensionUnitLocation
{
    Front,
    Back,
}

/// <summary>How a troop is arranged.</summary>
public enum ETroopFormationType
{
    Default,
    Rally,
    Scout,
    AssistCarriage,
    RaidBoss,
}

/// <summary>What awakening does to a commander's skills.</summary>
public enum ESkillAwakenType
{
    None,
    Change,
    Acquire,
}

/// <summary>The keys of the combat settings table.</summary>
public enum ECombatSetting
{
    DeathMoveSpeed,
}

/// <summary>Portraits that are more than a number.</summary>
public enum EProfileImageType : byte
{
    Default,
    Max = 201,
    Photo = 222,
}
