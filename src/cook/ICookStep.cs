namespace Cook;

/// <summary>
/// Turns one kind of content, as people edit it, into what the game loads. A step reports a fault with `Cooking.Report` and goes on, so
/// that one run finds every fault.
/// </summary>
public interface ICookStep
{
    /// <summary>The step's name, which is also the name of its folder in the output.</summary>
    string Name { get; }

    void Run(Cooking cooking);
}
