using OBase.Network;

namespace Verdanth.Entries;

/// <summary>
/// Connects a feature with the game. Each feature has one such class in its folder, listed in `GameFeatures`. The instance lives as long as
/// the program and keeps no state: each call looks the managers up, since every restart of the game makes new ones.
/// </summary>
public abstract class GameFeature
{
    private MessageHandlers _handlers = null!;

    /// <summary>Registers the feature's message handlers with `On`. Called once in the program's life.</summary>
    protected virtual void Bind() { }

    /// <summary>
    /// Registers this feature's conditions. They decide which floating interface shows over buildings and map objects. Called once, when
    /// the program starts.
    /// </summary>
    public virtual void Answer(FloatingFacts facts) { }

    /// <summary>Connects the feature's events to those that open and close floating interface. Called at each start of the game.</summary>
    public virtual void BindFloating(UIFloatingEventControl floating) { }

    /// <summary>
    /// Called when all managers exist, before the login. Registers buildings' buttons, types of timed jobs and shortcut commands.
    /// </summary>
    public virtual void Start() { }

    /// <summary>
    /// Called when the server has sent everything about the player; the main screen is not open yet. Not called on a visit to another
    /// world.
    /// </summary>
    public virtual void EndLogin() { }

    /// <summary>Called when the player's city is on the map, just before the main screen opens.</summary>
    public virtual void CityBuilt() { }

    /// <summary>Called when the main screen is open, before the camera's first flight.</summary>
    public virtual void Entered() { }

    /// <summary>Called when the camera's first flight is over and the player can play.</summary>
    public virtual void Arrived() { }

    /// <summary>Called when the player leaves for another world. Removes what must not be seen in that world.</summary>
    public virtual void ClearWorld() { }

    /// <summary>Called when the main screen of a visited world is open.</summary>
    public virtual void Visiting() { }

    /// <summary>
    /// Sets the handler of a message, which runs on the main thread, in the order of arrival. A second handler for the same message throws.
    /// </summary>
    protected void On<T>(Action<T> handler)
        where T : INetworkSerializable => _handlers.Add(handler);

    /// <summary>
    /// Turns off the ordinary error popup when the server refuses with one of these codes, or with any code if none is given: the feature
    /// then tells the player itself. For a single request, use the parameter `handlesErrors` of `NetworkManager.Send`.
    /// </summary>
    protected void TellRefusals<T>(params EResultCS[] codes)
        where T : INetworkSerializable => _handlers.TellRefusals<T>(codes);

    internal void Bind(MessageHandlers handlers)
    {
        _handlers = handlers;
        Bind();
    }
}
