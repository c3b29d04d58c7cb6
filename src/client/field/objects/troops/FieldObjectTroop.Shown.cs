using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What icons, tags and lists tell of any troop. Scouts and carriages answer by states of their own.</summary>
public abstract partial class FieldObjectTroop
{
    /// <summary>A state of its own has changed that `OnTroopStateChanged` does not tell of.</summary>
    public Signal OnStateIconChanged { get; } = new();

    /// <summary>It was selected, grabbed or let go.</summary>
    public Signal OnSelectionChanged { get; } = new();

    public virtual Sprite? GetStateIcon() => TroopResource.Instance.FindStateIcon(CurrentTroopState);

    /// <summary>Until what it does now is done; zero when that has no end.</summary>
    public virtual TimeSpan GetTimeLeft() => GetEstimatedArrivalTime();

    /// <summary>From when to when it works where it stands; null while it does not.</summary>
    public virtual (DateTime Start, DateTime End)? GetWorkSpan() => null;

    /// <summary>The resources that it carries.</summary>
    public virtual IEnumerable<(ECurrencyType Type, long Amount)> GetCargo() => [];

    /// <summary>Where the camera finds it; null when that is not known.</summary>
    public virtual ICameraFocusable? GetCameraFollowingTarget() => this;
}
