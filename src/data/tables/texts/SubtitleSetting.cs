/*
 * Links a video asset to its timed subtitles, whose words are kept in StringStory and referred to
 * by id.
 */
namespace DataCenter.SubtitleSetting;

/// <summary>Videos and their subtitles.</summary>
[Table(164)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Asset] public partial string Asset { get; }
    public partial SubtitlesNode[] SubtitlesList { get; }
}

[Row]
public sealed partial class SubtitlesNode
{
    [Reference("StringStory.Data@id")] public partial string StringStoryId { get; }
    /// <summary>
    /// A float like EndSec, so a subtitle can start and stop between whole seconds.
    /// </summary>
    public partial float StartSec { get; }
    public partial float EndSec { get; }
}
