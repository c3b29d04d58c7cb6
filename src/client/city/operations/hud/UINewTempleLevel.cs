using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Proclaims a new level of the temple over the city, with what it gives, as soon as the city is in view and no window in front. A level that begins a new age has
/// a festival of its own.
/// </summary>
public sealed class UINewTempleLevel : UIWidget
{
    private const float SecondsShown = 3.5f;

    [Required]
    private SceneObject _proclamation = null!;

    [Required]
    private Label _level = null!,
        _name = null!,
        _gains = null!;

    private bool _waits;
    private IDisposable? _end;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        (_proclamation.Active, _waits) = (false, false);
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(
            _disposables,
            building =>
                _waits |= building is { IsMainBuiling: true, Level: > 1 } && !BeginsAge(building.Level) && !ForcedTutorialManager.IsLeading
        );
    }

    protected override void OnFrame()
    {
        if (!_waits || UIManager.Instance.GetLastOpenedPopup() is not null || !IsCityInView)
            return;
        _waits = false;
        if (ConstructionManager.Instance.FindBuilding(EBuildingType.Temple) is { } temple)
            Proclaim(temple);
    }

    // On the map a victory may be told at the same place.
    private static bool IsCityInView => LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    private static bool BeginsAge(int level) =>
        DataContext.Tables.BuildingTemple.DataList.Any(row => row.Level == level && row.Age is not null);

    private void Proclaim(Building temple)
    {
        var rows = Building.GetLevelDataList(EBuildingType.Temple);
        var now = rows.FirstOrDefault(row => row.Level == temple.Level);
        var gains = rows.FirstOrDefault(row => row.Level == temple.Level - 1)
            ?.StatDataList.Select(stat => UIStatItem.DescribeStep(stat, now?.StatDataList.FirstOrDefault(one => one.StatId == stat.StatId)))
            .OfType<string>();
        // It says the same, above the same roof.
        UIToastManager.Instance.CloseToast("BuildingCompeleteUpgrade");
        _level.Text = $"{temple.Level}";
        _name.Text = temple.BuildingName;
        _gains.Text = string.Join("   ", gains ?? []);
        _proclamation.Active = false;
        _proclamation.Active = true;
        _end?.Dispose();
        _end = Util.DelayedCall(() => _proclamation.Active = false, SecondsShown).EndWith(_disposables);
    }
}
