/*
 * Adapts widget signals to R3, with the two `AsObservable` overloads doing the conversion for the
 * widget methods. Listening starts only on subscription, and each subscriber gets a listener of
 * its own. Disposing of the subscription disposes of the handle that `Listen` returned. Neither
 * overload sends a completion, so subscriptions must be ended by their owner.
 */
using R3;

namespace Verdanth;

/// <summary>Turns the signals of widgets into R3 observables.</summary>
public static class EngineUIComponentExtensions
{
    /// <summary>
    /// The signal travels as state, which lets the outer lambda be static. `Unit.Default` stands in
    /// for the missing payload.
    /// </summary>
    public static Observable<Unit> AsObservable(this Signal signal) =>
        Observable.Create<Unit, Signal>(signal, static (observer, signal) => signal.Listen(() => observer.OnNext(Unit.Default)));

    public static Observable<T> AsObservable<T>(this Signal<T> signal) =>
        Observable.Create<T, Signal<T>>(signal, static (observer, signal) => signal.Listen(observer.OnNext));

    /// <summary>
    /// Reads `OnClick` at the call and not at subscription, so the button must not be null here.
    /// </summary>
    public static Observable<Unit> OnClickAsObservable(this UIORVEKButton button) => button.OnClick.AsObservable();

    [Listed]
    public static Observable<UIORVEKButton> OnClickParamAsObservable(this UIORVEKButton button) => button.OnClickParam.AsObservable();

    [Listed]
    public static Observable<EUIButtonState> OnClickWithStateAsObservable(this UIORVEKButton button) =>
        button.OnClickEventWithState.AsObservable();

    [Listed]
    public static Observable<Unit> OnDoubleClickAsObservable(this UIORVEKButton button) => button.OnDoubleClick.AsObservable();

    [Listed]
    public static Observable<Unit> OnLongPressAsObservable(this UIORVEKButton button) => button.OnLongPress.AsObservable();

    [Listed]
    public static Observable<(UIORVEKButton Button, bool IsSelected)> OnSelectAsObservable(this UIORVEKButton button) =>
        button.OnSelect.AsObservable();

    [Listed]
    public static Observable<int> OnTabItemClickAsObservable(this UITab tab) => tab.OnTabItemClick.AsObservable();

    /// <summary>Emits the toggle's present value first, then each change.</summary>
    [Listed]
    public static Observable<bool> OnValueChangedAsObservable(this Toggle toggle) =>
        Observable.Defer(() => toggle.Changed.AsObservable().Prepend(toggle.IsOn));
}
