using NetworkMessage;

namespace Realm;

/// <summary>When each producing building was last emptied, and when it will be full.</summary>
[Kept(typeof(ProductionFeature))]
public sealed class Production
{
    public readonly Dictionary<ObjectIdType, MaterialProductionData> Running = [];
}
