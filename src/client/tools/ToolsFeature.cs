/*
 * Creates both singletons at the start, since CheatManager listens for keys and touches only once
 * it exists.
 */
namespace Verdanth.Entries;

/// <summary>The developers' tools.</summary>
internal sealed class ToolsFeature : GameFeature
{
    public override void Start()
    {
        _ = ExceptionLogHandler.Current;
        _ = CheatManager.Instance;
    }
}
