namespace DataCenter.SubtitleSetting;

/// Videos and their subtitles.
[Table(164)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Asset] public string Asset { get; private set; }
    public SubtitlesNode[] SubtitlesList { get; private set; }
}

[Row]
public sealed partial class SubtitlesNode
{
    public string StringStoryId { get; private set; }
    public float StartSec { get; private set; }
    public float EndSec { get; private set; }
}
