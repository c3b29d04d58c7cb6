/*
 * Lists the buttons over buildings and the icons of balloons, and maps between them. A button
 * keeps its exact type for its icon, through IconOf, while GroupOf folds variants together for
 * names, captions and the choice of action.
 */
namespace Verdanth;

/// The round buttons over a selected building.
public enum EButtonType
{
    /// <summary>
    /// The numbers matter: GroupOf tests UpgradeAge2 to UpgradeAge5 (2 to 5) as a range, and the
    /// temple's button is found by adding the age to UpgradeAge2. None stands for no button and is
    /// never added to a building's list.
    /// </summary>
    None = -1, Infomation, Upgrade, UpgradeAge2, UpgradeAge3, UpgradeAge4, UpgradeAge5,
    AccelerateBuilding = 10, AccelerateSoldierTraining, AccelerateSoldierCure, AccelerateResearch,
    /// <summary>
    /// These must stay consecutive and in the order of the building types from Orchard to
    /// GoldMining, since the button is computed from the type's distance to Orchard.
    /// </summary>
    CollectFood = 20, CollectWood, CollectStone, CollectGold,
    Research = 30, SoldierCure = 35,
    InfantryTraining = 40, CalvaryTraining, ArcherTraining, SiegeMaker,
    Build = 50,
    Support = 100, VIPShop = 102, Shop, Monument, Scroll, Aid, Quiz, News, SpecialShop, Pub, ObservationPost, Rally, WeaponCreate, WeaponMaterial,
    Notice, TempleDeco, BuffList, Wall, GuardPost, Deploy, Destroy, Assist, Information_Deco, Storage, GroupSelect, Rotation, Memorial, Dispatch, AccessTimeReward,
}

/// The icons of all balloons, over buildings and over troops.
public enum BalloonIconType
{
    /// <summary>
    /// IconOf finds most icons by name, so renaming one here without its button breaks the lookup
    /// when the button is shown.
    /// </summary>
    Accelerate, Upgrade, Information, TempleDeco, BuffList, Wall, GuardPost, CollectFood, CollectWood, CollectStone, CollectGold, Research, Support, Build, VIPShop, Shop,
    Monument, Scroll, Aid, Quiz, News, SpecialShop, Pub, ObservationPost, InfantryTraining, CalvaryTraining, ArcherTraining, SiegeMaker, Heal, Rally, WeaponCreate,
    WeaponMaterial, Notice, Emoticon, Return, Stop, Battle, Deloy, Disperse, Join, UpgradeAge2, UpgradeAge3, UpgradeAge4, UpgradeAge5, Destroy, Assist, Information_Deco,
    Storage, GroupSelect, Rotation, Memorial, Dispatch, AccessTimeReward,
}

public static class BalloonButtons
{
    /// <summary>
    /// A button without a case of its own needs an icon of exactly the same name, or Enum.Parse
    /// throws. CollectWood finds CollectWood, while SoldierCure needs its case to reach Heal.
    /// </summary>
    public static BalloonIconType IconOf(this EButtonType button) => button switch
    {
        EButtonType.Infomation => BalloonIconType.Information,
        EButtonType.AccelerateBuilding or EButtonType.AccelerateSoldierTraining or EButtonType.AccelerateSoldierCure or EButtonType.AccelerateResearch => BalloonIconType.Accelerate,
        EButtonType.SoldierCure => BalloonIconType.Heal,
        EButtonType.Deploy => BalloonIconType.Deloy,
        _ => Enum.Parse<BalloonIconType>(button.ToString()),
    };

    /// What guides and shortcuts call it: all ages' buttons are upgrades.
    public static EButtonType GroupOf(this EButtonType button) => button switch
    {
        >= EButtonType.UpgradeAge2 and <= EButtonType.UpgradeAge5 => EButtonType.Upgrade,
        EButtonType.Information_Deco => EButtonType.Infomation,
        _ => button,
    };
}
