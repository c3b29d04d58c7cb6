using System.Numerics;
using NetworkMessage;
using Verdanth;

namespace ClientNetwork;

/// <summary>What the connections ask of the game around them: `GameConnection` answers, and in tests of the network a stand-in.</summary>
public abstract class NetworkGame
{
    /// <summary>False while the game starts or is torn down: requests are refused then, and messages dropped.</summary>
    public abstract bool IsInGame { get; }

    /// <summary>Tears the game down and builds it anew: to the login scene, or straight back into the game, where the toast is shown.</summary>
    public abstract void Flush(EFlushMode mode, string? toastId = null);

    /// <summary>Keeps the player's hands off the game until the token is disposed.</summary>
    public abstract IDisposable BlockInput(string reason);

    /// <summary>Like `BlockInput`, and hides what happens to the world meanwhile.</summary>
    public abstract IDisposable CoverScreen(string reason);

    /// <summary>Shows a notice above everything, also above blocked input.</summary>
    public abstract void ShowPopup(string id, Action closed);

    /// <summary>Tells the player why the server refused something.</summary>
    public abstract void ShowServerError(EResultCS code);

    public abstract void ShowToast(string id, string? text = null);

    /// <summary>The gateway is asked for a game server.</summary>
    public abstract void OnConnecting();

    /// <summary>The game server's connection is lost; perhaps it comes back.</summary>
    public abstract void OnConnectionLost();

    /// <summary>The session goes on with a new connection: what is on the map may have changed meanwhile.</summary>
    public abstract void OnReconnectEstablished();

    /// <summary>
    /// The server has told everything about the player. Answer with `NetworkManager.OnSocialLogined` when the game shows it.
    /// </summary>
    public abstract void EndLogin();

    /// <summary>The account has no character. Answer with `NetworkManager.OnSocialLogined`, and later with `CreateAccount`.</summary>
    public abstract void ChooseCivilization();

    /// <summary>The player leaves for another world: everything on the map goes, and the city.</summary>
    public abstract void ClearWorld();

    /// <summary>The visited world has told about itself: its scene can open, still behind blocked input.</summary>
    public abstract Task ShowVisitedWorld();

    /// <summary>Moves the camera there, or to where visits begin.</summary>
    public abstract Task LookAtVisitedWorld(Vector2? pos);

    /// <summary>Begins the game anew at home and looks at the place, the object or the player's city.</summary>
    public abstract void ReturnHome(Vector2? pos, long objectId, string? toastId);

    public abstract ELanguageType Language { get; }

    /// <summary>The name of a character that its player has not named yet.</summary>
    public abstract string NewCharacterName { get; }

    /// <summary>Revisions of the program, its content and the protocol.</summary>
    public abstract (int Client, int Resource, int Network) Revision { get; }

    /// <summary>A number that was saved on this device, or 0.</summary>
    public abstract long SavedNumber(string key);

    public abstract void SaveNumber(string key, long value);
}
