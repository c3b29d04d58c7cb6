namespace Verdanth.Luck;

/// <summary>Sets a scene for the random player, step by step from the bare main screen.</summary>
internal sealed record Errand(string Name, params Action[] Steps)
{
    /// <summary>The rows of the windows that it is to open. It is preferred until they have been seen.</summary>
    public string[] Aims { get; init; } = [];
}
