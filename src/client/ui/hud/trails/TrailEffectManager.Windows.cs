namespace Verdanth;

// Shows what the player gains in a window, which covers the counters of the main screen.
public sealed partial class TrailEffectManager
{
    // The width of the number that rises from a reward, in canvas units. Rewards stand side by side, and their numbers must not touch.
    private const float GainWidth = 56;

    private readonly Dictionary<SceneObject, RaisedCounter> _raised = [];

    private static bool IsCovered(SceneObject place) =>
        UIManager.Instance.GetLastOpenedPopup() is not null && place.FindAbove<UIPopupBase>() is null;

    // Whether something is gained in an open window, and so flies above the windows. Everything else flies below them, since a window may
    // open during the flight.
    private static bool ComesFromWindow(SceneObject from)
    {
        if (from.FindAbove<UIRewardToast>() is { } toast)
            return toast.IsOfOpenWindow;
        UIBase? window = from.FindAbove<UIPopupBase>();
        window ??= from.FindAbove<UILayerPopupBase>();
        return window is not null && (!window.IsClosingOrClosed || UIManager.Instance.GetLastOpenedPopup() is not null);
    }

    // Returns a copy of the counter for the icons to fly to. Null when the counter itself can be seen, or the flying icons cannot.
    private RaisedCounter? Raise(SceneObject from, SceneObject? counter, ECurrencyType type) =>
        Raise(
            from,
            counter,
            (layer, place) => GetTemplate("ResourceChip") is { } chip ? new RaisedCounter(layer, place, chip, type) : null
        );

    private RaisedCounter? Raise(SceneObject from, SceneObject place) =>
        Raise(
            from,
            place,
            static (layer, place) => place.Find<TrailTarget>()?.Picture is { } picture ? new RaisedCounter(layer, place, picture) : null
        );

    private RaisedCounter? Raise(SceneObject from, SceneObject? place, Func<SceneObject, SceneObject, RaisedCounter?> make)
    {
        if (place is null || !IsCovered(place) || !ComesFromWindow(from))
            return null;
        if (_raised.TryGetValue(place, out var raised) && raised.IsThere)
        {
            raised.Stay();
            return raised;
        }
        if (make(LayerFor(from), place) is not { } counter)
            return null;
        return _raised[place] = counter;
    }

    // Lets a number such as "+1,000" rise from a reward in a window.
    private void ShowGain(SceneObject from, long amount)
    {
        if (amount <= 0 || from.FindAbove<UIPopupBase>() is null || GetTemplate("GainedNumber") is not { } number)
            return;
        var layer = LayerFor(from);
        var place = layer.MakeRect().FromScreen(PlaceOf(from));
        UIManager.Instance.CreateAsync<UITextAnimation>(
            number,
            layer,
            text =>
            {
                text.ChangeShowText(amount);
                var rect = text.Owner.MakeRect();
                rect.Offset = place;
                rect.Extra = rect.Extra with { X = GainWidth };
            }
        );
    }

    private Template? GetTemplate(string address)
    {
        if (!_iconTemplates.TryGetValue(address, out var template))
            _iconTemplates[address] = template = Assets.Get<Template>(address).EndWith(Life).Value;
        return template;
    }
}
