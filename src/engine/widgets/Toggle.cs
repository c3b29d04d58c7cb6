namespace Engine;

/// <summary>A switch that a tap turns on or off. In a group only one is on.</summary>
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

    /// <summary>Shown while the toggle is on.</summary>
    public SceneObject? OnMark { get; set; }

    /// <summary>Shown while the toggle is off.</summary>
    public SceneObject? OffMark { get; set; }

    /// <summary>Whether taps change nothing.</summary>
    public bool ReadOnly { get; set; }

    /// <summary>Raised when the toggle has changed. In a group, the one that goes off raises it before the one that goes on.</summary>
    public Signal<bool> Changed { get; } = new();

    /// <summary>The toggle's index among all children of its parent, inactive ones too.</summary>
    public int Index => Owner.SiblingIndex;

    /// <summary>Changes the toggle without raising `Changed`, neither here nor in the rest of the group.</summary>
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

/// <summary>Lets only one of its toggles be on at a time.</summary>
public class ToggleGroup : Component
{
    internal readonly List<Toggle> Members = [];

    public bool AllOffAllowed { get; set; }

    /// <summary>The toggle that is on; null when none is.</summary>
    public Toggle? Chosen => Members.Find(toggle => toggle.IsOn && !toggle.IsDead);

    /// <summary>Called when a toggle was turned on, except by `SetQuietly`.</summary>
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
