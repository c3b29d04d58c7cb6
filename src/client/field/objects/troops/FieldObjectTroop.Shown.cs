namespace Verdanth;

/// <summary>What icons, tags and lists show of a troop. Scouts and carriages override it, since they have states of their own.</summary>
public abstract partial class FieldObjectTroop
{
    /// <summary>Raised when a scout's or carriage's own state has changed, for which `OnTroopStateChanged` is not raised.</summary>
    public Signal OnStateIconChanged { get; } = new();

    /// <summary>Raised when the troop has been selected, grabbed or released.</summary>
    public Signal OnSelectionChanged { get; } = new();

    public virtual Sprite? GetStateIcon() => TroopResource.Instance.FindStateIcon(CurrentTroopState);

    /// <summary>Returns the time until the troop finishes what it is doing; zero when no end is known.</summary>
    public virtual TimeSpan GetTimeLeft() => GetEstimatedArrivalTime();

    /// <summary>Returns when the troop's work, such as exploring, began and when it ends; null while it does no such work.</summary>
    public virtual (DateTime Start, DateTime End)? GetWorkSpan() => null;

    /// <summary>Returns the resources that the troop carries.</summary>
    public virtual IEnumerable<(ECurrencyType Type, long Amount)> GetCargo() => [];

    /// <summary>Returns what the camera goes to when the player looks for the troop; null when that isn't known.</summary>
    public virtual ICameraFocusable? GetCameraFollowingTarget() => this;
}
