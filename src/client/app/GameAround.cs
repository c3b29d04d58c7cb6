using System.Runtime.CompilerServices;
using R3;

namespace Verdanth;

/// <summary>Gives the core, which does not know the game's code, what it needs of the game.</summary>
internal sealed class GameAround : CoreGame
{
    public override Lifetime Exit => GameStarter.DisposablesOnGameExit;
    public override CancellationToken ExitToken => GameStarter.CancellationTokenOnGameExit;
    public override bool IsQuitting => GameStarter.GameState == GameStarter.EGameState.WillQuit;

    public override Observable<ELevelOfDetail> LevelOfDetail =>
        CameraManager.Instance.CurrentLodReactive.Prepend(CameraManager.Instance.CurrentLod);

    public override Task EndAtQuit() => GameStarter.EndAtQuit();

    public override IDisposable SubscribeGraphicQuality(Action<int> action) => Options.SubscribeGraphicQuality(action);

    public override string StatColor(EStatDisplayType type) =>
        StatResource.TryGetInstance(out var colors) ? colors.GetColorString((StatResourceColorType)type) : "";

    public override void Watch(TransitionableInfoBase machine, string? state)
    {
        if (StateMachineVisualizer.Watching is not { } watching)
            return;
        if (state is null)
            watching.RegisterOrUpdateStateMachineInstance(machine);
        else
            watching.AddTransitionHistory(machine, state);
    }

    // Runs when this assembly is loaded. Setting `Current` also loads the core's assembly, which then registers its classes for templates.
    [ModuleInitializer]
    internal static void Register() => Current = new GameAround();
}
