using System.Numerics;
using Engine;
using NetworkMessage;
using R3;
using Verdanth;

namespace ClientNetwork;

/// <summary>
/// What the connections ask of the game around them. Each part of the game answers its own lines; until it does, the log
/// tells and the connection goes its way.
/// </summary>
public class NetworkGame
{
    private readonly Dictionary<string, long> _numbers = [];

    /// <summary>False while the game starts or is torn down: requests are refused then, and messages dropped.</summary>
    public virtual bool IsInGame => GameStarter.GameState == GameStarter.EGameState.Ingame;

    /// <summary>Tears the game down and builds it anew: to the login scene, or straight back into the game.</summary>
    public virtual void Flush(GameStarter.EFlushMode mode)
    {
        Log.Warning($"The game ends where it should begin anew ({mode}).");
        Runtime.Current.Quit();
    }

    /// <summary>Keeps the player's hands off the game until the token is disposed.</summary>
    public virtual IDisposable BlockInput(string reason)
    {
        Log.Info(reason);
        return Disposable.Empty;
    }

    /// <summary>Shows a notice above everything, also above blocked input.</summary>
    public virtual void ShowPopup(string id, Action closed)
    {
        Log.Warning(id);
        closed();
    }

    /// <summary>Tells the player why the server refused something.</summary>
    public virtual void ShowServerError(EResultCS code) => Log.Warning($"The server refused: {code}.");

    public virtual void ShowToast(string id, string? text = null) => Log.Info(text ?? id);

    /// <summary>The gateway is asked for a game server.</summary>
    public virtual void OnConnecting() { }

    /// <summary>The game server's connection is lost; perhaps it comes back.</summary>
    public virtual void OnConnectionLost() { }

    /// <summary>The session goes on with a new connection: what is on the map may have changed meanwhile.</summary>
    public virtual void OnReconnectEstablished() { }

    /// <summary>
    /// The server has told everything about the player. Answer with `NetworkManager.OnSocialLogined` when the game shows it.
    /// </summary>
    public virtual void EndLogin() => NetworkManager.Instance.OnSocialLogined();

    /// <summary>The account has no character. Answer with `NetworkManager.OnSocialLogined`, and later with `CreateAccount`.</summary>
    public virtual void ChooseCivilization()
    {
        NetworkManager.Instance.OnSocialLogined();
        NetworkManager.Instance.CreateAccount((ECivilizationType)1);
    }

    /// <summary>The player leaves for another world: everything on the map goes, and the city.</summary>
    public virtual void ClearWorld() { }

    /// <summary>The visited world has told about itself: its scene can open, still behind blocked input.</summary>
    public virtual Task ShowVisitedWorld() => Task.CompletedTask;

    /// <summary>Moves the camera there, or to where visits begin.</summary>
    public virtual Task LookAtVisitedWorld(Vector2? pos) => Task.CompletedTask;

    /// <summary>Begins the game anew at home and looks at the place, the object or the player's city.</summary>
    public virtual void ReturnHome(Vector2? pos, long objectId, string? toastId) => Flush(GameStarter.EFlushMode.Reconnect);

    public virtual ELanguageType Language => ELanguageType.en;

    /// <summary>The name of a character that its player has not named yet.</summary>
    public virtual string NewCharacterName => "";

    /// <summary>Revisions of the program, its content and the protocol.</summary>
    public virtual (int Client, int Resource, int Network) Revision => (0, 0, 0);

    /// <summary>A number that was saved on this device, or 0.</summary>
    public virtual long SavedNumber(string key) => _numbers.GetValueOrDefault(key);

    public virtual void SaveNumber(string key, long value) => _numbers[key] = value;
}
