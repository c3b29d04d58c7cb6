namespace Cook;

/// <summary>
/// One kind of content on its way from text that people edit to what the game loads.
/// A step reports what is wrong with `Cooking.Report` and goes on, so that one run names every fault.
/// </summary>
public interface ICookStep
{
    /// <summary>Also the folder below the output that belongs to this step.</summary>
    string Name { get; }

    void Run(Cooking cooking);
}
