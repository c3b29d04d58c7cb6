using DataCenter;
using static Verdanth.EButtonType;

namespace Verdanth;

/// <summary>A window that is opened from a building's button: it gets the building before it is filled.</summary>
public interface IBuildingPopup
{
    void SetBuilding(Building building);
}

/// <summary>
/// Decides which buttons a building offers, and what they do: for each type of button, `Actions` has a function to call, or `Popups` the
/// name of a window to open. Other classes give buildings further buttons with `Add`.
/// </summary>
public static class BuildingButtons
{
    // Buttons that leave the building selected when they are pressed.
    private static readonly EButtonType[] KeepSelection = [GroupSelect, Rotation, Memorial, Dispatch, EButtonType.AccessTimeReward];

    private static readonly Dictionary<EButtonType, string> Popups = new()
    {
        [Infomation] = "UIBuildingInformationPopup",
        [Upgrade] = "UIBuildingUpgradePopup",
        [EButtonType.Research] = "UIResearchTreePopup",
        [SoldierCure] = "UIHospitalPopup",
        [InfantryTraining] = "UISoldierTraining",
        [CalvaryTraining] = "UISoldierTraining",
        [ArcherTraining] = "UISoldierTraining",
        [SiegeMaker] = "UISoldierTraining",
        [Shop] = "UIShopPopup",
        [ObservationPost] = "UIScoutInfoPopup",
        [BuffList] = "UITempleBuffListPopup",
        [Wall] = "UIBuildingWallPopup",
        [Destroy] = "UIBuildingDestroyPopup",
        [Memorial] = "UIMemorialInfoPopup",
    };

    /// <summary>The actions of those buttons that do more than open a window, by the button's `Group`.</summary>
    public static Dictionary<EButtonType, Action<Building>> Actions => Runtime.Part<Registered>().Actions;

    private sealed class Registered : RuntimePart
    {
        public readonly Dictionary<EButtonType, Action<Building>> Actions = [];
        public readonly OrderedDictionary<(EBuildingType?, string TextId), BuildingButton> Added = [];
    }

    /// <summary>
    /// Adds a button to all buildings of this type, or to every building when `type` is null. It follows the usual buttons.
    /// </summary>
    public static void Add(EBuildingType? type, BuildingButton button) => Runtime.Part<Registered>().Added[(type, button.TextId)] = button;

    /// <summary>Returns the buttons from `Add` that the building offers now. They follow those that `Of` returns.</summary>
    public static IEnumerable<BuildingButton> AddedTo(Building building) =>
        Runtime
            .Part<Registered>()
            .Added.Where(one => (one.Key.Item1 ?? building.BuildingType) == building.BuildingType && one.Value.IsOffered(building))
            .Select(static one => one.Value);

    /// <summary>Returns the building's usual buttons, without those from `Add`, in the order in which they are shown.</summary>
    public static List<EButtonType> Of(Building building)
    {
        var type = building.BuildingType;
        var isBuilding = building.IsUnderConstruction;
        var canUpgrade = building.OffersUpgrade;
        var isBusy = building.Work == EBuildingWork.Busy;
        List<EButtonType> buttons = [Infomation];

        switch (type)
        {
            case EBuildingType.Temple:
                buttons.Add(Memorial);
                if (canUpgrade)
                    buttons.Add(building.IsAgePromotable ? AgeButton() : Upgrade);
                AddIf(isBuilding, AccelerateBuilding);
                buttons.Add(BuffList);
                break;
            case EBuildingType.Wall:
                Common();
                buttons.Add(Wall);
                break;
            case >= EBuildingType.Orchard and <= EBuildingType.GoldMining:
                Common();
                AddIf(!isBuilding, CollectFood + (type - EBuildingType.Orchard));
                break;
            case EBuildingType.Academy:
                Common();
                AddIf(isBusy, AccelerateResearch);
                AddIf(!isBuilding, EButtonType.Research);
                break;
            case EBuildingType.SupportCenter:
                Common();
                AddIf(!isBuilding && AllianceManager.Instance.IsJoined, Support);
                break;
            case EBuildingType.BuildCenter:
                Common();
                buttons.Add(EButtonType.Build);
                break;
            case EBuildingType.Shop:
                AddIf(isBuilding, AccelerateBuilding);
                AddIf(!isBuilding, VIPShop);
                AddIf(!isBuilding, Shop);
                break;
            case EBuildingType.Monument:
                Common();
                buttons.Add(Monument);
                break;
            case EBuildingType.TradingPost:
                Common();
                AddIf(!isBuilding, Assist);
                break;
            case EBuildingType.SpecialShop:
                buttons.Add(isBuilding ? AccelerateBuilding : SpecialShop);
                break;
            case EBuildingType.Pub:
                Common();
                AddIf(!isBuilding || building.IsUpgrading, Pub);
                break;
            case EBuildingType.ObservationPost:
                Common();
                buttons.Add(ObservationPost);
                AddIf(Actions.ContainsKey(Dispatch) && DispatchControl.IsOpen, Dispatch);
                break;
            case >= EBuildingType.InfantryTraining and <= EBuildingType.SiegeMaker:
                Common();
                AddIf(isBusy, AccelerateSoldierTraining);
                AddIf(
                    !isBuilding,
                    type switch
                    {
                        EBuildingType.InfantryTraining => InfantryTraining,
                        EBuildingType.ArcheryTraining => ArcherTraining,
                        EBuildingType.CavalryTraining => CalvaryTraining,
                        _ => SiegeMaker,
                    }
                );
                break;
            case EBuildingType.Hospital:
                Common();
                AddIf(!isBuilding && isBusy, AccelerateSoldierCure);
                AddIf(!isBuilding, SoldierCure);
                break;
            case EBuildingType.Castle:
                Common();
                buttons.Add(Rally);
                break;
            case EBuildingType.NoticeBoard:
                buttons.Add(News);
                break;
            case EBuildingType.Statue:
                buttons.Add(EButtonType.AccessTimeReward);
                break;
            case EBuildingType.GuardPost
            or EBuildingType.Storehouse
            or EBuildingType.QuizBoard
            or EBuildingType.Workshop
            or EBuildingType.Tree
            or EBuildingType.MightyBook
            or EBuildingType.Cenotaph
            or EBuildingType.GoldSheepStore:
                Common();
                break;
        }
        AddIf(building.BuildingCategory == EBuildingCategory.Interior, Destroy);
        AddIf(building.IsDeployable && (!isBuilding || building.IsUpgrading) && Actions.ContainsKey(Deploy), Deploy);
        return buttons;

        void Common()
        {
            AddIf(canUpgrade, Upgrade);
            AddIf(isBuilding, AccelerateBuilding);
        }

        void AddIf(bool condition, EButtonType button)
        {
            if (condition)
                buttons.Add(button);
        }
    }

    /// <summary>
    /// Returns the id of the text on a dimmed upgrade button: the work that must end before the building can be upgraded. Null when the
    /// button need not be dimmed.
    /// </summary>
    public static string? WorkBefore(EButtonType button, Building building) =>
        (building.BuildingType, building.Work) switch
        {
            _ when button != Upgrade => null,
            (EBuildingType.Academy, EBuildingWork.Busy) => "Upgrade_AfterResearch",
            (EBuildingType.Hospital, EBuildingWork.Busy) => "Upgrade_AfterCure",
            (EBuildingType.Academy or EBuildingType.Hospital, EBuildingWork.Done) => "Upgrade_AfterCollecting",
            (_, EBuildingWork.Busy) => "Upgrade_AfterTraining",
            _ => null,
        };

    /// <summary>Handles the player's press on a button of a building.</summary>
    public static void Press(EButtonType button, Building building)
    {
        if (WorkBefore(button, building) is not null)
        {
            UIToastManager.Instance.ShowToast("Fail_UpgradeWhileAtWork");
            return;
        }
        Use(button, building);
        if (!KeepSelection.Contains(button))
            FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
    }

    /// <summary>Does what a button is for, without checking whether work is in the way, and leaves the building selected.</summary>
    public static void Use(EButtonType button, Building building)
    {
        if (Actions.TryGetValue(button.Group(), out var action))
            action(building);
        else if (Popups.GetValueOrDefault(button.Group()) is { } popup)
            OpenPopup(popup, building);
    }

    public static void Press(BuildingButton button, Building building)
    {
        button.Press(building);
        FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
    }

    private static void OpenPopup(string id, Building building) =>
        UIManager.Instance.OpenPopupAsync(id, popup => popup.Find<IBuildingPopup>()?.SetBuilding(building));

    // Returns the upgrade button that is named after the age which the temple's next level begins.
    private static EButtonType AgeButton() =>
        VillageManager.MyVillageData.LatestAge.Value < EAge.AGE5
            ? UpgradeAge2 + (int)VillageManager.MyVillageData.LatestAge.Value
            : Upgrade;
}
