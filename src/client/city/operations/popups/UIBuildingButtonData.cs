using DataCenter;
using Engine;
using NetworkMessage;
using BuildingRow = DataCenter.BuildingBasic.DataNode;

namespace Verdanth;

/// Whether another one may be built, in the order in which the menu shows them.
public enum EVillageObjectButtonSortHint { Normal, TemporaryDimByTempleLevel, TemporaryDimByMaxCount, PermanentDim }

/// A kind of building in the menu: its price, how many there are, or what speaks against another.
public sealed class UIBuildingButtonData : UIWidget
{
    [Required] private UIORVEKButton _button = null!;
    [Required] private UIBuildingThumbnail _buildingThumbnail = null!;
    [Required] private List<UICostIcon> _requiredResourcesStuffIcons = null!;
    private Label? _buildStatusText, _openNeedText, _buildDurationText;

    private static ConstructionManager Construction => ConstructionManager.Instance;

    public static EVillageObjectButtonSortHint GetHint(int most, int current, int buildable) =>
        current < buildable ? EVillageObjectButtonSortHint.Normal : current < most ? EVillageObjectButtonSortHint.TemporaryDimByTempleLevel : EVillageObjectButtonSortHint.TemporaryDimByMaxCount;

    public static EVillageObjectButtonSortHint HintOf(BuildingRow row)
    {
        Construction.CheckBuildBuildingOfTypeStatus(row.Id, out var current, out var buildable);
        return GetHint(row.MaxAmount, current, buildable);
    }

    public void SetData(BuildingRow row, Action<BuildingRow> clicked)
    {
        Construction.CheckBuildBuildingOfTypeStatus(row.Id, out var current, out var buildable);
        var hint = GetHint(row.MaxAmount, current, buildable);
        var isPossible = hint == EVillageObjectButtonSortHint.Normal;
        var templeLevel = Construction.GetNextLevelForMoreBuild(row.Id, current);
        Owner.Name = $"Build_{row.Id}";
        _button.State = isPossible ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _buildingThumbnail.SetData(row, 0, isGrey: !isPossible);

        var first = DataContext.Tables.BuildingLevel.GetDataNode(row.Id, 1);
        var costs = isPossible && first is not null ? first.BuildCostList : [];
        for (var i = 0; i < _requiredResourcesStuffIcons.Count; i++)
        {
            _requiredResourcesStuffIcons[i].Owner.Active = i < costs.Length;
            if (i < costs.Length) _requiredResourcesStuffIcons[i].SetCost(costs[i].StuffType, costs[i].StuffId, costs[i].StuffAmount);
        }
        _buildStatusText.SetTextSafe(isPossible ? $"{current} / {buildable}" : "");
        _buildDurationText.SetTextSafe(isPossible ? TimeStringFormatter.GetTimeString(TimeSpan.FromSeconds(first?.BuildTime ?? 0), TimeStringFormatter.ETimeFormat.CountDown) : "");
        _openNeedText.SetTextSafe(hint switch
        {
            EVillageObjectButtonSortHint.TemporaryDimByMaxCount => StringTable.GetUIString("BuildAlreadyMaxAmount"),
            EVillageObjectButtonSortHint.TemporaryDimByTempleLevel => StringUtil.SafeFormat(StringTable.GetUIString("BuildOpenNeedTempleUpgrade"), templeLevel),
            _ => "",
        });

        _disposables.Clear();
        _button.OnClick.Listen(_disposables, () =>
        {
            if (hint == EVillageObjectButtonSortHint.TemporaryDimByMaxCount) UIToastManager.Instance.ShowToast("Fail_BuildBuildingAmountAlreadyFull");
            else if (!isPossible) UIToastManager.Instance.ShowToast("Fail_BuildTempleLevelIsTooLow", StringUtil.SafeFormat(StringTable.GetUIToastTextString("Fail_BuildTempleLevelIsTooLow"), templeLevel));
            else clicked(row);
        });
    }
}
