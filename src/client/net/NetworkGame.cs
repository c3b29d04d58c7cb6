using System.Numerics;
using Verdanth;

namespace ClientNetwork;

/// <summary>What the network connections need of the game. `GameConnection` provides it; tests of the network have a stand-in.</summary>
public abstract class NetworkGame
{
    /// <summary>
    /// False while the game starts or is torn down. Requests are refused then, and messages dropped, except those of a login.
    /// </summary>
    public abstract bool IsInGame { get; }

    /// <summary>
    /// Tears the game down and begins it again: at the login screen or, for a reconnect, directly in the game, where the toast is shown.
    /// </summary>
    public abstract void Flush(EFlushMode mode, string? toastId = null);

    /// <summary>Blocks the player's input until the returned token is disposed.</summary>
    public abstract IDisposable BlockInput(string reason);

    /// <summary>Blocks the player's input like `BlockInput`, and also hides the world.</summary>
    public abstract IDisposable CoverScreen(string reason);

    /// <summary>Shows a popup above everything, even while input is blocked.</summary>
    public abstract void ShowPopup(string id, Action closed);

    /// <summary>Tells the player why the server refused something.</summary>
    public abstract void ShowServerError(EResultCS code);

    public abstract void ShowToast(string id, string? text = null);

    /// <summary>Called when a login at the gateway or at a game server begins.</summary>
    public abstract void OnConnecting();

    /// <summary>Called when the connection to the game server is lost. It may come back.</summary>
    public abstract void OnConnectionLost();

    /// <summary>Called when the session goes on over a new connection. Objects on the map may have changed meanwhile.</summary>
    public abstract void OnReconnectEstablished();

    /// <summary>
    /// Called when the server has sent everything about the player. The game must call `NetworkManager.OnSocialLogined`: on a visit at
    /// once, otherwise when it shows the player's world.
    /// </summary>
    public abstract void EndLogin();

    /// <summary>
    /// Called when the account has no character. The game must call `NetworkManager.OnSocialLogined` at once, and `CreateAccount` after the
    /// player's choice.
    /// </summary>
    public abstract void ChooseCivilization();

    /// <summary>Removes everything on the map, and the city, before the player leaves for another world.</summary>
    public abstract void ClearWorld();

    /// <summary>Opens the scene of a visited world, whose data has arrived. Input is still blocked.</summary>
    public abstract Task ShowVisitedWorld();

    /// <summary>Moves the camera to a position in the visited world, or to where visits begin if it is null.</summary>
    public abstract Task LookAtVisitedWorld(Vector2? pos);

    /// <summary>
    /// Ends a visit: the game begins again at home and shows the position or the object. Without either it shows the player's city.
    /// </summary>
    public abstract void ReturnHome(Vector2? pos, long objectId, string? toastId);

    public abstract ELanguageType Language { get; }

    /// <summary>The name of a new character until its player chooses one.</summary>
    public abstract string NewCharacterName { get; }

    /// <summary>The versions of the program, its content and the network protocol.</summary>
    public abstract (int Client, int Resource, int Network) Revision { get; }

    /// <summary>Returns a number that was saved on this device, or 0.</summary>
    public abstract long SavedNumber(string key);

    public abstract void SaveNumber(string key, long value);
}
