namespace Cook;

/// One kind of content on its way from text that people edit to what the game loads.
/// A step reports what is wrong with `Cooking.Report` and goes on, so that one run names every fault.
public interface ICookStep
{
    /// Also the folder below the output that belongs to this step.
    string Name { get; }

    void Run(Cooking cooking);
}
