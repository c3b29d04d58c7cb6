using Engine;

namespace Verdanth;

/// <summary>Whether there may be managers: from the game's start until a teardown has ended all that could ask for one.</summary>
internal sealed class ManagerRun : RuntimePart
{
    private bool _isOver;

    /// <summary>From now on whoever asks for a manager that is gone is told so.</summary>
    public static bool IsOver
    {
        get => Runtime.Part<ManagerRun>()._isOver;
        set => Runtime.Part<ManagerRun>()._isOver = value;
    }

    public static void ThrowIfOver(Type manager)
    {
        if (IsOver)
            throw new InvalidOperationException($"{manager.Name} was asked for when the game's managers had ended");
    }

    protected override void Begin(Runtime runtime) => runtime.Teardown = CoreGame.Current.EndAtQuit;
}
