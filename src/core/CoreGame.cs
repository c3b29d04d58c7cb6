using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>What the core needs from the game around it. The client implements this in `GameAround`.</summary>
public abstract class CoreGame
{
    /// <summary>The client's `GameAround`, set as soon as the client's code is loaded.</summary>
    public static CoreGame Current { get; set; } = null!;

    /// <summary>Ends when the running game ends, for whatever reason.</summary>
    public abstract Lifetime Exit { get; }

    /// <summary>Cancelled when the running game ends. For everything that the game awaits.</summary>
    public abstract CancellationToken ExitToken { get; }

    public abstract bool IsQuitting { get; }

    /// <summary>Ends all managers when the program ends.</summary>
    public abstract Task EndAtQuit();

    /// <summary>How far the camera is from the ground. A subscriber gets the present level at once.</summary>
    public abstract Observable<ELevelOfDetail> LevelOfDetail { get; }

    /// <summary>Calls `action` with the present graphic quality, and again at each change.</summary>
    public abstract IDisposable SubscribeGraphicQuality(Action<int> action);

    /// <summary>The colour in which texts show a stat, such as "#RRGGBBAA"; empty until the settings are loaded.</summary>
    public abstract string StatColor(EStatDisplayType type);

    /// <summary>
    /// Reports a state machine to the developer's state viewer, if it is open. `state` is the state that the machine enters, or null when
    /// the machine only updates.
    /// </summary>
    public abstract void Watch(TransitionableInfoBase machine, string? state);
}
