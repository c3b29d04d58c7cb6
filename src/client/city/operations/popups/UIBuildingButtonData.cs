using DataCenter;
using Engine;
using NetworkMessage;
using BuildingRow = DataCenter.BuildingBasic.DataNode;

namespace Verdanth;

/// <summary>Whether another one may be built, in the order in which the menu shows them.</summary>
public enum EVillageObjectButtonSortHint
{
    Normal,
    TemporaryDimByTempleLevel,
    TemporaryDimByMaxCount,
    PermanentDim,
}

/// <summary>A kind of building or decoration in the menu: its price, how many there are, or what speaks against another.</summary>
public sealed class UIBuildingButtonData : UIWidget
{
    [Required]
    private UIORVEKButton _button = null!;

    public UIORVEKButton Button => _button;

    [Required]
    private UIBuildingThumbnail _buildingThumbnail = null!;

    [Required]
    private List<UICostIcon> _requiredResourcesStuffIcons = null!;
    private Label? _buildStatusText,
        _openNeedText,
        _buildDurationText,
        _holdingCountText;

    /// <summary>On a decoration that is new in the menu.</summary>
    private Reddot? _reddot;

    /// <summary>Around the building for which the menu was opened.</summary>
    private SceneObject? _wantedMark;

    /// <summary>On one that the city has all of, and on one that the temple still keeps closed.</summary>
    private SceneObject? _fullMark,
        _lockMark;

    /// <summary>How many there are and how long one takes, on a dark strip; only on what can be built.</summary>
    private SceneObject? _numbers;

    // What is done is no refusal.
    private Color _needColor,
        _fullColor;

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

    /// <summary>In the menu a decoration that has all that the temple allows now stands behind those that are still to be opened.</summary>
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

    /// <summary>A decoration is ready at once, and one out of the store costs nothing.</summary>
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

    // What the city has all of keeps its colours.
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
