namespace Realm;

/// <summary>When each producing building will be full, and when it began to fill, as if it had always had its present rate.</summary>
[Kept(typeof(ProductionFeature))]
public sealed class Production
{
    public readonly Dictionary<ObjectIdType, MaterialProductionData> Running = [];
}
