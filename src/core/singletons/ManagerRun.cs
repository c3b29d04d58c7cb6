namespace Verdanth;

/// <summary>Whether managers may be made: from the game's start until a teardown has ended everything that uses them.</summary>
internal sealed class ManagerRun : RuntimePart
{
    private bool _isOver;

    /// <summary>While this is true, using a manager that no longer exists throws.</summary>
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
