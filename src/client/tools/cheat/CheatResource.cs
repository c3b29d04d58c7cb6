namespace Verdanth;

/// <summary>The templates of the developers' tools, and what the one-click buttons send.</summary>
public sealed class CheatResource : AssetSingleton<CheatResource>
{
    public AssetRef<Template> CheatAsset { get; private set; }
    public AssetRef<Template> FpsGraph { get; private set; }
    public AssetRef<Template> LogView { get; private set; }
    public AssetRef<Template> MachineView { get; private set; }
    public List<OneClickButton> Buttons { get; private set; } = [];

    /// <summary>Makes a tool that outlives changes of scene and ends with the lifetime.</summary>
    public static SceneObject? Make(AssetRef<Template> template, Lifetime life)
    {
        if (template.Get().EndWith(life).Value?.Make() is not { } tool)
            return null;
        tool.MakePersistent();
        life.OnEnd(tool.Destroy);
        return tool;
    }
}
