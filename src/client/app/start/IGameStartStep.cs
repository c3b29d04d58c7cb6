namespace Verdanth;

/// <summary>A step of the start-up. A scene's file lists the steps with their settings.</summary>
[Inline]
public interface IGameStartStep
{
    /// <summary>Returns true when the step is done. False or an exception stops the start.</summary>
    Task<bool> RunStep();
}
