using DataCenter;
using BuildingRow = DataCenter.BuildingBasic.DataNode;

namespace Verdanth;

/// <summary>Whether one more building of a kind can be built. The menu lists the kinds in this order.</summary>
public enum EVillageObjectButtonSortHint
{
    Normal,
    TemporaryDimByTempleLevel,
    TemporaryDimByMaxCount,
    PermanentDim,
}

/// <summary>
/// The card of a kind of building or decoration in the building menu: its price and how many there are, or why no more can be built.
/// </summary>
public sealed class UIBuildingButtonData : UIWidget
{
    [Required]
    private UIORVEKButton _button;

    public UIORVEKButton Button => _button;

    [Required]
    private UIBuildingThumbnail _buildingThumbnail;

    [Required]
    private List<UICostIcon> _requiredResourcesStuffIcons;
    private Label? _buildStatusText,
        _openNeedText,
        _buildDurationText,
        _holdingCountText;

    // The badge of a decoration that is new in the menu.
    private Reddot? _reddot;

    // Highlights the kind of building for which the menu was opened.
    private SceneObject? _wantedMark;

    // Shown when the city cannot have more of this kind.
    private SceneObject? _fullMark;

    // Shown when the temple's level is too low for one more of this kind.
    private SceneObject? _lockMark;

    // How many of this kind the city has, and how long the next takes to build. Hidden when no more can be built.
    private SceneObject? _numbers;

    // The colour of the text that says which level of the temple allows one more of this kind.
    private Color _needColor;

    // The colour of the text that says that the city cannot have more of this kind.
    private Color _fullColor;

    private static ConstructionManager Construction => ConstructionManager.Instance;

    public static EVillageObjectButtonSortHint GetHint(int most, int current, int buildable)
    {
        if (current < buildable)
            return EVillageObjectButtonSortHint.Normal;
        return current < most
            ? EVillageObjectButtonSortHint.TemporaryDimByTempleLevel
            : EVillageObjectButtonSortHint.TemporaryDimByMaxCount;
    }

    public static EVillageObjectButtonSortHint HintOf(BuildingRow row)
    {
        Construction.CheckBuildBuildingOfTypeStatus(row.Id, out var current, out var buildable);
        return GetHint(row.MaxAmount, current, buildable);
    }

    private static EVillageObjectButtonSortHint HintOf(VillageDecorationData kind) =>
        GetHint(kind.DecorationNode.MaxAmount, kind.Count, kind.ConstructableCount);

    /// <summary>
    /// Returns how a decoration is sorted in the menu. When the city has all that the temple's level allows, the decoration comes after
    /// those that are still locked.
    /// </summary>
    public static EVillageObjectButtonSortHint SortHintOf(VillageDecorationData kind) =>
        GetHint(kind.ConstructableCount > 0 ? kind.ConstructableCount : kind.DecorationNode.MaxAmount, kind.Count, kind.ConstructableCount);

    public void SetData(BuildingRow row, Action<BuildingRow> clicked, bool isWanted)
    {
        _wantedMark.SetActiveSafe(isWanted);
        Construction.CheckBuildBuildingOfTypeStatus(row.Id, out var current, out var buildable);
        var hint = GetHint(row.MaxAmount, current, buildable);
        var isPossible = hint == EVillageObjectButtonSortHint.Normal;
        _buildingThumbnail.SetData(row, 0, isGrey: IsClosed(hint));
        _reddot.UpdateReddotBindingSafe(null);
        _holdingCountText.SetTextSafe("");
        var first = DataContext.Tables.BuildingLevel.GetDataNode(row.Id, 1);
        Show($"Build_{row.Id}", hint, Construction.GetNextLevelForMoreBuild(row.Id, current), () => clicked(row));
        ShowCosts(isPossible && first is not null ? BuildingUtils.CostsOf(first) : []);
        _buildStatusText.SetTextSafe($"{current} / {buildable}");
        _buildDurationText.SetTextSafe(
            TimeStringFormatter.GetTimeString(
                TimeSpan.FromSeconds(first is null ? 0 : StatManager.Instance.GetBuildTime(first)),
                TimeStringFormatter.ETimeFormat.CountDown
            )
        );
    }

    /// <summary>Shows a decoration. It needs no time to be built, and costs nothing if one is in storage.</summary>
    public void SetData(VillageDecorationData kind, Action<VillageDecorationData> clicked)
    {
        _wantedMark.SetActiveSafe(false);
        var hint = HintOf(kind);
        var isPossible = hint == EVillageObjectButtonSortHint.Normal;
        _buildingThumbnail.SetData(kind, isGrey: IsClosed(hint));
        _reddot.UpdateReddotBindingSafe(
            new HasConstructableReddotFromDecorationTID
            {
                TemplateId = kind.TemplateId,
                ActivationTag = ReddotTagHelper.ConstructionReddotTag.TagValue,
            }
        );
        Show($"Build_{kind.Id}", hint, kind.NextConstructableLevel, () => clicked(kind));
        ShowCosts(isPossible ? kind.Costs : []);
        _buildStatusText.SetTextSafe($"{kind.TotalCount} / {kind.ConstructableCount}");
        _buildDurationText.SetTextSafe(StringTable.GetUIString("NoBuildTime"));
        _holdingCountText.SetTextSafe(isPossible && kind.SaveCount > 0 ? $"{StringTable.GetUIString("InStorage")} {kind.SaveCount}" : "");
    }

    // Whether the picture is grey. It keeps its colours when the city can never have more of this kind.
    private static bool IsClosed(EVillageObjectButtonSortHint hint) =>
        hint is not (EVillageObjectButtonSortHint.Normal or EVillageObjectButtonSortHint.TemporaryDimByMaxCount);

    private void ShowCosts(IReadOnlyList<(EStuffType Type, string Id, long Amount)> costs) =>
        _requiredResourcesStuffIcons.ShowEach(costs, static (icon, cost) => icon.SetCost(cost.Type, cost.Id, cost.Amount));

    private void Show(string name, EVillageObjectButtonSortHint hint, int templeLevel, Action clicked)
    {
        Owner.Name = name;
        _button.State = hint == EVillageObjectButtonSortHint.Normal ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        var isFull = hint == EVillageObjectButtonSortHint.TemporaryDimByMaxCount;
        _numbers.SetActiveSafe(hint == EVillageObjectButtonSortHint.Normal);
        _fullMark.SetActiveSafe(isFull);
        _lockMark.SetActiveSafe(hint == EVillageObjectButtonSortHint.TemporaryDimByTempleLevel);
        _openNeedText?.Color = isFull ? _fullColor : _needColor;
        _openNeedText.SetTextSafe(
            hint switch
            {
                EVillageObjectButtonSortHint.TemporaryDimByMaxCount => StringTable.GetUIString("BuildAlreadyMaxAmount"),
                EVillageObjectButtonSortHint.TemporaryDimByTempleLevel => StringUtil.FormatUI("BuildOpenNeedTempleUpgrade", templeLevel),
                _ => "",
            }
        );
        _disposables.Clear();
        _button.OnClick.Listen(
            _disposables,
            () =>
            {
                if (hint == EVillageObjectButtonSortHint.TemporaryDimByMaxCount)
                    UIToastManager.Instance.ShowToast("Fail_BuildBuildingAmountAlreadyFull");
                else if (hint != EVillageObjectButtonSortHint.Normal)
                    UIToastManager.Instance.ShowToast(
                        "Fail_BuildTempleLevelIsTooLow",
                        StringUtil.SafeFormat(StringTable.GetUIToastTextString("Fail_BuildTempleLevelIsTooLow"), templeLevel)
                    );
                else
                    clicked();
            }
        );
    }
}
