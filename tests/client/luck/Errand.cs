namespace Verdanth.Luck;

/// <summary>A list of steps that leads the random player from the main screen to a certain window or situation.</summary>
internal sealed record Errand(string Name, params Action[] Steps)
{
    /// <summary>
    /// The ids of the windows that the errand is meant to open. The player prefers the errand until all of them have been seen.
    /// </summary>
    public string[] Aims { get; init; } = [];
}
