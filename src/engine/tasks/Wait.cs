namespace Engine;

/// <summary>Waits that the frame loop ends. Each takes at least one frame unless its condition holds at once.</summary>
public static class Wait
{
    private static WaitList Waits
    {
        get
        {
            FrameLoop.CheckThread();
            return Runtime.Current.Loop.Waits;
        }
    }

    public static Task NextFrame(CancellationToken token = default, FramePoint at = FramePoint.Update) => Waits.Add(at, null, token);

    /// <summary>
    /// Until all that could go on at once has done so: work that was cancelled, for one, has come to its end. It takes no frame.
    /// </summary>
    public static Task Settled()
    {
        FrameLoop.CheckThread();
        return Runtime.Current.Loop.Context.Settled();
    }

    /// <summary>Tests the condition at once, then once a frame.</summary>
    public static Task Until(Func<bool> condition, CancellationToken token = default, FramePoint at = FramePoint.Update)
    {
        if (token.IsCancellationRequested)
            return Task.FromCanceled(token);
        return condition() ? Task.CompletedTask : Waits.Add(at, condition, token);
    }

    /// <summary>Seconds of game time.</summary>
    public static Task Seconds(double seconds, CancellationToken token = default)
    {
        var end = GameClock.Time + seconds;
        return Waits.Add(FramePoint.Update, () => GameClock.Time >= end, token);
    }

    /// <summary>Seconds that pass whatever the game's speed is.</summary>
    public static Task RealSeconds(double seconds, CancellationToken token = default)
    {
        var end = GameClock.Provider.GetTimestamp() + (long)(seconds * TimeSpan.TicksPerSecond);
        return Waits.Add(FramePoint.Update, () => GameClock.Provider.GetTimestamp() >= end, token);
    }

    /// <summary>The result, or null when the time is over first.</summary>
    public static async Task<T?> AtMost<T>(Task<T> task, double seconds)
        where T : class
    {
        FrameLoop.CheckThread();
        if (!task.IsCompleted && !await AtMost((Task)task, seconds))
            return null;
        return await task;
    }

    /// <summary>True when the task ended in time.</summary>
    public static async Task<bool> AtMost(Task task, double seconds)
    {
        FrameLoop.CheckThread();
        if (task.IsCompleted)
            return true;
        var inTime = new Completion<bool>();
        using var limit = new CancellationTokenSource();
        Follow(task, true);
        Follow(RealSeconds(seconds, limit.Token), false);
        var answer = await inTime.Task;
        limit.Cancel();
        return answer;

        async void Follow(Task end, bool isTask)
        {
            try
            {
                await end;
            }
            catch (Exception) when (end.IsCompleted) { }
            inTime.Complete(isTask);
        }
    }
}

public static class TaskExtensions
{
    /// <summary>For work begun ahead, which perhaps nobody will await: its failure is told only to those who do.</summary>
    public static Task<T> MayBeLeft<T>(this Task<T> task)
    {
        task.ContinueWith(static ended => _ = ended.Exception, TaskContinuationOptions.ExecuteSynchronously);
        return task;
    }

    /// <summary>Lets a task run by itself: a failure is logged once, a cancellation is silent.</summary>
    public static void Forget(this Task task)
    {
        if (task.IsCompletedSuccessfully)
            return;
        Watch(task);

        static async void Watch(Task task)
        {
            try
            {
                await task;
            }
            catch (OperationCanceledException) { }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}
