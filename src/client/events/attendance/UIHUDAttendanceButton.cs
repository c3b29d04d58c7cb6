namespace Verdanth;

/// <summary>The main screen's button that opens the attendance book.</summary>
public sealed class UIHUDAttendanceButton : Component
{
    protected override void OnCreated() => Find<UIORVEKButton>()?.OnClick.Listen(Life, static () => AttendanceManager.Instance.OpenBook());
}
