namespace DataCenter.Sound;

/// Music and surroundings of each scene.
[Table(126, Sheets = ["Sounds.xml"])]
public sealed partial class Root
{
    public SceneNode SceneNode { get; private set; }
}

[Row]
public sealed partial class SceneNode
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public ESceneSoundPlayType Type { get; private set; }
    public string? BgmId { get; private set; }
    public string? AmbId { get; private set; }
    public bool? ContinueSound { get; private set; }
}
