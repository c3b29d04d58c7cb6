using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>"Victory" or "Defeat" over one of the player's own. Another victory while it shows plays it anew.</summary>
public sealed class UIFieldObjectBattleResultFloating : UIFloatingTypeBase<FieldObjectBase>
{
    // The spoils are to be seen so long before the troop takes them.
    private const float SeenSeconds = 1.5f;

    // One after the other, so that they never lie in a heap.
    private const float SecondsBetween = 0.15f;

    // In units of the canvas: its crest, how far it keeps from the troops' list, and from an army that it must not cover.
    private static readonly Vector2 Crest = new(216, 116);
    private const float BesideList = 20,
        BelowArmy = 44;

    [Below]
    private List<TweenPlayer> _movements = [];

    [Below]
    private List<Emitter> _particles = [];

    private float _seconds;

    // The list of the player's troops on the main screen.
    private UIAdvancedTroop? _troops;

    // Only a victory has them, and the first only while there is something to show.
    private SceneObject? _spoils,
        _troop;
    private UIBaseItemList? _spoilsList;
    private IDisposable? _end,
        _taking;

    protected override SceneObject? Followed => Floatable?.Centre;

    // The story has a banner of its own.
    protected override bool CheckActive() => !ForcedTutorialBattleManager.IsBattleAhead;

    protected override void BindProperty(Lifetime until)
    {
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
        RestartEffect();
    }

    private int CommanderId => Floatable?.FieldObjectData?.PrimaryCommanderId ?? 0;

    // Beside the troops' list and below what is along the screen's upper edge. With a troop that is out of view it goes too.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        var half = Crest * unit / 2;
        var followed = FollowedOnScreen.X;
        if (followed < 0 || followed > Screen.Size.X)
            return point;
        point.X = Math.Clamp(point.X, half.X, Screen.Size.X - half.X);
        point.X -= _troops.OrNull()?.StepBeside(Area.Around(point, 2 * half), BesideList * unit) ?? 0;
        point.Y -= HudRim.DropBelow(Area.Around(point, 2 * half), unit);
        return KeepOffArmy(point, half, unit);
    }

    // Where the screen's upper edge has pushed it down on the army, it goes below that and its name.
    private Vector2 KeepOffArmy(Vector2 point, Vector2 half, float unit)
    {
        if (Floatable is not Troop troop || Lens.Main is not { } lens || troop.FindCover(lens) is not { } army)
            return point;
        return army.Overlaps(Area.Around(point, 2 * half)) ? point with { Y = army.Y - BelowArmy * unit - half.Y } : point;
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
