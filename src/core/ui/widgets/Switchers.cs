using Engine;

namespace Verdanth;

/// <summary>One of two looks.</summary>
public sealed class UIWidgetSwitcherBoolean : Component
{
    private SceneObject? _activeTrueSceneObject,
        _activeFalseSceneObject;

    /// <summary>Shown at first, in place of both.</summary>
    private SceneObject? _defaultActiveObject;
    private UIBaseAnimationContainer? _animContainer;

    /// <summary>Played when it becomes so.</summary>
    private string _trueEffector = "",
        _falseEffector = "";

    public void SetActiveSwitch(bool isActive)
    {
        _activeTrueSceneObject.SetActiveSafe(isActive);
        _activeFalseSceneObject.SetActiveSafe(!isActive);
        _animContainer.OrNull()?.PlayAnim(isActive ? _trueEffector : _falseEffector).Forget();
    }

    public void SetInactiveAll()
    {
        _activeTrueSceneObject.SetActiveSafe(false);
        _activeFalseSceneObject.SetActiveSafe(false);
    }

    protected override void OnCreated()
    {
        if (_defaultActiveObject is null)
            return;
        SetInactiveAll();
        _defaultActiveObject.Active = true;
    }
}

/// <summary>One of several looks, each of any number of objects, as a member of the screen that switches it.</summary>
[Inline]
public sealed class UIWidgetBaseSwitcher
{
    public Map<string, List<SceneObject>> ComponentMap = [];

    /// <summary>An unknown name hides all.</summary>
    public void SetActiveWidgets(string? activeKey) => ComponentMap.ShowOnly(activeKey);
}

/// <summary>The same as a component, by name or by place.</summary>
public class UIWidgetSwitcherList : Component
{
    private protected Map<string, List<SceneObject>> _gameObjects = [];
    private string _defaultActiveObject = "";

    /// <summary>The one that is shown; an unknown name hides all.</summary>
    public virtual void SetActiveSwitch(string? key) => _gameObjects.ShowOnly(key);

    /// <summary>-1 hides all; a place that there is not changes nothing.</summary>
    public void SetActiveSwitch(int index)
    {
        if (index < _gameObjects.Count)
            SetActiveSwitch(index < 0 ? default(string) : _gameObjects.At(index).Key);
    }

    /// <summary>The look that the object belongs to; one that belongs to none hides all.</summary>
    public void SetActiveSwitch(SceneObject shown) =>
        SetActiveSwitch(_gameObjects.Where(look => look.Value.Contains(shown)).Select(static look => look.Key).FirstOrDefault());

    public void SetInactiveAll() => SetActiveSwitch(-1);

    protected override void OnCreated()
    {
        if (_defaultActiveObject.Length > 0)
            _gameObjects.ShowOnly(_defaultActiveObject);
    }
}

/// <summary>The same, but what was shown stays until the animation with the name of the new look has played.</summary>
public sealed class UIWidgetsSwitcherList : UIWidgetSwitcherList
{
    [Required]
    private UIBaseAnimationContainer _animContainer = null!;
    private int _switches;

    public override void SetActiveSwitch(string? key)
    {
        _switches++;
        if (key is not null && _gameObjects.ContainsKey(key) && _animContainer.HasAnim(key))
            Play(key).Forget();
        else
            base.SetActiveSwitch(key);
    }

    private async Task Play(string key)
    {
        var turn = _switches;
        _gameObjects[key].SetActiveSafe(true);
        await _animContainer.PlayAnim(key);
        if (turn == _switches)
            base.SetActiveSwitch(key);
    }
}

internal static class LooksExtensions
{
    /// <summary>An object may belong to several looks: all others go before the one comes.</summary>
    public static void ShowOnly(this Map<string, List<SceneObject>> looks, string? key)
    {
        foreach (var (name, objects) in looks)
            if (name != key)
                objects.SetActiveSafe(false);
        looks.Get(key).SetActiveSafe(true);
    }
}
