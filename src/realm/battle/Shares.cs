namespace Realm;

/// <summary>Divides what several have done, won or suffered together.</summary>
internal static class Shares
{
    /// <summary>A part for each weight. They add up to the whole exactly.</summary>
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
