namespace Verdanth;

/// <summary>A state whose enter, update and exit may take several frames.</summary>
public interface IAsyncTransitionable : ITransitionable
{
    bool IsAsyncTaskRunning();
}

/// <summary>Runs the tasks of one state or machine one after another, in the order in which they were queued.</summary>
public abstract class AsyncTransitionableInfoBase : TransitionableInfoBase
{
    private int _begun;
    private int _ended;

    public bool AsyncTaskRunning { get; private set; }

    public virtual bool IsAsyncTaskRunning() => AsyncTaskRunning;

    private protected void Queue(Func<Task> operation)
    {
        Run(_begun++).Forget();

        async Task Run(int turn)
        {
            try
            {
                await Wait.Until(() => turn == _ended && !IsAsyncTaskRunning(), CoreGame.Current.ExitToken);
                AsyncTaskRunning = true;
                await operation();
            }
            finally
            {
                AsyncTaskRunning = false;
                _ended++;
            }
        }
    }
}

public static class AsyncTransitionableUtils
{
    /// <summary>Completes when the state has no running task; at once when the state is null.</summary>
    public static Task WaitForComplete(IAsyncTransitionable? asyncTransitionable) =>
        asyncTransitionable is null
            ? Task.CompletedTask
            : Wait.Until(() => !asyncTransitionable.IsAsyncTaskRunning(), CoreGame.Current.ExitToken);
}
