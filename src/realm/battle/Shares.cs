namespace Realm;

/// <summary>Divides gains or losses among several.</summary>
internal static class Shares
{
    /// <summary>Divides a number in proportion to the weights. The parts add up to it exactly.</summary>
    public static List<long> Split(long whole, List<long> weights)
    {
        var rest = weights.Sum();
        return weights.ConvertAll(weight =>
        {
            var part = weight == 0 ? 0 : (long)((Int128)whole * weight / rest);
            whole -= part;
            rest -= weight;
            return part;
        });
    }
}
