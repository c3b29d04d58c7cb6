namespace Verdanth;

/// What helps to understand an error: how the game was running when it came.
public sealed record ErrorReportContext
{
    public DateTime? LastRestartUtc { get; set; }
    public DateTime? LastReconnectUtc { get; set; }
    public int GraphicQuality { get; set; }
    public int GraphicFrame { get; set; }
    public string LastOpendSceneUIId { get; set; } = "";
}
