using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>What the core asks of the game around it: `GameAround` answers.</summary>
public abstract class CoreGame
{
    /// <summary>Set as soon as the game's own code is loaded.</summary>
    public static CoreGame Current { get; set; } = null!;

    /// <summary>Ends with the running game, whatever ends it.</summary>
    public abstract Lifetime Exit { get; }

    /// <summary>For all awaited work of the running game.</summary>
    public abstract CancellationToken ExitToken { get; }

    public abstract bool IsQuitting { get; }

    /// <summary>Ends all managers when the program ends.</summary>
    public abstract Task EndAtQuit();

    /// <summary>How far the camera is from the ground, the present level first.</summary>
    public abstract Observable<ELevelOfDetail> LevelOfDetail { get; }

    /// <summary>Calls with the present quality, and at each change.</summary>
    public abstract IDisposable SubscribeGraphicQuality(Action<int> action);

    /// <summary>The colour of a stat's number, as markup takes it; empty until the settings are loaded.</summary>
    public abstract string StatColor(EStatDisplayType type);

    /// <summary>Shows a developer the machine and the state that it enters, if one is looking.</summary>
    public abstract void Watch(TransitionableInfoBase machine, string? state);
}
