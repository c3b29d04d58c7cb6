using System.Numerics;
using Engine;
using NetworkMessage;
using R3;
using Verdanth;

namespace ClientNetwork;

/// What the connections ask of the game around them. Each part of the game answers its own lines; until it does, the log
/// tells and the connection goes its way.
public class NetworkGame
{
    private readonly Dictionary<string, long> _numbers = [];

    /// False while the game starts or is torn down: requests are refused then, and messages dropped.
    public virtual bool IsInGame => GameStarter.GameState == GameStarter.EGameState.Ingame;

    /// Tears the game down and builds it anew: to the login scene, or straight back into the game.
    public virtual void Flush(GameStarter.EFlushMode mode)
    {
        Log.Warning($"The game ends where it should begin anew ({mode}).");
        Runtime.Current.Quit();
    }

    /// Keeps the player's hands off the game until the token is disposed.
    public virtual IDisposable BlockInput(string reason)
    {
        Log.Info(reason);
        return Disposable.Empty;
    }

    /// Shows a notice above everything, also above blocked input.
    public virtual void ShowPopup(string id, Action closed)
    {
        Log.Warning(id);
        closed();
    }

    /// Tells the player why the server refused something.
    public virtual void ShowServerError(EResultCS code) => Log.Warning($"The server refused: {code}.");

    public virtual void ShowToast(string id, string? text = null) => Log.Info(text ?? id);

    /// The gateway is asked for a game server.
    public virtual void OnConnecting() { }

    /// The game server's connection is lost; perhaps it comes back.
    public virtual void OnConnectionLost() { }

    /// The session goes on with a new connection: what is on the map may have changed meanwhile.
    public virtual void OnReconnectEstablished() { }

    /// The server has told everything about the player. Answer with `NetworkManager.OnSocialLogined` when the game shows it.
    public virtual void EndLogin() => NetworkManager.Instance.OnSocialLogined();

    /// The account has no character. Answer with `NetworkManager.OnSocialLogined`, and later with `CreateAccount`.
    public virtual void ChooseCivilization()
    {
        NetworkManager.Instance.OnSocialLogined();
        NetworkManager.Instance.CreateAccount((ECivilizationType)1);
    }

    /// The player leaves for another world: everything on the map goes, and the city.
    public virtual void ClearWorld() { }

    /// The visited world has told about itself: its scene can open, still behind blocked input.
    public virtual Task ShowVisitedWorld() => Task.CompletedTask;

    /// Moves the camera there, or to where visits begin.
    public virtual Task LookAtVisitedWorld(Vector2? pos) => Task.CompletedTask;

    /// Begins the game anew at home and looks at the place, the object or the player's city.
    public virtual void ReturnHome(Vector2? pos, long objectId, string? toastId) => Flush(GameStarter.EFlushMode.Reconnect);

    public virtual ELanguageType Language => ELanguageType.en;

    /// The name of a character that its player has not named yet.
    public virtual string NewCharacterName => "";

    /// Revisions of the program, its content and the protocol.
    public virtual (int Client, int Resource, int Network) Revision => (0, 0, 0);

    /// A number that was saved on this device, or 0.
    public virtual long SavedNumber(string key) => _numbers.GetValueOrDefault(key);

    public virtual void SaveNumber(string key, long value) => _numbers[key] = value;
}
