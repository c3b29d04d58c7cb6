using NetworkMessage;
using OBase.Network;

namespace Verdanth.Entries;

/// <summary>
/// How a feature joins the game: one such class in its folder, named in `GameFeatures`. It lives as long as the program and keeps no
/// state: it looks its managers up when it is called, since they change with every restart of the game.
/// </summary>
public abstract class GameFeature
{
    private MessageHandlers _handlers = null!;

    /// <summary>Calls `On` for every message of the feature. Once in the program's life.</summary>
    protected virtual void Bind() { }

    /// <summary>Answers the conditions of floating interface that are about this feature. Once in the program's life.</summary>
    public virtual void Answer(FloatingFacts facts) { }

    /// <summary>Turns the feature's events into those of floating interface. At each start of the game.</summary>
    public virtual void BindFloating(UIFloatingEventControl floating) { }

    /// <summary>The managers are made and the login is still to come: the place for buildings' buttons, kinds of work and shortcut commands.</summary>
    public virtual void Start() { }

    /// <summary>The server has told everything about the player; the main screen is not open yet. Not called on a visit.</summary>
    public virtual void EndLogin() { }

    /// <summary>The player's city stands on the ground; the main screen opens next.</summary>
    public virtual void CityBuilt() { }

    /// <summary>The main screen is open, and the camera is about to fly.</summary>
    public virtual void Entered() { }

    /// <summary>The camera has ended its first flight: the player can play.</summary>
    public virtual void Arrived() { }

    /// <summary>The player leaves for another world: takes down what must not be seen there.</summary>
    public virtual void ClearWorld() { }

    /// <summary>The main screen of a visited world is open.</summary>
    public virtual void Visiting() { }

    /// <summary>Runs on the main thread, in the order of arrival. A message has one handler; a second one is refused.</summary>
    protected void On<T>(Action<T> handler)
        where T : INetworkSerializable => _handlers.Add(handler);

    /// <summary>
    /// The feature tells the player by itself when the server refuses with one of these codes, or with any if none is named. Who does so for
    /// a single request says it to `NetworkManager.Send`.
    /// </summary>
    protected void TellRefusals<T>(params EResultCS[] codes)
        where T : INetworkSerializable => _handlers.TellRefusals<T>(codes);

    internal void Bind(MessageHandlers handlers)
    {
        _handlers = handlers;
        Bind();
    }
}
