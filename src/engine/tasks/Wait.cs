namespace Engine;

/// <summary>
/// Tasks that complete in a later frame, after a time or when a condition holds. Each takes at least one frame, unless its condition holds
/// at once.
/// </summary>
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
    /// Completes when all code that can go on now has done so; work that was just cancelled has then ended. This takes no frame.
    /// </summary>
    public static Task Settled()
    {
        FrameLoop.CheckThread();
        return Runtime.Current.Loop.Context.Settled();
    }

    /// <summary>Waits until the condition holds. It is tested at once, and then once a frame.</summary>
    public static Task Until(Func<bool> condition, CancellationToken token = default, FramePoint at = FramePoint.Update)
    {
        if (token.IsCancellationRequested)
            return Task.FromCanceled(token);
        return condition() ? Task.CompletedTask : Waits.Add(at, condition, token);
    }

    /// <summary>Waits for this many seconds of game time.</summary>
    public static Task Seconds(double seconds, CancellationToken token = default)
    {
        var end = GameClock.Time + seconds;
        return Waits.Add(FramePoint.Update, () => GameClock.Time >= end, token);
    }

    /// <summary>Waits for this many real seconds, whatever the game's speed is.</summary>
    public static Task RealSeconds(double seconds, CancellationToken token = default)
    {
        var end = GameClock.Provider.GetTimestamp() + (long)(seconds * TimeSpan.TicksPerSecond);
        return Waits.Add(FramePoint.Update, () => GameClock.Provider.GetTimestamp() >= end, token);
    }

    /// <summary>Returns the task's result, or null when the task takes longer than `seconds`.</summary>
    public static async Task<T?> AtMost<T>(Task<T> task, double seconds)
        where T : class
    {
        FrameLoop.CheckThread();
        if (!task.IsCompleted && !await AtMost((Task)task, seconds))
            return null;
        return await task;
    }

    /// <summary>Waits for the task, but no longer than `seconds`. True when it has ended in time.</summary>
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
    /// <summary>
    /// Marks a task that perhaps nobody will await, such as work begun ahead. Its failure then goes only to code that awaits it, and not to
    /// the log.
    /// </summary>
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
