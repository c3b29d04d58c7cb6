/*
 * Listens to the construction manager and the balloon manager, and turns their events into calls
 * of Open and Close for a building and a kind of floating. Selecting, starting construction, a
 * control's new state and collected goods open one; the opposite events close it again. Both
 * methods share _open, which remembers the floating of each kind over each target, so the same
 * event can arrive repeatedly without stacking floatings.
 */
using Engine;
using R3;

namespace Verdanth;

/// Opens what hangs over the buildings of the player's city, and closes it when its reason is gone.
public sealed class BuildingFloatingManager : ComponentSingleton<BuildingFloatingManager>
{
    /// <summary>
    /// The key holds the exact class, so Close must name the same class as Open. A building can
    /// have several kinds at once, for example its buttons and its progress bar.
    /// </summary>
    private readonly Dictionary<(VillageObject Target, Type Kind), UIBuildingFloating> _open = [];

    private static ConstructionManager Construction => ConstructionManager.Instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        Construction.OnSelect.Subscribe(Life, one =>
        {
            if (one.IsTemporaryBuilding) Open<UIBuildingConstructionConfirmBalloonFloating>(one);
            else Open<UIBuildingBalloonButtonsFloating>(one);
        });
        // Closes both kinds, so it need not know which one the selection opened. Close does
        // nothing for a kind without an entry.
        Construction.OnUnselect.Subscribe(Life, one =>
        {
            Close<UIBuildingBalloonButtonsFloating>(one);
            Close<UIBuildingConstructionConfirmBalloonFloating>(one);
        });
        Construction.OnStartConstruction.Subscribe(Life, one => Open<UIBuildingProgressFloating>(one));
        Construction.OnCompleteConstruction.Merge(Construction.OnCancelConstruction).Subscribe(Life, one => Close<UIBuildingProgressFloating>(one));

        var balloons = BuildingBalloonManager.Instance;
        balloons.OnBuildingBalloonControlStateChanged.Subscribe(Life, Show);
        foreach (var control in balloons.Controls) Show(control);
        balloons.OnBuildingMaterialCollect.Subscribe(Life, collected =>
        {
            // The server's answer arrives later, so a building that the tiler no longer finds is
            // passed over.
            foreach (var one in collected)
                if (Construction.Tiler?.GetBuilding(one.objectId) is { } building) Open<UIBuildingCollectResourceFloating>(building, floating => floating.Collected = one);
        });
    }

    private void Show(BuildingBalloonControl control)
    {
        // Normal and Full share one floating, which picks its own look from the state. Each other
        // state closes it.
        if (control.State is BuildingBalloonControl.EState.Normal or BuildingBalloonControl.EState.Full) Open<UIBuildingAcquireBalloonFloating>(control.Building);
        else Close<UIBuildingAcquireBalloonFloating>(control.Building);
    }

    /// The template has the class's name. One of a kind hangs over a building.
    private void Open<T>(VillageObject target, Action<T>? prepare = null) where T : UIBuildingFloating
    {
        var key = (target, typeof(T));
        // An entry can outlast its floating, since one that closes by itself is not removed here.
        // Such an entry does not count as open and is overwritten below. A floating that is still
        // open stays as it is, and prepare is not run.
        if (_open.TryGetValue(key, out var there) && there.IsAlive() && !there.IsClosingOrClosed && there.Target == target) return;
        UIManager.Instance.CreateAsync<T>(typeof(T).Name, UIManager.Instance.GetFloatingCanvas(EFloatingTargetCanvas.UnderTheFog_Default).Owner, floating =>
        {
            floating.SetTarget(target);
            prepare?.Invoke(floating);
            _open[key] = floating;
        }).Subscribe();
    }

    private void Close<T>(VillageObject target) where T : UIBuildingFloating
    {
        if (_open.Remove((target, typeof(T)), out var floating)) floating.OrNull()?.Close();
    }
}
