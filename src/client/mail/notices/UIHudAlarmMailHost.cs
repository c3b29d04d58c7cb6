/*
 * Queues mails from `MailManager.OnReceiveAlarmMail` in `_waiting` and shows them in order of
 * arrival, one banner at a time. Both the event and a periodic call run `UpdateAlarmMail`, which
 * decides whether `ShowNext` may replace the current banner. Without the periodic call, queued
 * mails would stay unseen until another one arrived.
 */
using DataCenter;

namespace Verdanth;

/// <summary>Shows the banners about new mails on the main screen, one after another.</summary>
public sealed class UIHudAlarmMailHost : UIBaseItemList
{
    private const float CheckSeconds = 0.3f;

    private readonly List<MailDataBase> _waiting = [];
    private UIHudAlarmMail? _uiAlarmMail;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        MailManager.Instance.OnReceiveAlarmMail.Listen(_disposables, OnReceiveAlarmMail);
        Util.PeriodicCall(UpdateAlarmMail, CheckSeconds).EndWith(_disposables);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _waiting.Clear();
        _uiAlarmMail = null;
    }

    private bool IsShowing => _uiAlarmMail is { IsDead: false, IsClosingOrClosed: false };

    private void OnReceiveAlarmMail(MailDataBase mail)
    {
        // A mail on screen or in the queue is dropped, but one whose banner has closed can be
        // announced again.
        if (IsShowing && _uiAlarmMail!.MailId == mail.MailId || _waiting.Exists(one => one.MailId == mail.MailId))
            return;
        _waiting.Add(mail);
        UpdateAlarmMail();
    }

    private void UpdateAlarmMail()
    {
        // A banner on screen keeps its place until its `DuplicateCloseTime`; with none showing,
        // the next mail comes at once.
        if (_waiting.Count == 0 || IsShowing && GameClock.RealTime < _uiAlarmMail!.DuplicateCloseTime)
            return;
        ShowNext();
    }

    private void ShowNext()
    {
        var mail = _waiting[0];
        _waiting.RemoveAt(0);
        RemoveItemAll();
        AddItem<UIHudAlarmMail>(banner =>
        {
            _uiAlarmMail = banner;
            banner.SetData(mail);
        });
    }
}
