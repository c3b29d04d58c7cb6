using DataCenter;
using R3;
using static DataCenter.TimeStringFormatter;

namespace Verdanth;

/// <summary>Time texts that keep running. They stand here since the tables know no frames.</summary>
public static class TimeStrings
{
    extension(TimeStringFormatter)
    {
        /// <summary>The text at once, and each second again while it changes. `format` wraps it.</summary>
        public static Observable<string> GetTimeStringObservable(DateTime time, ETimeFormat timeFormat, string? format = null) =>
            Observable.Defer(() =>
            {
                var builder = new TimeStringBuilder();
                var ticks = IsLive(timeFormat) ? Observable.Interval(TimeSpan.FromSeconds(1)) : Observable.Never<Unit>();
                return ticks
                    .Where(_ => builder.Build(time, timeFormat, format))
                    .Select(_ => builder.BuiltString)
                    .Prepend(builder.BuildOnce(time, timeFormat, format));
            });
    }
}
