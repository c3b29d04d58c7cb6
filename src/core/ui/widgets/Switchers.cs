namespace Verdanth;

/// <summary>Shows one of two objects, depending on a boolean.</summary>
public sealed class UIWidgetSwitcherBoolean : Component
{
    private SceneObject? _activeTrueSceneObject,
        _activeFalseSceneObject;

    // The object that is shown until the first switch.
    private SceneObject? _defaultActiveObject;
    private UIBaseAnimationContainer? _animContainer;

    // The names of the animations that are played when the value becomes true or false.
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

/// <summary>
/// Shows one of several looks, each of which is a list of objects. This is a member of the screen that switches it; `UIWidgetSwitcherList`
/// does the same as a component.
/// </summary>
[Inline]
public sealed class UIWidgetBaseSwitcher
{
    public Map<string, List<SceneObject>> ComponentMap = [];

    /// <summary>Shows the look with this name and hides all others. An unknown name hides all.</summary>
    public void SetActiveWidgets(string? activeKey) => ComponentMap.ShowOnly(activeKey);
}

/// <summary>Shows one of several looks, each of which is a list of objects. The look is chosen by its name or index.</summary>
public class UIWidgetSwitcherList : Component
{
    private protected Map<string, List<SceneObject>> _gameObjects = [];
    private string _defaultActiveObject = "";

    /// <summary>Shows the look with this name and hides all others. An unknown name hides all.</summary>
    public virtual void SetActiveSwitch(string? key) => _gameObjects.ShowOnly(key);

    /// <summary>Shows the look with this index. -1 hides all; an index that is too high changes nothing.</summary>
    public void SetActiveSwitch(int index)
    {
        if (index < _gameObjects.Count)
            SetActiveSwitch(index < 0 ? default(string) : _gameObjects.At(index).Key);
    }

    /// <summary>Shows the look that contains this object. An object that is in none hides all.</summary>
    public void SetActiveSwitch(SceneObject shown) =>
        SetActiveSwitch(_gameObjects.Where(look => look.Value.Contains(shown)).Select(static look => look.Key).FirstOrDefault());

    public void SetInactiveAll() => SetActiveSwitch(-1);

    protected override void OnCreated()
    {
        if (_defaultActiveObject.Length > 0)
            _gameObjects.ShowOnly(_defaultActiveObject);
    }
}

/// <summary>Like `UIWidgetSwitcherList`, but the old look is only hidden when the animation named after the new look has played.</summary>
[Listed]
public sealed class UIWidgetsSwitcherList : UIWidgetSwitcherList
{
    [Required]
    private UIBaseAnimationContainer _animContainer;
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
    /// <summary>Shows one look and hides all others. They are hidden first, since an object may belong to several looks.</summary>
    public static void ShowOnly(this Map<string, List<SceneObject>> looks, string? key)
    {
        foreach (var (name, objects) in looks)
            if (name != key)
                objects.SetActiveSafe(false);
        looks.Get(key).SetActiveSafe(true);
    }
}
