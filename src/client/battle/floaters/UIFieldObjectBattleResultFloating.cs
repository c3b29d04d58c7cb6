using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>"Victory" or "Defeat" over one of the player's own. Another victory while it shows plays it anew.</summary>
public sealed class UIFieldObjectBattleResultFloating : UIFloatingTypeBase<FieldObjectBase>
{
    // From its beginning until the troop takes the spoils, which are seen for half of that.
    private const float SeenSeconds = 3.2f;

    // One after the other, so that they never lie in a heap.
    private const float SecondsBetween = 0.15f;

    // From its beginning until it is seen: by then whoever has fought there stands as he celebrates.
    private const float UnseenSeconds = 1;

    // In units of the canvas: its crest, as wide as the spoils may be, what those take below it, and how far it keeps from the troops' list.
    private static readonly Vector2 Crest = new(300, 116);
    private const float BelowCrest = 70;
    private const float BesideList = 20;

    // Where it looks for a place that hides nobody: so many steps to each side, and how long one is in units of the canvas.
    private const int Steps = 16;
    private const float Step = 30;

    // How much farther away it would rather stand, in units of the canvas, than wholly on men, and than below buttons.
    private const float HidesMen = 8000;
    private const float IsBelowMenus = 4000;

    [Below]
    private List<TweenPlayer> _movements = [];

    [Below]
    private List<Emitter> _particles = [];

    /// <summary>Says how the player's troop has fared, or his city.</summary>
    [Required]
    private UIORVEKText _word = null!;

    /// <summary>Messages make way for it before the crest has come down to its size.</summary>
    [Required]
    private SceneObject _crestPlace = null!;

    private float _seconds;

    // Where a troop has fought, a place of the map: it stays there, whatever the army does then. Null for all else.
    private Vector3? _field;

    // From its usual place there, in units of the canvas: beside men whom it would cover.
    private Vector2 _aside;

    // A defeat stands above the field, and not below.
    private bool? _isAbove;

    // The list of the player's troops on the main screen.
    private UIAdvancedTroop? _troops;

    // Only a victory has them, and the first only while there is something to show.
    private SceneObject? _spoils,
        _troop;
    private UIBaseItemList? _spoilsList;
    private IDisposable? _end,
        _taking,
        _stepping;

    /// <summary>The player is looking at a victory of his.</summary>
    public static bool IsVictorySeen =>
        UIFloatingManager
            .Instance.GetFloatings(EFloatingId.FieldObjectBattleResultVictory)
            .Any(static one => one.IsActive && one is UIFieldObjectBattleResultFloating { IsTroopOnScreen: true });

    private bool IsVictory => FloatingId == EFloatingId.FieldObjectBattleResultVictory;

    private bool IsTroopOnScreen =>
        Followed is { IsDead: false } troop
        && Lens.Main is { } lens
        && Area.Between(default, Screen.Size).Contains(lens.ToScreen(troop.Position));

    protected override SceneObject? Followed => Floatable?.Centre;

    // The story has a banner of its own.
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
        _word.Text = StringTable.GetUIString(Floatable is City ? ofCity : ofTroop) ?? "";
        RestartEffect();
    }

    private int CommanderId => Floatable?.FieldObjectData?.PrimaryCommanderId ?? 0;

    protected override Vector2 Settle(Vector2 point, float unit)
    {
        var place = FindPlace(point, unit);
        // Wherever it stands, the spoils fly to the men.
        _troop.OrNull()?.LocalPosition = new Vector3((FollowedOnScreen - place) / unit, 0);
        return place;
    }

    // Beside the troops' list and below what is along the screen's upper edge. With a troop or a field that is out of view it goes too.
    private Vector2 FindPlace(Vector2 point, float unit)
    {
        if (Lens.Main is not { } lens)
            return point;
        var followed = FollowedOnScreen.X;
        if (_field is { } field)
        {
            followed = lens.ToScreen(field).X;
            point = FindPlaceOver(lens, field, unit) + _aside * unit;
        }
        return followed < 0 || followed > Screen.Size.X ? point : KeepOnScreen(point, unit);
    }

    // Its usual place.
    private Vector2 FindPlaceOver(Lens lens, Vector3 field, float unit)
    {
        var (middle, way) = (lens.ToScreen(field), new Vector2(0, _offsetFromTarget.Y * unit));
        // The beaten ride home the other way, and below them there may be the main screen's buttons.
        if (!IsVictory)
            _isAbove ??=
                MyCharacterContextManager.Instance.CityPosition.Y < field.Y
                || HudRim.LiftAbove(Area.Around(middle + way, Crest * unit), unit) > 0;
        return _isAbove == true ? middle - way : middle + way;
    }

    // The nearest place in which it hides nobody, or else few. It keeps that.
    private void StepAside()
    {
        if (_field is not { } field || Lens.Main is not { } lens || !Area.Between(default, Screen.Size).Contains(lens.ToScreen(field)))
            return;
        var unit = UIManager.Instance.RootCanvas.Scale;
        var (usual, least) = (FindPlaceOver(lens, field, unit), float.MaxValue);
        for (var up = -Steps; up <= Steps; up++)
        for (var aside = -Steps; aside <= Steps; aside++)
        {
            var way = (KeepOnScreen(usual + new Vector2(aside, up) * Step * unit, unit) - usual) / unit;
            var cost = way.Length();
            if (cost >= least)
                continue;
            var cover = FindCover(usual + way * unit, unit);
            cost += HidesMen * FightCover.Current.MeasureHidden(lens, cover);
            if (FightCover.Current.IsBelowMenus(cover, unit))
                cost += IsBelowMenus;
            if (cost < least)
                (least, _aside) = (cost, way);
        }
        Place();
    }

    private Area FindCover(Vector2 place, float unit)
    {
        var crest = Area.Around(place, Crest * unit);
        return IsVictory ? Area.Between(crest.Min - new Vector2(0, BelowCrest * unit), crest.Max) : crest;
    }

    private Vector2 KeepOnScreen(Vector2 point, float unit)
    {
        var size = Crest * unit;
        point.X = Math.Clamp(point.X, size.X / 2, Screen.Size.X - size.X / 2);
        point.X -= _troops.OrNull()?.StepBeside(Area.Around(point, size), BesideList * unit) ?? 0;
        point.Y -= HudRim.DropBelow(Area.Around(point, size), unit);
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
            _taking = Util.DelayedCall(TakeSpoils, SeenSeconds).EndWith(Bound);
    }

    private IEnumerable<UIStuffIcon> Spoils => _spoilsList.OrNull()?.GetItems().OfType<UIStuffIcon>() ?? [];

    // They fly down to the men, who carry them home.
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
        _taking = Util.DelayedCall(TakeSpoils, SecondsBetween).EndWith(Bound);
    }

    private void RestartEffect()
    {
        (_field, _aside, _isAbove) = (Floatable is Troop ? Followed?.Position : null, Vector2.Zero, null);
        _stepping?.Dispose();
        _stepping = Util.DelayedCall(StepAside, UnseenSeconds).EndWith(Bound);
        ShowSpoils();
        // The news of the same victory may have come first.
        if (IsVictory && IsTroopOnScreen)
            UIToastManager.Instance.CloseToast("Success_VozizidDeath");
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
