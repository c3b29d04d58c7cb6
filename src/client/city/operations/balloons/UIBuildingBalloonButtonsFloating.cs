/*
 * Shows the selected building's title and a row of round buttons for what can be done with it now.
 * UpdateProperty asks ButtonsOf for the wanted types and deals them out to a fixed set of
 * UIBalloonButton widgets, hiding the rest. It runs at the start and again whenever construction
 * of this building starts, completes or is cancelled. Presses go to OnClickButton with the exact
 * type.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// One round button with what it is for below it.
public sealed class UIBalloonButton : UIWidget
{
    [Required] private UIORVEKButton _button = null!;
    private Picture? _img;
    private Label? _caption;

    /// What it does now, so that tests and guides find it.
    public EButtonType Type { get; private set; } = EButtonType.None;

    /// <summary>
    /// Called again on the same widget at each update, so it must replace everything that the
    /// previous type left behind.
    /// </summary>
    public void SetData(EButtonType type, Action<EButtonType> clicked)
    {
        Type = type;
        // Named by the group, so a guide finds the upgrade button under one name at every age.
        // UpgradeAge3 becomes Upgrade here and in the caption, but keeps its own icon.
        Owner.Name = type.GroupOf().ToString();
        _img.SetSpriteSafe(BalloonsResource.Instance?.GetBalloonIcon(type.IconOf()));
        _caption.SetTextSafe(StringTable.GetUIString($"BalloonButton_{type.GroupOf()}"));
        // Drops the previous listener first. Otherwise one press would also run the action of the
        // type that the widget showed before.
        _disposables.Clear();
        _button.OnClick.Listen(_disposables, () => clicked(type));
    }
}

/// What the player can do with the selected building.
public sealed partial class UIBuildingBalloonButtonsFloating : UIBuildingFloating
{
    private Label? _title;
    /// <summary>
    /// Their number is the limit: UpdateProperty shows no more buttons than there are widgets here.
    /// </summary>
    [Required] private List<UIBalloonButton> _buttons = null!;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Which buttons are offered depends on IsUnderConstruction, so each of these events can
        // change the list. Events of other buildings are filtered out.
        Construction.OnStartConstruction.Merge(Construction.OnCompleteConstruction).Merge(Construction.OnCancelConstruction)
            .Where(building => building == Target).Subscribe(_disposables, _ => UpdateProperty());
        UpdateProperty();
    }

    private static ConstructionManager Construction => ConstructionManager.Instance;

    private void UpdateProperty()
    {
        if (Building is not { } building) return;
        // The level is left out while the building is built for the first time. During an upgrade
        // it stays in the title.
        _title.SetTextSafe(building.HasLevel && !(building.IsUnderConstruction && !building.IsUpgrading)
            ? StringUtil.SafeFormat(StringTable.GetUIString("Building_LevelName"), building.Level, building.BuildingName) : building.BuildingName);
        var wanted = ButtonsOf(building);
        for (var i = 0; i < _buttons.Count; i++)
        {
            // Widgets are reused from the front. With three wanted types, the first three are
            // filled and the others are switched off.
            _buttons[i].Owner.Active = i < wanted.Count;
            if (i < wanted.Count) _buttons[i].SetData(wanted[i], OnClickButton);
        }
    }

    /// In their order on the screen.
    internal static List<EButtonType> ButtonsOf(Building building)
    {
        var isBuilding = building.IsUnderConstruction;
        var work = building.Work;
        // Common condition for upgrade buttons; AddUpgrade may narrow it further by the building's
        // work.
        var canUpgrade = building.HasLevel && !building.IsMaxLevel && !isBuilding;
        List<EButtonType> all = [EButtonType.Infomation];
        switch (building.BuildingType)
        {
            case EBuildingType.Temple:
                Add(EButtonType.Memorial);
                // The age's number is added to UpgradeAge2, so 0 gives UpgradeAge2 and 3 gives
                // UpgradeAge5. At AGE5, or when no promotion is possible, it is the plain upgrade.
                // Either one needs canUpgrade.
                Add(building.IsAgePromotable && building.LatestData is LatestMainBuildingData temple && temple.GetAge() < EAge.AGE5 ? EButtonType.UpgradeAge2 + (int)temple.GetAge() : EButtonType.Upgrade, canUpgrade);
                Add(EButtonType.AccelerateBuilding, isBuilding);
                Add(EButtonType.BuffList);
                break;
            case >= EBuildingType.Orchard and <= EBuildingType.GoldMining:
                AddUpgrade();
                // Counts from Orchard: the type right after it has distance 1 and gives 21,
                // CollectWood. Both enums must keep the same order.
                Add(EButtonType.CollectFood + (building.BuildingType - EBuildingType.Orchard), !isBuilding);
                break;
            case EBuildingType.Academy:
                // Busy work hides the upgrade and shows the research's speed-up instead.
                AddUpgrade(work != EBuildingWork.Busy);
                Add(EButtonType.AccelerateResearch, work == EBuildingWork.Busy);
                Add(EButtonType.Research, !isBuilding);
                break;
            case >= EBuildingType.InfantryTraining and <= EBuildingType.SiegeMaker:
                AddUpgrade(work != EBuildingWork.Busy);
                Add(EButtonType.AccelerateSoldierTraining, work == EBuildingWork.Busy);
                Add(building.BuildingType switch
                {
                    EBuildingType.InfantryTraining => EButtonType.InfantryTraining,
                    EBuildingType.ArcheryTraining => EButtonType.ArcherTraining,
                    EBuildingType.CavalryTraining => EButtonType.CalvaryTraining,
                    _ => EButtonType.SiegeMaker,
                }, !isBuilding);
                break;
            case EBuildingType.Hospital:
                // Stricter than for the academy: the upgrade needs Idle, so any other state of the
                // work hides it, not only Busy.
                AddUpgrade(work == EBuildingWork.Idle);
                Add(EButtonType.AccelerateSoldierCure, !isBuilding && work == EBuildingWork.Busy);
                Add(EButtonType.SoldierCure, !isBuilding);
                break;
            case EBuildingType.Shop or EBuildingType.SpecialShop:
                Add(EButtonType.AccelerateBuilding, isBuilding);
                Add(EButtonType.VIPShop, !isBuilding && building.BuildingType == EBuildingType.Shop);
                Add(building.BuildingType == EBuildingType.Shop ? EButtonType.Shop : EButtonType.SpecialShop, !isBuilding);
                break;
            case EBuildingType.Pub:
                AddUpgrade();
                // Hidden only during the first construction; an upgrade leaves it usable.
                Add(EButtonType.Pub, !isBuilding || building.IsUpgrading);
                break;
            case EBuildingType.TradingPost:
                AddUpgrade();
                Add(EButtonType.Assist, !isBuilding);
                break;
            case EBuildingType.NoticeBoard:
                Add(EButtonType.News);
                break;
            case EBuildingType.Statue:
                Add(EButtonType.AccessTimeReward);
                break;
            default:
                AddUpgrade();
                // Types without a button of their own yield None, which Add drops, so they get
                // only the upgrade or speed-up.
                Add(building.BuildingType switch
                {
                    EBuildingType.Wall => EButtonType.Wall,
                    EBuildingType.BuildCenter => EButtonType.Build,
                    EBuildingType.Monument => EButtonType.Monument,
                    EBuildingType.ObservationPost => EButtonType.ObservationPost,
                    EBuildingType.Castle => EButtonType.Rally,
                    _ => EButtonType.None,
                });
                break;
        }
        // Comes after the switch, so it applies to every type of building in this category and is
        // last in the row.
        Add(EButtonType.Destroy, building.BuildingCategory == EBuildingCategory.Interior);
        return all;

        void AddUpgrade(bool isFree = true)
        {
            // Upgrade and speed-up exclude each other, since canUpgrade is false during
            // construction. isFree affects only the upgrade.
            Add(EButtonType.Upgrade, canUpgrade && isFree);
            Add(EButtonType.AccelerateBuilding, isBuilding);
        }

        void Add(EButtonType type, bool isWanted = true)
        {
            if (isWanted && type != EButtonType.None) all.Add(type);
        }
    }
}
