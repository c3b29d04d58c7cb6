using R3;

namespace Verdanth;

/// <summary>The tavern. It has no chests yet, so none is ever free.</summary>
public sealed partial class PubManager : VanillaSingleton<PubManager>
{
    public ReactiveProperty<bool> IsExistFreeBox { get; } = new(false);
}
