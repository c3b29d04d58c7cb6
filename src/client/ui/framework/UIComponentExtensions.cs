using R3;

namespace Verdanth;

/// <summary>
/// Calls members of the game's own widgets. Does nothing when the widget is missing, or destroyed by the time a reply or a timer arrives.
/// </summary>
public static class UIComponentExtensions
{
    public static void SetStateSafe(this UIORVEKButton? target, EUIButtonState state)
    {
        if (target.IsAlive())
            target.State = state;
    }

    public static void SetSelectedSafe(this UIORVEKButton? target, bool selected)
    {
        if (target.IsAlive())
            target.IsSelected = selected;
    }

    public static void SetTranslateInfoSafe(this UIWidgetTranslateBase? target, ETranslateCategory category, TranslateInfo? info) =>
        target.OrNull()?.SetTranslateInfo(category, info);

    public static void UpdateReddotBindingSafe(this Reddot? target, ReddotHandler? handler) =>
        target.OrNull()?.UpdateReddotBinding(handler);

    /// <summary>Has the badge counted anew. Until the result is there, the badge stays as it is.</summary>
    public static void ForceRefreshSafe(this Reddot? target)
    {
        if (target.IsAlive())
            ReddotManager.Instance.Refresh(target);
    }

    /// <summary>Shows or hides the badge. One that counts something by itself, and is not `IsManual`, is counted anew instead.</summary>
    public static void SetMenualValueWithRefreshSafe(this Reddot? target, bool isShown)
    {
        if (target.OrNull() is { IsManual: true } or { Handler: null })
            target!.SetManualValue(isShown);
        else
            target.ForceRefreshSafe();
    }

    // The listeners below end when the returned subscription is disposed. For a missing widget the subscription is empty.

    public static IDisposable OnTabClickSafe(this UITab? target, Action<int> listener) =>
        target.IsAlive() ? target.OnTabItemClick.Listen(listener) : Disposable.Empty;

    [Listed]
    public static IDisposable OnClickAddListenerSafe(this UIORVEKButton? target, Action listener) =>
        target.IsAlive() ? target.OnClick.Listen(listener) : Disposable.Empty;

    public static IDisposable OnClickWithStateAddListenerSafe(this UIORVEKButton? target, Action<EUIButtonState> listener) =>
        target.IsAlive() ? target.OnClickEventWithState.Listen(listener) : Disposable.Empty;

    [Listed]
    public static IDisposable OnSelectAddListenerSafe(this UIORVEKButton? target, Action<UIORVEKButton, bool> listener) =>
        target.IsAlive() ? target.OnSelect.Listen(select => listener(select.Button, select.IsSelected)) : Disposable.Empty;

    [Listed]
    public static IDisposable OnSelectChangeAddListenerSafe(this UIORVEKButton? target, Action<bool> listener) =>
        target.IsAlive() ? target.OnSelectChangeEvent.Listen(listener) : Disposable.Empty;
}
