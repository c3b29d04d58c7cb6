namespace Verdanth;

/// <summary>
/// The kinds of cosmetic jobs. The number is the longest frame, in milliseconds, at which jobs of that kind still run; after a longer frame
/// they are dropped.
/// </summary>
public enum ECancelTolerance
{
    GlobalVisualEffect = 30,
    Sound = 31,
    TweenAnimation = 32,
    Damage = 33,
    Shield = 34,
    Heal = 35,
    SkillDamage = 36,
    ParticleEffect = 37,
    AddSkillEffect = 40,
    SkillEffect = 41,
    TroopShowBattleEffect = 50,
}

public interface ICancelableThrottler
{
    void Tick(double timeSlice);
    void Clear();
    int Tolerance { get; }
}

/// <summary>
/// A queue of cosmetic jobs of one kind. Each job runs in the next frame, or is dropped if the game is too slow. `dropped` is called for
/// each dropped job, so that nothing stays half done.
/// </summary>
public abstract class CancelableThrottlerImpl<T>(Action<T> handler, ECancelTolerance priority, Action<T>? dropped = null)
    : ICancelableThrottler
{
    private readonly Stack<Job> _jobPool = [];
    private readonly Queue<Job> _jobs = [];
    private TimeSliceController? _controller;

    public int Tolerance => (int)priority;

    public CancelableJob Enqueue(T job)
    {
        if (_controller != TimeSliceController.Instance)
            Join(TimeSliceController.Instance);
        TimeSliceController.Instance.AddCancelableThrottler(this);
        if (!_jobPool.TryPop(out var queued))
            queued = new Job();
        queued.Begin(job);
        _jobs.Enqueue(queued);
        return queued;
    }

    public void Tick(double timeSlice)
    {
        var start = TimeSliceController.Milliseconds;
        while (timeSlice > 0 && _jobs.TryDequeue(out var job))
        {
            job.Do(handler);
            _jobPool.Push(job);
            if (TimeSliceController.Milliseconds - start > timeSlice)
                break;
        }
        Clear();
    }

    public void Clear()
    {
        // Takes only the jobs that are in the queue now. A job that `dropped` adds waits for the next frame.
        for (var left = _jobs.Count; left > 0 && _jobs.TryDequeue(out var job); left--)
        {
            job.Do(dropped);
            _jobPool.Push(job);
        }
    }

    // Throttlers are static and outlive a run of the engine, but its controller does not. Jobs of the last run are removed.
    private void Join(TimeSliceController controller)
    {
        _controller = controller;
        _jobs.Clear();
    }

    private sealed class Job : CancelableJob
    {
        private T _job = default!;

        public void Begin(T job)
        {
            BeginUse();
            _job = job;
        }

        public void Do(Action<T>? handler)
        {
            try
            {
                if (IsValid)
                    handler?.Invoke(_job);
            }
            catch (Exception e)
            {
                Log.Exception(e, handler?.Method.DeclaringType?.FullName);
            }
            _job = default!;
            EndUse();
        }
    }
}

public sealed class CancelableThrottler<T>(Action<T> handler, ECancelTolerance priority, Action<T>? dropped = null)
    : CancelableThrottlerImpl<T>(handler, priority, dropped);

public sealed class CancelableThrottler<T1, T2>(Action<T1, T2> handler, ECancelTolerance priority)
    : CancelableThrottlerImpl<(T1, T2)>(job => handler(job.Item1, job.Item2), priority)
{
    public CancelableJob Enqueue(T1 item1, T2 item2) => Enqueue((item1, item2));
}

/// <summary>If the handler is asynchronous, only its part before the first `await` counts as time of the frame.</summary>
public sealed class CancelableThrottler<T1, T2, T3>(Action<T1, T2, T3> handler, ECancelTolerance priority)
    : CancelableThrottlerImpl<(T1, T2, T3)>(job => handler(job.Item1, job.Item2, job.Item3), priority)
{
    public CancelableThrottler(Func<T1, T2, T3, Task> handler, ECancelTolerance priority)
        : this(
            (item1, item2, item3) =>
            {
                handler(item1, item2, item3).Forget();
            },
            priority
        ) { }

    [Listed]
    public CancelableJob Enqueue(T1 item1, T2 item2, T3 item3) => Enqueue((item1, item2, item3));
}

public sealed class CancelableThrottler<T1, T2, T3, T4, T5, T6>(Action<T1, T2, T3, T4, T5, T6> handler, ECancelTolerance priority)
    : CancelableThrottlerImpl<(T1, T2, T3, T4, T5, T6)>(
        job => handler(job.Item1, job.Item2, job.Item3, job.Item4, job.Item5, job.Item6),
        priority
    )
{
    public CancelableThrottler(Func<T1, T2, T3, T4, T5, T6, Task> handler, ECancelTolerance priority)
        : this(
            (item1, item2, item3, item4, item5, item6) =>
            {
                handler(item1, item2, item3, item4, item5, item6).Forget();
            },
            priority
        ) { }

    [Listed]
    public CancelableJob Enqueue(T1 item1, T2 item2, T3 item3, T4 item4, T5 item5, T6 item6) =>
        Enqueue((item1, item2, item3, item4, item5, item6));
}
