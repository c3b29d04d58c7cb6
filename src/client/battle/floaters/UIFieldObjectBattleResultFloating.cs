using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>"Victory" or "Defeat" over one of the player's own. Another victory while it shows plays it anew.</summary>
public sealed class UIFieldObjectBattleResultFloating : UIFloatingTypeBase<FieldObjectBase>
{
    // The spoils are to be seen so long before the troop takes them.
    private const float SeenSeconds = 1.5f;

    // From its middle to the screen's upper edge.
    private const float RoomAbove = 64;

    [Below]
    private List<TweenPlayer> _movements = [];

    [Below]
    private List<Emitter> _particles = [];

    private float _seconds;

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

    protected override void UpdateProperty() => RestartEffect();

    private int CommanderId => Floatable?.FieldObjectData?.PrimaryCommanderId ?? 0;

    protected override Vector2 Settle(Vector2 point, float unit) => point with { Y = MathF.Min(point.Y, Screen.Size.Y - RoomAbove * unit) };

    private void ShowSpoils()
    {
        var spoils = SpoilsManager.Instance.JustWon(CommanderId);
        _spoils.SetActiveSafe(spoils.Count > 0);
        _spoilsList.OrNull()?.ShowStuffs(spoils);
        _taking?.Dispose();
        if (spoils.Count > 0)
            _taking = Util.DelayedCall(TakeSpoils, SeenSeconds).EndWith(Bound);
    }

    // They fly down to the men, who carry them home.
    private void TakeSpoils()
    {
        if (!_spoilsList.IsAlive() || !_troop.IsAlive())
            return;
        foreach (var icon in _spoilsList.GetItems().OfType<UIStuffIcon>())
            TrailEffectManager.Instance.TrailOnContentRewardAcquire(icon, _troop);
        _spoils.SetActiveSafe(false);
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
