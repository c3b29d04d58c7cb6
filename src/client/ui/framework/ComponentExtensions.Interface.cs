/*
 * Sets and listens to text and button widgets that may be null or dead, by checking `IsAlive`
 * before each access. On a dead target the setters do nothing, and the value is not kept for
 * later. The listener methods return the handle from `Listen`, or `Disposable.Empty`, so callers
 * can dispose of the result either way.
 */
using Engine;
using R3;

namespace Verdanth;

public static partial class ComponentExtensions
{
    public static void SetTimeTextSafe(this UIORVEKText? target, DateTime time)
    {
        if (target.IsAlive()) target.SetTime(time);
    }

    public static void SetTimeTextSafe(this UIORVEKText? target, TimeSpan span)
    {
        if (target.IsAlive()) target.SetTime(span);
    }

    public static void SetStateSafe(this UIORVEKButton? target, EUIButtonState state)
    {
        if (target.IsAlive()) target.State = state;
    }

    public static void SetSelectedSafe(this UIORVEKButton? target, bool selected)
    {
        if (target.IsAlive()) target.IsSelected = selected;
    }

    /// <summary>
    /// With a dead target the listener is dropped, and the empty handle does not reveal it.
    /// </summary>
    public static IDisposable OnClickAddListenerSafe(this UIORVEKButton? target, Action listener) =>
        target.IsAlive() ? target.OnClick.Listen(listener) : Disposable.Empty;

    public static IDisposable OnClickWithStateAddListenerSafe(this UIORVEKButton? target, Action<EUIButtonState> listener) =>
        target.IsAlive() ? target.OnClickEventWithState.Listen(listener) : Disposable.Empty;

    /// <summary>
    /// Splits the signal's pair into two arguments for the listener.
    /// </summary>
    public static IDisposable OnSelectAddListenerSafe(this UIORVEKButton? target, Action<UIORVEKButton, bool> listener) =>
        target.IsAlive() ? target.OnSelect.Listen(select => listener(select.Button, select.IsSelected)) : Disposable.Empty;

    public static IDisposable OnSelectChangeAddListenerSafe(this UIORVEKButton? target, Action<bool> listener) =>
        target.IsAlive() ? target.OnSelectChangeEvent.Listen(listener) : Disposable.Empty;
}
