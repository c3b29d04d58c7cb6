using System.Numerics;

namespace Verdanth;

/// <summary>
/// Lets names over the map fade where they would cover one another, or lie under the main screen's buttons or its list of troops.
/// </summary>
[FrameOrder(101)]
public sealed class NamePlates : ComponentSingleton<NamePlates>
{
    // Names move with the ground, so whether they overlap need not be checked in every frame.
    private const int FramesBetweenLooks = 6;

    private const float FadeSeconds = 0.15f;

    // Least gap between the names of different objects, in canvas units. A name that touches another object's portrait would seem to belong
    // to that object.
    private const float GapBetweenNames = 8;

    // Least gap between a name and the main screen's buttons, in canvas units. So a name has faded before the buttons would cut it off.
    private const float GapBesideButtons = 24;

    private readonly List<NamePlate> _plates = [];
    private readonly List<(IFloatable? Target, Area Area, bool IsName)> _taken = [];
    private readonly List<(IFloatable Target, Area Cover)> _covered = [];

    // The list of the player's troops on the main screen.
    private UIAdvancedTroop? _troops;

    public void Add(NamePlate plate) => _plates.Add(plate);

    public void Remove(NamePlate plate) => _plates.Remove(plate);

    /// <summary>Returns the object whose name is visible at a point of the screen; null when there is none.</summary>
    public IFloatable? FindNamed(Vector2 screenPoint) => _plates.Find(plate => plate.IsAt(screenPoint))?.Target;

    // Runs after all names have been placed.
    protected override void OnLateFrame()
    {
        if (GameClock.Frame % FramesBetweenLooks == 0 || _plates.Exists(static plate => plate.IsNew))
            CompareNames();
        var step = (float)GameClock.Delta / FadeSeconds;
        foreach (var plate in _plates)
        {
            var wanted = plate.HasRoom ? 1 : 0;
            if (plate.Opacity != wanted)
                plate.Opacity = plate.IsNew ? wanted : Math.Clamp(wanted, plate.Opacity - step, plate.Opacity + step);
            plate.IsNew = false;
        }
    }

    private void CompareNames()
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
        // A name does not appear before the pictures of the object that it names.
        var isEarly = Assets.ArePicturesMissing;
        foreach (var plate in _plates)
        {
            var waits =
                isNear && isEarly
                || plate.Target is Troop { TroopAppearance.ComesOut: true }
                || IsRallyThatIsOver(plate.Target)
                || IsOnOpeningFog(plate.Target);
            if (plate.IsBesideName || waits && plate is { GivesWay: true, HasRoom: false })
                continue;
            var area = plate.Owner.MakeRect().OnScreen;
            plate.HasRoom =
                plate.Target is not Troop { GoesIn: true }
                && (!plate.GivesWay || !IsUnderMenus(area, unit) && IsFree(plate, area, unit) && !IsOnOthers(plate, area));
            if (plate.HasRoom && area.Overlaps(screen))
                _taken.Add((plate.Target, area, plate.GivesWay));
        }
        foreach (var plate in _plates)
            if (plate.IsBesideName)
                plate.HasRoom = IsBesideItsName(plate);
    }

    // A rally that has won belongs to nobody, but its figures still stand around the enemy's city.
    private static bool IsRallyThatIsOver(IFloatable? target) =>
        target is Troop { TroopObjectData: FieldObjectRallyTroop { IsMovingState: false, IsInBattle: false } };

    // Whether clouds still hide the object, though its land has been uncovered. The player always knows where own objects are.
    private static bool IsOnOpeningFog(IFloatable? target) =>
        target is FieldObjectBase view
        && !view.IsMine()
        && FogManager.Instance.View is { IsActive: true } fog
        && fog.Cover.IsOpeningAt(view.GetWorldPosition());

    private bool IsBesideItsName(NamePlate sign)
    {
        var (area, hasName) = (sign.Owner.MakeRect().OnScreen, false);
        foreach (var (target, taken, isName) in _taken)
            if (target == sign.Target)
                hasName |= isName;
            else if (taken.Overlaps(area))
                return false;
        return hasName;
    }

    private bool IsUnderMenus(in Area plate, float unit)
    {
        var area = plate.Grown(GapBesideButtons * unit);
        return HudRim.Covers(area, unit) || _troops.OrNull()?.StepBeside(area, 0) > 0;
    }

    // Collects the areas of soldiers and cities; on the plan of the world those of its markers and of the player's own city.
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

    // Whether a less important name would cover soldiers, cities or markers. More important names may cover them: those of cities, and of
    // what the player owns or has selected.
    private bool IsOnOthers(NamePlate plate, in Area area)
    {
        if (plate.Order.Rank < NamePlate.FirstUnimportantRank)
            return false;
        foreach (var (target, cover) in _covered)
            if (target != plate.Target && cover.Overlaps(area))
                return true;
        return false;
    }

    private bool IsFree(NamePlate plate, in Area area, float unit)
    {
        foreach (var (target, taken, _) in _taken)
            if (taken.Overlaps(target == plate.Target ? area : area.Grown(GapBetweenNames * unit)))
                return false;
        return true;
    }
}
