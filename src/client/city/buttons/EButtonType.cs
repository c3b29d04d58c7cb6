using DataCenter;

namespace Verdanth;

/// <summary>
/// What the usual buttons around a selected building do; `BuildingButtons` chooses them. A feature's own button needs no member here:
/// see `BuildingButtons.Add`.
/// </summary>
public enum EButtonType
{
    None = -1,
    Infomation,
    Upgrade,
    UpgradeAge2,
    UpgradeAge3,
    UpgradeAge4,
    UpgradeAge5,
    AccelerateBuilding = 10,
    AccelerateSoldierTraining,
    AccelerateSoldierCure,
    AccelerateResearch,
    CollectFood = 20,
    CollectWood,
    CollectStone,
    CollectGold,
    Research = 30,
    SoldierCure = 35,
    InfantryTraining = 40,
    CalvaryTraining,
    ArcherTraining,
    SiegeMaker,
    Build = 50,
    Support = 100,
    VIPShop = 102,
    Shop,
    Monument,
    Scroll,
    Aid,
    Quiz,
    News,
    SpecialShop,
    Pub,
    ObservationPost,
    Rally,
    WeaponCreate,
    WeaponMaterial,
    Notice,
    TempleDeco,
    BuffList,
    Wall,
    GuardPost,
    Deploy,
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

public static class ButtonTypes
{
    public static BalloonIconType IconOf(this EButtonType type) =>
        type switch
        {
            EButtonType.Infomation => BalloonIconType.Information,
            >= EButtonType.AccelerateBuilding and <= EButtonType.AccelerateResearch => BalloonIconType.Accelerate,
            EButtonType.SoldierCure => BalloonIconType.Heal,
            EButtonType.Deploy => BalloonIconType.Deloy,
            _ => Enum.Parse<BalloonIconType>(type.ToString()),
        };

    /// <summary>Returns the button's caption. The upgrade to a new age has that age's name.</summary>
    public static string? CaptionOf(this EButtonType type) =>
        type is >= EButtonType.UpgradeAge2 and <= EButtonType.UpgradeAge5
            ? StringTable.GetAgeNameString($"AGEUP_0{type - EButtonType.UpgradeAge2 + 1}")
            : StringTable.GetUIString($"BuildingButton_{type}");

    /// <summary>
    /// Returns the type under which guides and `BuildingButtons.Actions` know the button: the upgrades to all ages are one.
    /// </summary>
    public static EButtonType Group(this EButtonType type) =>
        type switch
        {
            >= EButtonType.UpgradeAge2 and <= EButtonType.UpgradeAge5 => EButtonType.Upgrade,
            EButtonType.Information_Deco => EButtonType.Infomation,
            _ => type,
        };
}
