/*
 * Fills one row with a level's requirement and makes its button lead there. Both `SetData`
 * overloads build a text and append their navigation to the caller's action, then hand both to
 * `Show`. `Show` sets the text, icons, color, button state and listener anew, so one row can be
 * filled again with either kind.
 */
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Another building, or a mission of the story, that a level waits for. A tap leads to it.</summary>
public sealed class UIPrerequisiteBuildingItem : UIWidget
{
    private Label? _txtmUpgradeCondition;
    private SceneObject? _met,
        _unmet;
    private SceneObject? _guideMission;
    private SceneObject? _buildingDeco;
    private Color? _metColor;

    [Required]
    private UIORVEKButton _btnClicked = null!;

    /// <summary>The action runs before the player is led away.</summary>
    public void SetData(DataCenter.BuildingLevel.DataNode need, Action leaving)
    {
        var text = StringUtil.FormatUI("Building_LevelName", need.Level, StringTable.GetBuildingNameString(need.BuildingType.ToString()));
        Show(text, BuildingUtils.IsBuilt(need), isMission: false, leaving + (() => ConstructionManager.Instance.GoTo(need.BuildingType)));
    }

    /// <summary>A mission of the story that has not been claimed.</summary>
    public void SetData(GuideMissionAttainmentData mission, Action leaving)
    {
        // Invariant formatting keeps the numbers in the command independent of the player's
        // culture.
        var shortcut = FormattableString.Invariant($"OpenGuideMissionPopup({mission.TemplateId}, {mission.QuestNumberTag})");
        var text = StringUtil.FormatUI("GuideMission_NeedClear", mission.QuestNumberTag);
        Show(text, isMet: false, isMission: true, leaving + (() => ShortcutManager.Instance.StartShortcut(shortcut)));
    }

    private void Show(string text, bool isMet, bool isMission, Action clicked)
    {
        _txtmUpgradeCondition.SetTextSafe(text);
        _guideMission.SetActiveSafe(isMission);
        _buildingDeco.SetActiveSafe(!isMission);
        if (_txtmUpgradeCondition.IsAlive())
        {
            // Keeps the label's color from the first call, before any tint, so that a refilled row
            // can return to it. An unmet row also uses it while there is no config.
            _metColor ??= _txtmUpgradeCondition.Color;
            _txtmUpgradeCondition.Color =
                !isMet && UIDefaultConfig.TryGetInstance(out var config) ? config.ResourceLackTextColor : _metColor.Value;
        }
        _met.SetActiveSafe(isMet);
        _unmet.SetActiveSafe(!isMet);
        _btnClicked.State = isMet ? EUIButtonState.Disable : EUIButtonState.Normal;
        // Without this, a refilled row would run the earlier action as well on each tap.
        _disposables.Clear();
        _btnClicked.OnClick.Listen(_disposables, clicked);
    }
}
