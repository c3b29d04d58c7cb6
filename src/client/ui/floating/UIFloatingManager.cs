using Engine;
using R3;

namespace Verdanth;

/// Makes what hangs over things in the world, at most one of each template for a target.
public sealed class UIFloatingManager : ComponentSingleton<UIFloatingManager>
{
    private readonly Dictionary<(IFloatable Target, string Template), UIFloatingBase> _opened = [];

    /// Opens it, or fills the one that is open anew.
    public UIFloatingBase? CreateFloating(string template, IFloatable target, params object[] paramList)
    {
        var key = (target, template);
        if (!_opened.TryGetValue(key, out var floating) || !floating.IsAlive() || floating.IsClosingOrClosed)
        {
            var canvas = UIManager.Instance.GetFloatingCanvas(EFloatingTargetCanvas.OnTheFog_WhenFogCleared).Owner;
            floating = UIManager.Instance.Create<UIFloatingBase>(Assets.Get<Template>(template).EndWith(Life).Value, canvas);
            if (floating is null) return null;
            _opened[key] = floating;
            var made = floating;
            floating.ClosedEvent.Subscribe(_ =>
            {
                if (_opened.GetValueOrDefault(key) == made) _opened.Remove(key);
            });
        }
        floating.SetData(target, paramList);
        return floating;
    }

    public UIFloatingBase? GetFloating(IFloatable target, string template) => _opened.GetValueOrDefault((target, template)).OrNull();

    public void CloseFloating(IFloatable target, string template) => GetFloating(target, template)?.Close();

    public void CloseFloatings(IFloatable target)
    {
        foreach (var (key, floating) in _opened.ToArray())
            if (key.Target == target) floating.OrNull()?.Close();
    }

    public void CloseAll()
    {
        foreach (var floating in _opened.Values.ToArray()) floating.OrNull()?.Close();
    }
}
