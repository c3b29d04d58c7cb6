using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Opens the developers' tools by key or touch. Each tool is made on its first use. None opens against a live server.</summary>
public sealed class CheatManager : ComponentSingleton<CheatManager>
{
    private const Key CheatOnKey = Key.Grave;
    private const int CheatOnTouchCount = 3;
    private const int FPSGraphOnTouchCount = 4;

    // Seconds that a touch with three fingers waits for a fourth finger before it opens the cheat menu.
    private const double FourthFingerSeconds = 0.25;

    private readonly Lifetime _fingers = new();

    private SceneObject? _cheatMenu;
    private SceneObject? _fpsGraph;
    private SceneObject? _logView;

    /// <summary>When true, none of the tools can be opened until the game restarts.</summary>
    public bool DoNotOpenCheat { get; set; }

    public static string AppInfo => $"Verdanth {Device.Version}   {ClientData.ServerType} server {ClientData.GateWayServerIp}";

    public CustomGrid Grid { get; } = new();

    public bool IsMenuOpen => _cheatMenu.OrNull()?.Active == true;
    public bool IsGraphOpen => _fpsGraph.OrNull()?.Active == true;

    private bool MayOpen => !DoNotOpenCheat && ClientData.ServerType != ClientData.EServerType.Live;

    public void OnActiveCheatMenu(bool isActive) => Show(ref _cheatMenu, CheatResource.Instance.CheatAsset, isActive);

    public void OnActiveFPSGraph(bool isActive) => Show(ref _fpsGraph, CheatResource.Instance.FpsGraph, isActive);

    /// <summary>Shows or hides the log view. While it is shown, the network's messages are logged, too.</summary>
    public void UseLog(bool isUsed)
    {
        ExceptionLogHandler.Current.IsUseLog = isUsed;
        NetworkRun.Current.LogsTraffic = isUsed;
        Show(ref _logView, CheatResource.Instance.LogView, isUsed);
    }

    public static void MoveCity(Vector2 place)
    {
        if (Send("CityMove", FormattableString.Invariant($"{(int)MathF.Floor(place.X)} {(int)MathF.Floor(place.Y)}")))
            Toast("성을 이전합니다.(재접속필요)");
    }

    /// <summary>Sends a command to the server without waiting for the reply. Returns false when it could not be sent.</summary>
    public static bool Send(string command, string arguments) =>
        NetworkManager.Instance.SendToServer(new CS_CMD { cmd = command, arg = arguments });

    public static void Toast(string text) => UIToastManager.Instance.ShowSystemToast(Markup.Literal(text), EToastPosition.TopHigh);

    protected override void OnCreated()
    {
        base.OnCreated();
        Keys.Pressed.Listen(Life, OnKey);
        Fingers.Pressed.Listen(Life, OnFinger);
        Life.Add(Grid);
        Life.Add(_fingers);
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        if (ExceptionLogHandler.Current.IsUseLog)
            UseLog(true);
    }

    private void OnKey(Key key)
    {
        if (key == CheatOnKey && MayOpen)
            OnActiveCheatMenu(!IsMenuOpen);
        else if (key == StateMachineVisualizer.ToggleKey && MayOpen)
            StateMachineVisualizer.Instance.Toggle();
    }

    private void OnFinger(Finger finger)
    {
        var count = Fingers.AllDown.Count();
        _fingers.Clear();
        if (count == CheatOnTouchCount && MayOpen)
            _fingers.Run(async token =>
            {
                await Wait.RealSeconds(FourthFingerSeconds, token);
                OnActiveCheatMenu(true);
            });
        else if (count == FPSGraphOnTouchCount && MayOpen)
            OnActiveFPSGraph(!IsGraphOpen);
    }

    private void Show(ref SceneObject? tool, AssetRef<Template> template, bool isActive)
    {
        if (isActive && !MayOpen)
            return;
        if (isActive && !tool.IsAlive())
            tool = CheatResource.Make(template, Life);
        tool.SetActiveSafe(isActive);
    }
}
