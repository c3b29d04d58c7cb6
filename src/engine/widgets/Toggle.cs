namespace Engine;

/// <summary>On or off, changed by a tap. In a group only one is on.</summary>
public class Toggle : Component, ITakesClick, ITakesHover
{
    private bool _isOn;
    private ToggleGroup? _group;

    public bool IsOn
    {
        get => _isOn;
        set => Set(value, loud: true);
    }

    public ToggleGroup? Group
    {
        get => _group;
        set
        {
            if (_group == value)
                return;
            _group?.Members.Remove(this);
            _group = value;
            _group?.Members.Add(this);
            if (_group is not null && _isOn)
                _group.TurnOthersOff(this, loud: true);
        }
    }

    /// <summary>Shown while it is on; and while it is off.</summary>
    public SceneObject? OnMark { get; set; }
    public SceneObject? OffMark { get; set; }

    /// <summary>Taps change nothing.</summary>
    public bool ReadOnly { get; set; }

    /// <summary>Only with a real change. The old one of a group tells its "off" before the new one its "on".</summary>
    public Signal<bool> Changed { get; } = new();

    /// <summary>Its place among all its siblings, those that are off included.</summary>
    public int Index => Owner.SiblingIndex;

    /// <summary>Raises no signal, nor do the others of the group.</summary>
    public void SetQuietly(bool on) => Set(on, loud: false);

    public virtual void OnClick(Finger finger)
    {
        if (!ReadOnly)
            IsOn = !IsOn;
    }

    internal override void Woken() => Show();

    internal override void Leave() => Group = null;

    internal void Switch(bool on, bool loud)
    {
        _isOn = on;
        Show();
        if (!loud)
            return;
        Changed.Raise(on);
        if (on)
            _group?.OnTurnedOn(this);
    }

    private void Set(bool on, bool loud)
    {
        if (_isOn == on)
            return;
        if (on)
            _group?.TurnOthersOff(this, loud);
        else if (_group is { AllOffAllowed: false } group && !group.IsAnotherOn(this))
            return;
        Switch(on, loud);
    }

    private void Show()
    {
        if (OnMark.IsAlive())
            OnMark.Active = _isOn;
        if (OffMark.IsAlive())
            OffMark.Active = !_isOn;
    }
}

/// <summary>Lets only one of its toggles be on.</summary>
public class ToggleGroup : Component
{
    internal readonly List<Toggle> Members = [];

    public bool AllOffAllowed { get; set; }

    /// <summary>The one that is on.</summary>
    public Toggle? Chosen => Members.Find(toggle => toggle.IsOn && !toggle.IsDead);

    /// <summary>One of them was turned on by the player, or by code that wants it told.</summary>
    protected internal virtual void OnTurnedOn(Toggle toggle) { }

    internal bool IsAnotherOn(Toggle toggle) => Members.Exists(other => other != toggle && other.IsOn && !other.IsDead);

    internal void TurnOthersOff(Toggle chosen, bool loud)
    {
        // A listener may add or remove members.
        foreach (var other in Members.ToArray())
            if (other != chosen && other.IsOn && !other.IsDead)
                other.Switch(false, loud);
        Members.RemoveAll(static toggle => toggle.IsDead);
    }
}
