using System.Text;

namespace DataCenter;

/// <summary>Writes times and time spans for the player: how long ago, how long until, or the date in a fixed form.</summary>
public static class TimeStringFormatter
{
    public enum ETimeFormat
    {
        None = 0,
        TimeAgo = 1,
        CountDown = 2,
        CountDownShort = 3,
        UTCDateTime = 4,
        UTCDate = 5,
        UTCTime = 6,
        LocalDateTime = 8,
        LocalTime = 9,
        CountUp = 10,
        UTCDateTimeRaw = 11,
        LocalDate = 12,
        LocalDateShort = 13,
        LocalTimeShort = 14,
        UTCDateTimeEnd = 15,
        CountDownTotalSecond = 16,
        CountUpTotalMinute = 17,
    }

    private static readonly TimeStringBuilder DefaultBuilder = new();

    /// <summary>Returns the time as text. `format` is a text to put it into, in place of {0}.</summary>
    public static string GetTimeString(DateTime time, ETimeFormat timeFormat, string? format = null) =>
        DefaultBuilder.BuildOnce(time, timeFormat, format);

    public static string GetTimeString(TimeSpan span, ETimeFormat timeFormat, string? format = null) =>
        DefaultBuilder.BuildOnce(span, timeFormat, format);

    /// <summary>
    /// Whether a text of this format is built again each second. One of `CountDownTotalSecond` is not, though it would change.
    /// </summary>
    public static bool IsLive(ETimeFormat timeFormat) =>
        timeFormat
            is ETimeFormat.TimeAgo
                or ETimeFormat.CountDown
                or ETimeFormat.CountDownShort
                or ETimeFormat.CountUp
                or ETimeFormat.CountUpTotalMinute;

    /// <summary>Builds the texts of one label, and tells whether a text differs from the last one.</summary>
    public sealed class TimeStringBuilder
    {
        private readonly StringBuilder _text = new();
        private bool _isBuilt;
        private long _shown;

        public string BuiltString { get; private set; } = "";

        /// <summary>Builds the text and returns it, even if it has not changed; empty for a format without a text.</summary>
        public string BuildOnce(DateTime time, ETimeFormat timeFormat, string? format = null)
        {
            Forget();
            Build(time, timeFormat, format);
            return BuiltString;
        }

        public string BuildOnce(TimeSpan span, ETimeFormat timeFormat, string? format = null)
        {
            Forget();
            Build(span, timeFormat, format);
            return BuiltString;
        }

        /// <summary>Builds the text. Returns true when it has changed, and always for a date or a time of day.</summary>
        public bool Build(DateTime time, ETimeFormat timeFormat, string? format = null)
        {
            switch (timeFormat)
            {
                case ETimeFormat.TimeAgo or ETimeFormat.CountUp or ETimeFormat.CountUpTotalMinute:
                    return Build(DataContext.Now().ToUniversalTime() - time.ToUniversalTime(), timeFormat, format);
                case ETimeFormat.CountDown or ETimeFormat.CountDownShort or ETimeFormat.CountDownTotalSecond:
                    return Build(time.ToUniversalTime() - DataContext.Now().ToUniversalTime(), timeFormat, format);
            }

            var utc = time.ToUniversalTime();
            var local = time.ToLocalTime();
            var last = utc > DateTime.MinValue.AddDays(1) ? utc.AddDays(-1) : DateTime.MinValue;
            _text.Clear();
            switch (timeFormat)
            {
                case ETimeFormat.UTCDateTime:
                    _text.Append($"UTC {utc.Month:00}/{utc.Day:00} {utc.Hour:00}:{utc.Minute:00}");
                    break;
                case ETimeFormat.UTCDateTimeRaw:
                    _text.Append($"UTC {time.Month:00}/{time.Day:00} {time.Hour:00}:{time.Minute:00}");
                    break;
                case ETimeFormat.UTCDate:
                    _text.Append($"UTC {utc.Year}/{utc.Month}/{utc.Day}");
                    break;
                case ETimeFormat.UTCDateTimeEnd:
                    _text.Append($"UTC {last.Year}/{last.Month}/{last.Day}");
                    break;
                case ETimeFormat.UTCTime:
                    _text.Append($"UTC {utc.Hour:00}:{utc.Minute:00}");
                    break;
                case ETimeFormat.LocalDateTime:
                    _text.Append($"{local.Year}/{local.Month:00}/{local.Day:00} {local.Hour:00}:{local.Minute:00}");
                    break;
                case ETimeFormat.LocalTime:
                    _text.Append($"{local.Hour:00}:{local.Minute:00}:{local.Second:00}");
                    break;
                case ETimeFormat.LocalDate:
                    _text.Append($"{local.Year}/{local.Month:00}/{local.Day:00}");
                    break;
                case ETimeFormat.LocalDateShort:
                    _text.Append($"{local.Month:00}/{local.Day:00}");
                    break;
                case ETimeFormat.LocalTimeShort:
                    _text.Append($"{local.Hour:00}:{local.Minute:00}");
                    break;
                default:
                    return false;
            }

            return Finish(format);
        }

        /// <summary>Builds the text of a time span, of which a negative one counts as 0. Returns true when the text has changed.</summary>
        public bool Build(TimeSpan span, ETimeFormat timeFormat, string? format = null)
        {
            var left = span > TimeSpan.Zero ? span : TimeSpan.Zero;
            var seconds = (long)left.TotalSeconds;
            switch (timeFormat)
            {
                case ETimeFormat.TimeAgo:
                    // Only the largest unit is written. Less than two minutes is written as one minute.
                    var (id, count, minutesEach) = left switch
                    {
                        { Days: > 0 } => ("Time_DAgo", left.Days, 1440L),
                        { Hours: > 0 } => ("Time_hAgo", left.Hours, 60L),
                        _ => ("Time_mAgo", Math.Max(1, left.Minutes), 1L),
                    };
                    return Shows(count * minutesEach) && Finish(format, Format(StringTable.GetUIString(id), count));
                case ETimeFormat.CountDown or ETimeFormat.CountUp:
                    if (!Shows(seconds))
                        return false;

                    if (left.Days > 0)
                        _text.Append(left.Days).Append(StringTable.GetUIString("Time_Day")).Append(' ');

                    _text.Append($"{left.Hours:00}:{left.Minutes:00}:{left.Seconds:00}");
                    return Finish(format);
                case ETimeFormat.CountDownShort:
                    if (!Shows(seconds))
                        return false;

                    _text.Append($"{left.Minutes:00}:{left.Seconds:00}");
                    return Finish(format);
                case ETimeFormat.CountDownTotalSecond:
                    return Shows(seconds) && Finish(format, seconds.ToString());
                case ETimeFormat.CountUpTotalMinute:
                    return Shows(seconds / 60) && Finish(format, (seconds / 60).ToString());
                default:
                    return Build(DataContext.Now() + span, timeFormat, format);
            }
        }

        private void Forget()
        {
            _isBuilt = false;
            BuiltString = "";
        }

        // `shown` is the number that the text shows. Returns false when it is the same as before, since the text then stays the same.
        private bool Shows(long shown)
        {
            if (_isBuilt && _shown == shown)
                return false;

            _isBuilt = true;
            _shown = shown;
            _text.Clear();
            return true;
        }

        private bool Finish(string? format, string? text = null)
        {
            text ??= _text.ToString();
            BuiltString = string.IsNullOrEmpty(format) ? text : Format(format, text);
            return true;
        }

        // Returns an empty text when the format is wrong, since an exception would stop the whole screen.
        private static string Format(string? format, object value)
        {
            try
            {
                return format is null ? "" : string.Format(format, value);
            }
            catch (FormatException)
            {
                return "";
            }
        }
    }
}
