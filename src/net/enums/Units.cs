namespace NetworkMessage;

public enum ECommanderStateType
{
    InCity,
    InField,
}

public enum ECommanderRoleType
{
    None,
    Main,
    Sub,
}

public enum EAbilityCategory
{
    Category1,
    Category2,
    Category3,
    Category4,
    Category5,
}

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

public enum EUnitCategory
{
    None,
    Infantry,
    Archery,
    Cavalry,
    Siege,
    Max,
}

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

public enum EExtensionUnitLocation
{
    Front,
    Back,
}

public enum ETroopFormationType
{
    Default,
    Rally,
    Scout,
    AssistCarriage,
    RaidBoss,
}

public enum ESkillAwakenType
{
    None,
    Change,
    Acquire,
}

public enum ECombatSetting
{
    DeathMoveSpeed,
}

public enum EProfileImageType : byte
{
    Default,
    Max = 201,
    Photo = 222,
}
