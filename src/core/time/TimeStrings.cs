using DataCenter;
using R3;
using static DataCenter.TimeStringFormatter;

namespace Verdanth;

/// <summary>
/// Texts of times that keep themselves up to date. They extend `TimeStringFormatter` from here, since the project of the tables has no
/// timers.
/// </summary>
public static class TimeStrings
{
    extension(TimeStringFormatter)
    {
        /// <summary>Sends the time's text at once, and again each second if it has changed. `format` is a text to put it into.</summary>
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
