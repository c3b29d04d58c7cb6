namespace Verdanth;

/// <summary>Pictures on the buttons and balloons that hang over buildings and troops.</summary>
public enum BalloonIconType
{
    Accelerate,
    Upgrade,
    Information,
    TempleDeco,
    BuffList,
    Wall,
    GuardPost,
    CollectFood,
    CollectWood,
    CollectStone,
    CollectGold,
    Research,
    Support,
    Build,
    VIPShop,
    Shop,
    Monument,
    Scroll,
    Aid,
    Quiz,
    News,
    SpecialShop,
    Pub,
    ObservationPost,
    InfantryTraining,
    CalvaryTraining,
    ArcherTraining,
    SiegeMaker,
    Heal,
    Rally,
    WeaponCreate,
    WeaponMaterial,
    Notice,
    Emoticon,
    Return,
    Stop,
    Battle,
    Deloy,
    Disperse,
    Join,
    UpgradeAge2,
    UpgradeAge3,
    UpgradeAge4,
    UpgradeAge5,
    Destroy,
    Assist,
    Information_Deco,
    Storage,
    GroupSelect,
    Rotation,
    Memorial,
    Dispatch,
    AccessTimeReward,
}

public sealed class BalloonsResource : AssetSingleton<BalloonsResource>
{
    private Map<BalloonIconType, AssetRef<Sprite>> _iconMap = [];

    /// <summary>Returns the address of the icon; null for a type without one.</summary>
    public string? GetBalloonIcon(BalloonIconType type) => _iconMap.Get(type).Address is { Length: > 0 } address ? address : null;
}
