/*
 * Builds a machine with two named states that share a counter in its context. The component enters
 * the machine on its first frame, then updates it and shows its state and counter on each frame.
 * The states only change the counter; the conditions given in the machine's constructor decide
 * when one state follows the other.
 */
namespace Verdanth;

/// <summary>How an asynchronous state machine is written: a counter that goes up for five seconds and then down to nothing.</summary>
public sealed class AsyncFSMExample : Component
{
    private sealed class StateContextExample : StateContext
    {
        public int Counter;
    }

    private sealed class AsyncStateMachineExample : AsyncStateMachineInstance<StateContextExample>
    {
        public AsyncStateMachineExample()
            : base(new StateContextExample())
        {
            AddTransitionable("Increment", new CountUpExample(this));
            AddTransitionable("Decrement", new CountDownExample(this));
            SetEntryName("Increment");
            AddTransition("Increment", "Decrement", () => GetCurrTransitionableActiveTime() >= 5);
            // Testing for exactly zero is enough, because `Count` never lets the counter fall
            // below it.
            AddTransition("Decrement", "Increment", () => Context.Counter == 0);
        }
    }

    private abstract class AsyncStateExampleBase(AsyncStateMachineExample machine) : AsyncStateBase(machine)
    {
        protected async Task Count(int step)
        {
            // The wait comes before the change, so a state that has just been entered leaves the
            // counter alone for a second.
            await Wait.RealSeconds(1);
            machine.Context.Counter = Math.Max(0, machine.Context.Counter + step);
        }
    }

    private sealed class CountUpExample(AsyncStateMachineExample machine) : AsyncStateExampleBase(machine)
    {
        protected override async Task HandleAsyncStateEnter()
        {
            // Each step is awaited before the next, so entering takes about three seconds and adds
            // three.
            for (var i = 0; i < 3; i++)
                await Count(1);
        }

        protected override Task HandleAsyncStateUpdate(float deltaTime) => Count(1);
    }

    private sealed class CountDownExample(AsyncStateMachineExample machine) : AsyncStateExampleBase(machine)
    {
        protected override Task HandleAsyncStateUpdate(float deltaTime) => Count(-1);
    }

    private readonly AsyncStateMachineExample _machine = new();

    protected override void OnFirstFrame() => _machine.OnEnter();

    protected override void OnFrame()
    {
        _machine.OnUpdate(TimeUtil.DeltaTime);
        Find<Label>().SetTextSafe($"{_machine.GetCurrTransitionableName()}: {_machine.Context.Counter}");
    }
}
