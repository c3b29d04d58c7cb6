namespace Verdanth;

/// <summary>
/// Sets one value in several components that a template lists, for instance a time that is shown in two places. Leaves out components that
/// are missing or destroyed.
/// </summary>
[Inline]
public abstract class UIBaseComponentSingleValueSetter<TComponent, TValue>
    where TComponent : Component
{
    public List<TComponent> Components = [];

    public virtual void SetValue(TValue value)
    {
        foreach (var component in Components)
            if (component.IsAlive())
                Set(component, value);
    }

    protected abstract void Set(TComponent component, TValue value);
}

[Listed]
public sealed class UIORVEKTextSetter : UIBaseComponentSingleValueSetter<UIORVEKText, string?>
{
    protected override void Set(UIORVEKText component, string? value) => component.SetTextSafe(value);
}

/// <summary>Sets the time of labels whose template says that they show one. Other labels stay as they are.</summary>
[Listed]
public sealed class UIORVEKTextDateTimeSetter : UIBaseComponentSingleValueSetter<UIORVEKText, DateTime>
{
    protected override void Set(UIORVEKText component, DateTime value) => component.SetTime(value);
}

[Listed]
public sealed class UIORVEKTextTimeSpanSetter : UIBaseComponentSingleValueSetter<UIORVEKText, TimeSpan>
{
    protected override void Set(UIORVEKText component, TimeSpan value) => component.SetTime(value);
}

[Listed]
public sealed class UISpriteSetter : UIBaseComponentSingleValueSetter<Picture, Sprite?>
{
    /// <summary>Whether null leaves the pictures as they are.</summary>
    public bool SetIfOnlyValid = true;

    public override void SetValue(Sprite? value)
    {
        if (value is not null || !SetIfOnlyValid)
            base.SetValue(value);
    }

    protected override void Set(Picture component, Sprite? value) => component.Sprite = value;
}

[Listed]
public sealed class UIReddotBindingSetter : UIBaseComponentSingleValueSetter<Reddot, ReddotHandler?>
{
    protected override void Set(Reddot component, ReddotHandler? value) => component.UpdateReddotBinding(value);
}
