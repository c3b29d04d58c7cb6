namespace DataCenter.CustomLoader;

public sealed partial class ObjectEffectSetCustomLoader
{
    /// <summary>Returns the visual effect that belongs to this bit of the number that the server sends for a map object.</summary>
    public ObjectEffectSet.DataNode? GetDataByIdx(int idx) => Loader.Root.GetDataNodeByIdx(idx);
}
