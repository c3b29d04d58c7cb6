using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Sees to it that names over the map neither cover one another nor lie under the main screen's buttons and its list of troops.</summary>
[FrameOrder(101)]
public sealed class NamePlates : ComponentSingleton<NamePlates>
{
    // Names move with the ground, so that they need not be compared in every frame.
    private const int FramesBetweenLooks = 6;

    private const float FadeSeconds = 0.15f;

    // In units of the canvas, between what belongs to two: a name that touches another's portrait seems to be his.
    private const float RoomBetween = 8;

    // The same, between a name and the main screen. It fades on its way there, and is never seen cut.
    private const float RoomBesideMenus = 24;

    private readonly List<NamePlate> _plates = [];
    private readonly List<(IFloatable? Target, Area Area)> _taken = [];
    private readonly List<(IFloatable Target, Area Cover)> _covered = [];

    // The player's, on the main screen.
    private UIAdvancedTroop? _troops;

    public void Add(NamePlate plate) => _plates.Add(plate);

    public void Remove(NamePlate plate) => _plates.Remove(plate);

    /// <summary>Whose name is seen at a point of the screen; null for nobody's.</summary>
    public IFloatable? FindNamed(Vector2 screenPoint) => _plates.Find(plate => plate.IsAt(screenPoint))?.Target;

    // After all names have been placed.
    protected override void OnLateFrame()
    {
        if (GameClock.Frame % FramesBetweenLooks == 0 || _plates.Exists(static plate => plate.IsNew))
            GiveRoom();
        var step = (float)GameClock.Delta / FadeSeconds;
        foreach (var plate in _plates)
        {
            var wanted = plate.HasRoom ? 1 : 0;
            if (plate.Clearness != wanted)
                plate.Clearness = plate.IsNew ? wanted : Math.Clamp(wanted, plate.Clearness - step, plate.Clearness + step);
            plate.IsNew = false;
        }
    }

    private void GiveRoom()
    {
        var isNear = BattleManager.IsNearEnough;
        var unit = UIManager.Instance.RootCanvas.Scale;
        var screen = Area.Between(default, Screen.Size);
        foreach (var plate in _plates)
            plate.Rate();
        _plates.Sort(static (one, other) => one.Order.CompareTo(other.Order));
        _taken.Clear();
        FindCovered(isNear);
        if (!_troops.IsAlive())
            _troops = UIAdvancedTroop.OfMainScreen;
        // No name comes before what it names can be seen.
        var isEarly = Assets.ArePicturesMissing;
        foreach (var plate in _plates)
        {
            var waits = isNear && isEarly || plate.Target is Troop { TroopAppearance.ComesOut: true };
            if (plate.IsBesideName || waits && plate is { GivesWay: true, HasRoom: false })
                continue;
            var area = plate.Owner.MakeRect().OnScreen;
            plate.HasRoom = !plate.GivesWay || !IsUnderMenus(area, unit) && IsFree(plate, area, unit) && !IsOnOthers(plate, area);
            if (plate.HasRoom && area.Overlaps(screen))
                _taken.Add((plate.Target, area));
        }
        foreach (var plate in _plates)
            if (plate.IsBesideName)
                plate.HasRoom = IsBesideItsName(plate);
    }

    private bool IsBesideItsName(NamePlate sign)
    {
        var (area, hasName) = (sign.Owner.MakeRect().OnScreen, false);
        foreach (var (target, taken) in _taken)
            if (target == sign.Target)
                hasName = true;
            else if (taken.Overlaps(area))
                return false;
        return hasName;
    }

    private bool IsUnderMenus(in Area plate, float unit)
    {
        var area = plate.Grown(RoomBesideMenus * unit);
        return HudRim.Covers(area, unit) || _troops.OrNull()?.StepBeside(area, 0) > 0;
    }

    // By soldiers and by cities, and on the plan of the world by its markers and the player's own city.
    private void FindCovered(bool isNear)
    {
        _covered.Clear();
        if (Lens.Main is not { } lens)
            return;
        if (CameraManager.Instance.IsFilterView && FilterViewManager.IsCreated)
        {
            foreach (var marker in FilterViewManager.Instance.Arranged)
                if (marker.FindCover(lens) is { } icon)
                    _covered.Add((marker, icon));
            var home = MyCharacterContextManager.Instance.MyCityData;
            if (home is not null && FieldObjectManager.Instance.GetFieldObject(home.ObjectId) is { } city)
                _covered.Add((city, lens.ToScreen(Area.Around(city.GetWorldPosition(), new Vector2(2 * city.ShownRadius)))));
        }
        if (!isNear)
            return;
        foreach (var view in FieldObjectManager.Instance.Views)
        {
            if (view is Troop troop && troop.FindCover(lens) is { } cover)
                _covered.Add((view, cover));
            if (view is not City city)
                continue;
            var (walls, temple) = city.FindCover(lens);
            _covered.Add((view, walls));
            _covered.Add((view, temple));
        }
    }

    // The names of cities, and of what the player has or has selected, are worth more than the view of a few soldiers or roofs.
    private bool IsOnOthers(NamePlate plate, in Area area)
    {
        if (plate.Order.Rank < NamePlate.LeastRank)
            return false;
        foreach (var (target, cover) in _covered)
            if (target != plate.Target && cover.Overlaps(area))
                return true;
        return false;
    }

    private bool IsFree(NamePlate plate, in Area area, float unit)
    {
        foreach (var (target, taken) in _taken)
            if (taken.Overlaps(target == plate.Target ? area : area.Grown(RoomBetween * unit)))
                return false;
        return true;
    }
}
