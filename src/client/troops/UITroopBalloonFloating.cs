/*
 * Shows a selected troop's state and time of arrival, with buttons that depend on whose troop it
 * is and what it is doing. `BindProperty` listens to the troop until its lifetime ends, and each
 * change runs `UpdateProperty`, which rebuilds texts and buttons. `GetOffers` picks the buttons
 * together with the actions they run.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>Over a selected troop: what it is about, and the round buttons that order it, or send others against it.</summary>
public sealed class UITroopBalloonFloating : UIFloatingTypeBase<Troop>
{
    [Required]
    private Label _txtmState = null!;

    [Required]
    private Label _txtmTime = null!;

    /// <summary>From left to right; those that are not needed are off.</summary>
    [Below]
    private List<BalloonButton> _buttons = [];

    protected override bool CheckActive() => LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod);

    protected override void BindProperty(Lifetime until)
    {
        if (Floatable?.TroopObjectData is not { } troop)
            return;
        troop.OnTroopStateChanged.Listen(until, _ => UpdateProperty());
        troop.OnMoveDataChanged.Listen(until, UpdateProperty);
        troop.OnRelationShipChanged.Listen(until, _ => UpdateProperty());
        // The countdown changes without any event from the troop, so a tick renews it, and leaves
        // the buttons alone.
        Observable.Interval(TimeSpan.FromSeconds(1)).Subscribe(until, _ => ShowTime());
    }

    protected override void UpdateProperty()
    {
        if (Floatable?.TroopObjectData is not { } troop)
            return;
        _txtmState.Text = troop.GetStateText();
        ShowTime();
        _buttons.ShowEach(GetOffers(troop), static (button, offer) => button.Show(offer.Icon, offer.Caption, offer.Press));
    }

    private void ShowTime()
    {
        // Without a troop or an arrival time this is zero, which hides the label.
        var left = Floatable?.TroopObjectData?.GetEstimatedArrivalTime() ?? default;
        _txtmTime.Owner.Active = left > TimeSpan.Zero;
        _txtmTime.Text = FieldObjectTimeUtil.GetCountDownText(left);
    }

    private static (BalloonIconType Icon, string? Caption, Action Press)[] GetOffers(FieldObjectTroop troop)
    {
        // Tested before ownership, so a stranger's troop in one of these two states can't be
        // attacked from here either.
        if (troop.IsAlly() || troop.CurrentTroopState is TroopState.Defeating or TroopState.ReturningHome)
            return [];
        if (!troop.IsMine())
            return [(BalloonIconType.Battle, StringTable.GetUIString("MapObject_Attack"), troop.RequestMarch)];
        var home = (BalloonIconType.Return, StringTable.GetUIString("HUD_Home"), Order(static one => one.RequestMoveToHome()));
        var hold = (BalloonIconType.Stop, StringTable.GetUIString("MapObject_Hold"), Order(static one => one.RequestHold()));
        // A moving troop of the player gets hold and home; one that stands gets only home.
        return troop.CurrentTroopState == TroopState.Moving ? [hold, home] : [home];

        // Those that are held together with it go too.
        Action Order(Action<FieldObjectTroop> order) =>
            () =>
            {
                // The troops are looked up at the press, not when the button was made. With A
                // selected and B grabbed, both get the order. The array is filled before the first
                // order, so orders that change the list can't disturb the loop.
                foreach (
                    var one in TroopManager
                        .Instance.GetPlayerTroops(bWithScoutTroop: false)
                        .Where(one => one == troop || TroopManager.Instance.IsGrabbed(one.ObjectId))
                        .ToArray()
                )
                    order(one);
                FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
            };
    }
}
