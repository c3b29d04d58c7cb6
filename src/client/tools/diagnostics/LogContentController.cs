/*
 * Copies new messages from the log handler into rows of its own, in batches, and hands the rows to
 * the list. It finds how many messages are new by comparing the handler's running total with the
 * total at its last update. A queue holds the number of rows of each message, in the same order as
 * the rows, so that old messages are removed whole.
 */
using System.Globalization;

namespace Verdanth;

/// <summary>The log view. It follows the newest line unless it has been scrolled back; only the rows in view have objects.</summary>
public sealed class LogContentController : Component
{
    private const int CharactersInRow = 128;
    private const int MostRowsOfMessage = 30;
    private const double SecondsBetweenUpdates = 0.1;

    /// <summary>One line on the screen. Only the first line of a message has a time.</summary>
    public sealed record Row(string Time, string Description, Color Color);

    [Required]
    private UIScrollListView _list;
    private UIORVEKButton? _btnClose;

    private readonly List<Row> _rows = [];
    private readonly Queue<int> _rowsOfMessages = new();
    private long _seen;
    private double _nextUpdate;

    public IReadOnlyList<Row> Rows => _rows;

    public static Color GetColor(LogLevel level) =>
        level switch
        {
            LogLevel.Info => new Color(106 / 255f, 135 / 255f, 89 / 255f),
            LogLevel.Warning => new Color(187 / 255f, 181 / 255f, 41 / 255f),
            _ => new Color(1, 107 / 255f, 104 / 255f),
        };

    protected override void OnCreated() => _btnClose?.OnClick.Listen(Life, () => CheatManager.Instance.UseLog(false));

    protected override void OnFrame()
    {
        var log = ExceptionLogHandler.Current;
        // Messages that come during a drag or between updates aren't lost: `_seen` stays as it is,
        // and a later frame fetches them.
        if (log.Total == _seen || GameClock.RealTime < _nextUpdate || _list.IsDragging)
            return;
        _nextUpdate = GameClock.RealTime + SecondsBetweenUpdates;
        // Must be asked before rows are added, because afterwards the last index belongs to a row
        // that has no view yet.
        var isAtEnd = _rows.Count == 0 || _list.GetViewHolderByItemIndex(_rows.Count - 1) is not null;
        // The handler may have dropped some of the new messages: with 250 new and 200 kept, this
        // takes 200.
        foreach (var message in log.Messages.TakeLast((int)Math.Min(log.Total - _seen, log.Messages.Count)))
            AddLog(message);
        _seen = log.Total;
        var old = 0;
        while (_rowsOfMessages.Count > ExceptionLogHandler.MAX_LOG_COUNT)
            old += _rowsOfMessages.Dequeue();
        _rows.RemoveRange(0, old);
        _list.Show<UILogRow, Row>(_rows, static (view, row) => view.SetData(row), keepPlace: true);
        if (isAtEnd)
            _list.StartAt(_rows.Count - 1, 1);
    }

    private void AddLog(ExceptionLogHandler.Message message)
    {
        var (level, text, stack) = message.Line;
        var lines = (stack.Length > 0 ? text + "\n" + stack : text).ReplaceLineEndings("\n").Split('\n');
        // A line of 300 characters gives pieces of 128, 128 and 44. An empty line has no chunks,
        // so the default keeps it as an empty row.
        var pieces = lines.SelectMany(static line => line.Chunk(CharactersInRow).DefaultIfEmpty([])).Take(MostRowsOfMessage);
        var time = message.Time.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        var before = _rows.Count;
        foreach (var piece in pieces)
            _rows.Add(new Row(_rows.Count == before ? time : "", Markup.Literal(new string(piece)), GetColor(level)));
        _rowsOfMessages.Enqueue(_rows.Count - before);
    }
}
