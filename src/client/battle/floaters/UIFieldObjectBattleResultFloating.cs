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

    // In units of the canvas: its crest, as wide as the spoils may be, what those take below it, how far it keeps from the troops' list, and from an
    // army that it must not cover.
    private static readonly Vector2 Crest = new(300, 116);
    private const float BelowCrest = 70,
        BesideList = 20,
        BesideArmy = 12;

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

    // From there, in units of the canvas: beside the army, if it would cover that.
    private float? _aside;

    // A defeat stands above the field, and not below.
    private bool? _isAbove;

    // The list of the player's troops on the main screen.
    private UIAdvancedTroop? _troops;

    // Only a victory has them, and the first only while there is something to show.
    private SceneObject? _spoils,
        _troop;
    private UIBaseItemList? _spoilsList;
    private IDisposable? _end,
        _taking;

    /// <summary>The player is looking at a victory of his.</summary>
    public static bool IsVictorySeen =>
        UIFloatingManager
            .Instance.GetFloatings(EFloatingId.FieldObjectBattleResultVictory)
            .Any(static one => one.IsActive && one is UIFieldObjectBattleResultFloating { IsTroopOnScreen: true });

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
        if (FloatingId != EFloatingId.FieldObjectBattleResultVictory)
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
        var isVictory = FloatingId == EFloatingId.FieldObjectBattleResultVictory;
        var (ofCity, ofTroop) = isVictory ? ("Battle_CityHeld", "Battle_Victory") : ("Battle_CityFell", "Battle_Defeat");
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
        var half = Crest * unit / 2;
        var followed = FollowedOnScreen.X;
        var isDefeat = FloatingId == EFloatingId.FieldObjectBattleResultDefeat;
        if (_field is { } field)
        {
            var there = lens.ToScreen(field);
            point += there - FollowedOnScreen;
            followed = there.X;
            // The beaten ride home the other way, and below them there may be the main screen's buttons.
            if (isDefeat)
                _isAbove ??=
                    MyCharacterContextManager.Instance.CityPosition.Y < field.Y || HudRim.LiftAbove(Area.Around(point, 2 * half), unit) > 0;
            if (_isAbove == true)
                point.Y -= 2 * _offsetFromTarget.Y * unit;
        }
        if (followed < 0 || followed > Screen.Size.X)
            return point;
        var above = KeepOnScreen(point, half, unit);
        if (isDefeat || Floatable is not Troop troop || _aside is null && troop.FindCover(lens) is null)
            return above;
        _aside ??= StepAside(above, troop.FindCover(lens)!.Value, half, unit) / unit;
        return _aside == 0 ? above : KeepOnScreen(point + new Vector2(_aside.Value * unit, 0), half, unit);
    }

    // Where the screen's upper edge would push it down on the army, it stands beside that, on the side with more room.
    private static float StepAside(Vector2 place, in Area army, Vector2 half, float unit)
    {
        if (!army.Overlaps(Area.Between(place - half - new Vector2(0, BelowCrest * unit), place + half)))
            return 0;
        var side = place.X > Screen.Size.X / 2 ? -1 : 1;
        return (army.Min.X + army.Max.X + side * (army.Width + 2 * half.X + 2 * BesideArmy * unit)) / 2 - place.X;
    }

    private Vector2 KeepOnScreen(Vector2 point, Vector2 half, float unit)
    {
        point.X = Math.Clamp(point.X, half.X, Screen.Size.X - half.X);
        point.X -= _troops.OrNull()?.StepBeside(Area.Around(point, 2 * half), BesideList * unit) ?? 0;
        point.Y -= HudRim.DropBelow(Area.Around(point, 2 * half), unit);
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
        (_field, _aside, _isAbove) = (Floatable is Troop ? Followed?.Position : null, null, null);
        ShowSpoils();
        // The news of the same victory may have come first.
        if (FloatingId == EFloatingId.FieldObjectBattleResultVictory && IsTroopOnScreen)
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
