/*
 * Pairs a troop's state icon with a countdown. CheckActive decides whether it shows, and the
 * listeners from BindActive run that decision again when the state or its icon changes. While
 * bound, UpdateProperty redraws on troop events and on a timer.
 */
namespace Verdanth;

/// <summary>The time, below a selected troop, that its march still takes, or that a scout still explores or waits.</summary>
public sealed class UITroopMarchingTimeFloating : UITroopFloatingBase
{
    [Required]
    private Label _txtmTime;

    [Required]
    private Picture _imgIcon;

    /// <summary>
    /// Settle moves this farther down for deep troops: feet 60 canvas units below the middle,
    /// against the usual 44, shift it by 16.
    /// </summary>
    protected override int Side => -1;

    protected override bool CheckActive()
    {
        if (Data is not { } troop || !IsSelected || troop.CurrentMoveState == EMoveState.MoveFormation)
            return false;
        if (!LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod))
            return false;
        var isMarching = troop.CurrentTroopState is TroopState.Moving or TroopState.ReturningHome;
        var isFleeing = troop.CurrentTroopState == TroopState.Defeating;
        // `&&` binds before `||`, so a marching user troop passes whoever owns it, but a fleeing
        // one only if mine or allied. A scout that stands still needs time left.
        return troop.FieldObjectType switch
        {
            EFieldObjectType.Scout => !troop.IsAlly() && (isMarching || troop.GetTimeLeft() > TimeSpan.Zero),
            EFieldObjectType.UserTroop => isMarching || isFleeing && troop.IsMineOrAlly(),
            _ => isMarching || isFleeing,
        };
    }

    protected override void BindActive(Lifetime until)
    {
        Data?.OnTroopStateChanged.Listen(until, _ => UpdateActive());
        Data?.OnStateIconChanged.Listen(until, UpdateActive);
    }

    protected override void BindProperty(Lifetime until)
    {
        Data?.OnTroopStateChanged.Listen(until, _ => UpdateProperty());
        Data?.OnMoveDataChanged.Listen(until, UpdateProperty);
        // The time left shrinks without any event, so only this repeated call keeps the countdown
        // moving.
        Util.PeriodicCall(UpdateProperty, 1).EndWith(until);
    }

    protected override void UpdateProperty()
    {
        if (Data is not { } troop)
            return;
        _imgIcon.Sprite = troop.GetStateIcon();
        // The last second of a march still shows as 1, although less is left.
        var left = troop.GetTimeLeft();
        _txtmTime.Text = FieldObjectTimeUtil.GetCountDownText(left > TimeSpan.Zero ? left : TimeSpan.FromSeconds(1));
    }
}
