namespace DataCenter.CustomLoader;

public sealed partial class ObjectEffectSetCustomLoader
{
    /// <summary>The effect of one bit in what the server sends for a map object.</summary>
    public ObjectEffectSet.DataNode? GetDataByIdx(int idx) => Loader.Root.GetDataNodeByIdx(idx);
}
