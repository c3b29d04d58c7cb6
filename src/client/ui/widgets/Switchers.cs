using Engine;

namespace Verdanth;

/// One of two looks.
public sealed class UIWidgetSwitcherBoolean : Component
{
    private SceneObject? _activeTrueSceneObject, _activeFalseSceneObject;
    private UIBaseAnimationContainer? _animContainer;

    /// Played when it becomes so.
    private string _trueEffector = "", _falseEffector = "";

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
}

/// One of several looks, by name or by place. Each may consist of several objects.
public sealed class UIWidgetSwitcherList : Component
{
    private Map<string, List<SceneObject>> _gameObjects = [];
    private string _defaultActiveObject = "";

    /// The one that is shown; an unknown name hides all.
    public void SetActiveSwitch(string? key)
    {
        foreach (var (name, objects) in _gameObjects)
            if (name != key) objects.ForEach(static one => one.SetActiveSafe(false));
        if (key is not null) _gameObjects.Get(key)?.ForEach(static one => one.SetActiveSafe(true));
    }

    /// -1 hides all; a place that there is not changes nothing.
    public void SetActiveSwitch(int index)
    {
        if (index < _gameObjects.Count) SetActiveSwitch(index < 0 ? null : _gameObjects.At(index).Key);
    }

    public void SetInactiveAll() => SetActiveSwitch(null);

    protected override void OnCreated()
    {
        if (_defaultActiveObject.Length > 0) SetActiveSwitch(_defaultActiveObject);
    }
}
