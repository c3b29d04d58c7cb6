using Engine;
using NetworkMessage;

namespace Verdanth;

// What is gained in a window that lies over the counters of the main screen.
public sealed partial class TrailEffectManager
{
    private readonly Dictionary<SceneObject, RaisedCounter> _raised = [];

    private static bool IsCovered(SceneObject place) =>
        UIManager.Instance.GetLastOpenedPopup() is not null && place.FindAbove<UIPopupBase>() is null;

    // Null when the counter can be seen.
    private RaisedCounter? Raise(SceneObject? counter, ECurrencyType type) =>
        Raise(counter, (layer, place) => GetTemplate("ResourceChip") is { } chip ? new RaisedCounter(layer, place, chip, type) : null);

    private RaisedCounter? Raise(SceneObject place) =>
        Raise(
            place,
            static (layer, place) => place.Find<TrailTarget>()?.Picture is { } picture ? new RaisedCounter(layer, place, picture) : null
        );

    private RaisedCounter? Raise(SceneObject? place, Func<SceneObject, SceneObject, RaisedCounter?> make)
    {
        if (place is null || !IsCovered(place))
            return null;
        if (_raised.TryGetValue(place, out var raised) && raised.IsThere)
        {
            raised.Stay();
            return raised;
        }
        _layer ??= MakeLayer();
        if (make(_layer, place) is not { } counter)
            return null;
        return _raised[place] = counter;
    }

    // "+1,000" rises from a reward in a window.
    private void ShowGain(SceneObject from, long amount)
    {
        if (amount <= 0 || from.FindAbove<UIPopupBase>() is null || GetTemplate("GainedNumber") is not { } number)
            return;
        _layer ??= MakeLayer();
        var place = _layer.MakeRect().FromScreen(PlaceOf(from));
        UIManager.Instance.CreateAsync<UITextAnimation>(
            number,
            _layer,
            text =>
            {
                text.ChangeShowText(amount);
                text.Owner.MakeRect().Offset = place;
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
