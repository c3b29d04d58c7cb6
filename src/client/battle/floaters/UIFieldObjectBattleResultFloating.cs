using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Shows a banner with "Victory" or "Defeat" over one of the player's troops or his city. If another victory comes while the banner shows,
/// the banner starts again.
/// </summary>
public sealed class UIFieldObjectBattleResultFloating : UIFloatingTypeBase<FieldObjectBase>
{
    // Seconds from the banner's start until the spoils begin to fly to the troop. They are visible for about half of this time.
    private const float SecondsToSpoilsFlight = 3.2f;

    // Seconds from the start of one icon's flight to the next one's, so that the spoils don't overlap.
    private const float SecondsBetweenSpoils = 0.15f;

    // Seconds from the banner's start until it becomes visible. Its position is chosen then, when the troop's figures have stopped after
    // the fight.
    private const float UnseenSeconds = 1;

    // The room for the banner's crest, in canvas units. It is wider than the crest because the spoils below can be wider than the crest.
    private static readonly Vector2 CrestSize = new(300, 116);

    // The height of the spoils below the crest, in canvas units.
    private const float SpoilsHeight = 70;

    // The least distance from the banner to the list of the player's troops, in canvas units.
    private const float ListGap = 20;

    // How far the title that names a beaten city reaches down the screen, in canvas units. The banner stays below it.
    private const float TitleDepth = 114;

    // A position where the banner hides nobody is looked for on a grid, with this many steps to each side.
    private const int Steps = 16;

    // The length of a step on the grid of possible positions, in canvas units.
    private const float StepLength = 30;

    // The banner takes the position with the lowest cost: its distance from the usual position, in canvas units, plus these costs if the
    // banner lies on figures or behind the menus.
    private const float HiddenFiguresCost = 8000;
    private const float BehindMenusCost = 4000;

    [Below]
    private List<TweenPlayer> _movements = [];

    [Below]
    private List<Emitter> _particles = [];

    // "Victory" or "Defeat", with other words for the player's city than for his troops.
    [Required]
    private UIORVEKText _word;

    // The area that other messages leave free. It has the final size of the crest, which is larger at first.
    [Required]
    private SceneObject _crestPlace;

    private float _seconds;

    // The position on the map where the troop has fought. The banner stays there even when the troop moves on. Null for a city.
    private Vector3? _battlefield;

    // From the banner's usual position to the one where it hides the fewest figures, in canvas units.
    private Vector2 _offsetFromUsual;

    // Whether a defeat shows above the battlefield, and not below it. Null until that is decided, and for a victory.
    private bool? _isAbove;

    // The list of the player's troops on the main screen.
    private UIAdvancedTroop? _troops;

    // The row of spoils, hidden when there are none, and the point to which they fly.
    private SceneObject? _spoils;
    private SceneObject? _troop;
    private UIBaseItemList? _spoilsList;
    private IDisposable? _end,
        _taking,
        _stepping;

    private bool IsVictory => FloatingId == EFloatingId.FieldObjectBattleResultVictory;

    protected override SceneObject? Followed => Floatable?.Centre;

    // False in the tutorial's battle, which has a banner of its own.
    protected override bool CheckActive() => !ForcedTutorialBattleManager.IsBattleAhead;

    protected override void BindProperty(Lifetime until)
    {
        UIToastManager.Instance.KeepFree(_crestPlace).EndWith(until);
        if (_spoils is not null)
            UIToastManager.Instance.KeepFree(_spoils).EndWith(until);
        UIToastManager.Instance.HoldNews().EndWith(until);
        if (!IsVictory)
            return;
        BattleManager.Instance.OnBattleResultVictory.Listen(
            until,
            view =>
            {
                if (view == Floatable)
                    RestartEffect();
            }
        );
        SpoilsManager.Instance.OnWon.Listen(
            until,
            commanderId =>
            {
                if (commanderId == CommanderId)
                    ShowSpoils();
            }
        );
    }

    protected override void UpdateProperty()
    {
        _troops = UIAdvancedTroop.OfMainScreen;
        var (ofCity, ofTroop) = IsVictory ? ("Battle_CityHeld", "Battle_Victory") : ("Battle_CityFell", "Battle_Defeat");
        _word.Text = StringTable.GetUIString(Floatable is City ? ofCity : ofTroop);
        RestartEffect();
    }

    private int CommanderId => Floatable?.FieldObjectData?.PrimaryCommanderId ?? 0;

    protected override Vector2 Settle(Vector2 point, float unit)
    {
        var place = FindPlace(point, unit);
        // Wherever the banner is, the spoils fly to the troop.
        _troop.OrNull()?.LocalPosition = new Vector3((FollowedOnScreen - place) / unit, 0);
        return place;
    }

    // Keeps the banner beside the list of troops and below the buttons at the screen's upper edge. When its troop or battlefield is off the
    // screen, the banner may leave the screen, too.
    private Vector2 FindPlace(Vector2 point, float unit)
    {
        if (Lens.Main is not { } lens)
            return point;
        var followed = FollowedOnScreen.X;
        if (_battlefield is { } field)
        {
            followed = lens.ToScreen(field).X;
            point = FindPlaceOver(lens, field, unit) + _offsetFromUsual * unit;
        }
        return followed < 0 || followed > Screen.Size.X ? point : KeepOnScreen(point, unit);
    }

    // Returns the banner's usual position: above the battlefield for a victory, and below it for most defeats.
    private Vector2 FindPlaceOver(Lens lens, Vector3 field, float unit)
    {
        var (middle, way) = (lens.ToScreen(field), new Vector2(0, _offsetFromTarget.Y * unit));
        // A defeat shows above the battlefield if the beaten troop goes home down the screen, or if buttons would cover the banner below
        // the battlefield.
        if (!IsVictory)
            _isAbove ??=
                MyCharacterContextManager.Instance.CityPosition.Y < field.Y
                || HudRim.LiftAbove(Area.Around(middle + way, CrestSize * unit), unit) > 0;
        return _isAbove == true ? middle - way : middle + way;
    }

    // Moves the banner to the nearest position where it hides no figures, or only few. The banner then stays there.
    private void StepAside()
    {
        if (
            _battlefield is not { } field
            || Lens.Main is not { } lens
            || !Area.Between(default, Screen.Size).Contains(lens.ToScreen(field))
        )
            return;
        var unit = UIManager.Instance.RootCanvas.Scale;
        var (usual, least) = (FindPlaceOver(lens, field, unit), float.MaxValue);
        for (var up = -Steps; up <= Steps; up++)
        for (var aside = -Steps; aside <= Steps; aside++)
        {
            var way = (KeepOnScreen(usual + new Vector2(aside, up) * StepLength * unit, unit) - usual) / unit;
            var cost = way.Length();
            if (cost >= least)
                continue;
            var cover = FindCover(usual + way * unit, unit);
            cost += HiddenFiguresCost * FightCover.Current.MeasureHidden(lens, cover);
            if (FightCover.Current.IsBelowMenus(cover, unit))
                cost += BehindMenusCost;
            if (cost < least)
                (least, _offsetFromUsual) = (cost, way);
        }
        Place();
    }

    private Area FindCover(Vector2 place, float unit)
    {
        var crest = Area.Around(place, CrestSize * unit);
        return IsVictory ? Area.Between(crest.Min - new Vector2(0, SpoilsHeight * unit), crest.Max) : crest;
    }

    private Vector2 KeepOnScreen(Vector2 point, float unit)
    {
        var size = CrestSize * unit;
        point.X = Math.Clamp(point.X, size.X / 2, Screen.Size.X - size.X / 2);
        point.X -= _troops.OrNull()?.StepBeside(Area.Around(point, size), ListGap * unit) ?? 0;
        point.Y -= HudRim.DropBelow(Area.Around(point, size), unit);
        point.Y = MathF.Min(point.Y, Screen.Size.Y - TitleDepth * unit - size.Y / 2);
        return point;
    }

    private void ShowSpoils()
    {
        var spoils = SpoilsManager.Instance.JustWon(CommanderId);
        _spoils.SetActiveSafe(spoils.Count > 0);
        _spoilsList.OrNull()?.ShowStuffs(spoils);
        foreach (var icon in Spoils)
            icon.Owner.LocalScale = Vector3.One;
        _taking?.Dispose();
        if (spoils.Count > 0)
            _taking = Util.DelayedCall(TakeSpoils, SecondsToSpoilsFlight).EndWith(Bound);
    }

    private IEnumerable<UIStuffIcon> Spoils => _spoilsList.OrNull()?.GetItems().OfType<UIStuffIcon>() ?? [];

    // Lets one of the spoils fly to the troop, and then the next, until all are gone.
    private void TakeSpoils()
    {
        var next = Spoils.FirstOrDefault(static icon => icon.Owner.LocalScale != Vector3.Zero);
        if (next is null || !_troop.IsAlive())
        {
            _spoils.SetActiveSafe(false);
            return;
        }
        TrailEffectManager.Instance.TrailOnContentRewardAcquire(next, _troop);
        next.Owner.LocalScale = Vector3.Zero;
        _taking = Util.DelayedCall(TakeSpoils, SecondsBetweenSpoils).EndWith(Bound);
    }

    private void RestartEffect()
    {
        (_battlefield, _offsetFromUsual, _isAbove) = (Floatable is Troop ? Followed?.Position : null, Vector2.Zero, null);
        _stepping?.Dispose();
        _stepping = Util.DelayedCall(StepAside, UnseenSeconds).EndWith(Bound);
        ShowSpoils();
        foreach (var movement in _movements)
        {
            movement.Rewind();
            movement.Play().Forget();
        }
        foreach (var particles in _particles)
            particles.Play();
        _end?.Dispose();
        _end = Util.DelayedCall(() => Close(), _seconds).EndWith(Bound);
    }
}
