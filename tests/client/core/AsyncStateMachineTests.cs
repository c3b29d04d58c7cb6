/*
 * Checks how state machines wait for hooks that last several frames, using states that write down
 * when each hook begins and ends. Each test adds states by name, calls OnEnter, lets frames pass
 * with OnUpdate, and compares the events with the expected order. Happened gives the events since
 * it was last asked, so each assert covers only the steps just before it.
 */
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class AsyncStateMachineTests : ClientTest
{
    private sealed class State(AsyncStateMachineBase machine, List<string> events, string name, int frames) : AsyncStateBase(machine)
    {
        protected override Task HandleAsyncStateEnter() => Note("+");

        protected override Task HandleAsyncStateUpdate(float deltaTime) => Note("");

        protected override Task HandleAsyncStateExit() => Note("-");

        /// <summary>
        /// Writes a mark when the hook begins and the same mark with a point when it ends: "+A" and
        /// "+A." for entering, "A" for an update, "-A" for leaving. With 0 frames both are written
        /// at once.
        /// </summary>
        private async Task Note(string what)
        {
            events.Add(what + name);
            for (var i = 0; i < frames; i++)
                await Wait.NextFrame();
            events.Add(what + name + ".");
            // Throws only after both marks are written, so the events show whether later hooks
            // still run.
            if (name == "bad")
                throw new InvalidOperationException("meant");
        }
    }

    private sealed class Machine : AsyncStateMachineBase
    {
        public Machine(string entry) => SetEntryName(entry);
    }

    [Fact]
    public void A_machine_waits_for_what_its_state_does()
    {
        var machine = new Machine("A");
        var leave = false;
        machine.AddTransitionable("A", new State(machine, Events, "A", 3));
        machine.AddTransitionable("B", new State(machine, Events, "B", 1));
        machine.AddTransition("A", "B", () => leave);
        machine.OnEnter();
        Step(2);
        Assert.Equal("+A", Happened());
        Step(4);
        Assert.Equal("+A. A", Happened());
        leave = true;
        // B goes on updating during these frames, so its updates are cut from the text before the
        // order is compared.
        Step(4);
        // The new state begins at once. The old one's update still has to end before its exit.
        Assert.Equal("A. -A +B +B. -A.", Happened().Replace(" B B.", "").Replace(" B", ""));
        machine.OnExit();
        Step(8);
        Assert.EndsWith("-B -B.", Happened());
        // After leaving there is no current state, but the name of the last one remains.
        Assert.Equal((null, "B"), (machine.GetCurrTransitionable(), machine.GetCurrTransitionableName()));

        void Step(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                // The frame runs before the update, so a hook that ends in this frame is already
                // finished when the machine looks at it.
                Runtime.Step();
                machine.OnUpdate(0);
            }
        }
    }

    [Fact]
    public void A_failing_hook_does_not_block_its_state()
    {
        var machine = new Machine("bad");
        machine.AddTransitionable("bad", new State(machine, Events, "bad", 0));
        machine.OnEnter();
        Runtime.Step(2);
        machine.OnUpdate(0);
        Runtime.Step(2);
        machine.OnExit();
        Runtime.Step(2);
        Assert.Equal("+bad +bad. bad bad. -bad -bad.", Happened());
    }

    [Fact]
    public void Nested_machines_name_their_states()
    {
        var (outer, inner) = (new Machine("In"), new Machine("A"));
        inner.AddTransitionable("A", new State(inner, Events, "A", 0));
        outer.AddTransitionable("In", inner);
        outer.OnEnter();
        Runtime.Step(3);
        Assert.Equal("In => A", outer.GetCurrTransitionableDisplayName());
    }
}
