using Engine;

namespace Verdanth;

/// <summary>"Victory" or "Defeat" over one of the player's own. Another victory while it shows plays it anew.</summary>
public sealed class UIFieldObjectBattleResultFloating : UIFloatingTypeBase<FieldObjectBase>
{
    [Below]
    private List<TweenPlayer> _movements = [];

    [Below]
    private List<Emitter> _particles = [];

    private float _seconds;

    // Only a victory has them, and the first only while there is something to show.
    private SceneObject? _spoils;
    private UIBaseItemList? _spoilsList;
    private IDisposable? _end;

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

    private void ShowSpoils()
    {
        var spoils = SpoilsManager.Instance.JustWon(CommanderId);
        _spoils.SetActiveSafe(spoils.Count > 0);
        _spoilsList.OrNull()?.ShowStuffs(spoils);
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
