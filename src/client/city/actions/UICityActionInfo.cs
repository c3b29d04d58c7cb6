/*
 * Fills one row of the to-do list from an entry and starts that entry's shortcut on a tap.
 * `SetData` sets the marks, chooses between the plain picture and the soldier, and then picks
 * picture and text by category and state through `Show` or `ShowTraining`. The list can call it
 * again on the same row, so it sets the visibility of the optional parts both ways.
 */
using DataCenter;
using static DataCenter.ECityActionShortCutType;

namespace Verdanth;

/// <summary>One row of the city's to-do list: a picture, what there is to do, and the button that leads there.</summary>
public sealed class UICityActionInfo : UIWidget
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private Label _mainText;

    [Required]
    private UIORVEKButton _shortcutButton;

    [Required]
    private Picture _icon;

    // The soldier that a barracks trains, shown instead of `_icon`.
    [Required]
    private UIStuffIconSoldier _soldierStuff;

    // Shown on a row whose work waits to be collected.
    [Required]
    private SceneObject _doneObject;

    [Required]
    private SceneObject _reddotObject;

    /// <summary>
    /// Read at the time of the tap, so the one listener from `HandleInitialize` follows whichever
    /// entry the row shows now. A tap before the first `SetData` does nothing.
    /// </summary>
    private CityActionManager.InfoData? _data;

    public void SetData(ECityActionCategory category, CityActionManager.InfoData entry)
    {
        _data = entry;
        _shortcutButton.Owner.Name = $"Action_{entry.Node.Id}";
        _doneObject.Active = entry.State == Complete;
        _reddotObject.Active = entry.IsMarked;
        // Exactly one of the two pictures is visible, since both lines test the same category.
        _soldierStuff.Owner.Active = category == ECityActionCategory.Train;
        _icon.Owner.Active = category != ECityActionCategory.Train;
        // The cases with a condition must stay above the plain case of their category. A burning
        // wall has the state `StandBy`, so without its own case it would get the text for an idle
        // builder.
        switch (category)
        {
            case ECityActionCategory.Explore:
                var scout = DataContext.Tables.FieldObjectScout.GetDataNode(entry.Node.NeedScoutId ?? "");
                // The general scout picture comes first and stays if the table has no row for the
                // scout; otherwise the portrait replaces it.
                Show("scout", "CityActionShortCutDesc_Explore_Aleady");
                if (scout is not null)
                    _icon.Sprite = _sprite.Get($"portraits/{scout.FacePortraitPath}-round", Use);
                break;
            case ECityActionCategory.Train:
                ShowTraining(entry);
                break;
            case ECityActionCategory.Cure:
                Show("heal", "CityActionShortCutDesc_Cure_Complete", SoldierCureManager.GetCurrentRecovers().ToThousandSeperated());
                break;
            case ECityActionCategory.Research when entry.State == Complete:
                var research = ResearchManager.Instance.RunningTimeJobResearchData;
                // The text names the level that the research reaches: from level 3 it shows 4.
                // Without a running job it falls back to the general picture, level 1 and "?".
                Show(
                    research?.Node.Icon ?? "research",
                    "CityActionShortCutDesc_Research_Complete",
                    (research?.Level ?? 0) + 1,
                    research?.Name ?? "?"
                );
                break;
            case ECityActionCategory.Research:
                Show("research", "CityActionShortCutDesc_Research_StandBy");
                break;
            case ECityActionCategory.Build when entry.IsFire:
                Show("fire", "CityActionShortCutDesc_Fire");
                break;
            case ECityActionCategory.Build when entry.State == Locked:
                Show("lock", "CityActionShortCutDesc_Build_Complete", BuildManager.Instance.HirePriceText);
                break;
            case ECityActionCategory.Build:
                Show("build", "CityActionShortCutDesc_Build_StandBy");
                break;
            case ECityActionCategory.Summon:
                Show("heroes", "CityActionShortCutDesc_Summon_StandBy");
                break;
        }
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _shortcutButton.OnClick.Listen(_disposables, () => _data?.StartShortCut());
    }

    private void Show(string icon, [RowOf("StringUI")] string textId, params object[] values)
    {
        _icon.Sprite = _sprite.Get($"icons/{icon}", Use);
        _mainText.Text = StringUtil.FormatUI(textId, values);
    }

    private void ShowTraining(CityActionManager.InfoData entry)
    {
        // A training entry gets a state other than `None` only if its building stands, so a shown
        // row normally passes this check.
        if (entry.Building is not { } building)
            return;
        var barracks = new TrainingBuilding(building);
        // Shows the soldier in training, or the barracks' best one if no job runs.
        _soldierStuff.SetDataBySoldier(TrainingManager.Instance.GetTrainingJob(building)?.Soldier ?? barracks.BestSoldier, 0).ShowAmount =
            false;
        _soldierStuff.Apply();
        // The id ends in the name of the state, which for training is `Complete` or `StandBy`.
        // Renaming either member would break the lookup.
        _mainText.Text = StringTable.GetUIString($"CityActionShortCutDesc_Train_{barracks.TrainingCategory}_{entry.State}");
    }
}
