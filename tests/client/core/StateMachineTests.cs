/*
 * Tests StateMachineBase with states that log "+name" on entry, "name" on update and "-name" on
 * exit. Machine opens protected members to the tests: its constructor registers the states and the
 * entry name, Way adds a transition, and Nest puts a whole machine in the place of a state.
 * Updates do nothing before OnEnter, and moves do nothing after OnExit. The expected strings
 * therefore give the exact order of leaving, entering and updating.
 */
using Xunit;

namespace Verdanth.Tests;

public class StateMachineTests : ClientTest
{
    private sealed class State(StateMachineBase machine, List<string> events, string name) : StateBase(machine)
    {
        protected override void OnStateEnter() => events.Add("+" + name);

        protected override void OnStateUpdate(float deltaTime) => events.Add(name);

        protected override void OnStateExit() => events.Add("-" + name);
    }

    private sealed class Machine : StateMachineBase
    {
        public Machine(List<string> events, string entry, params string[] states)
        {
            states.ForEach(name => AddTransitionable(name, new State(this, events, name)));
            SetEntryName(entry);
        }

        public TransitionController Controller => TransitionController;

        public void Way(string from, string to, Func<bool> condition) => AddTransition(from, to, condition);

        public void Nest(string name, StateMachineBase machine) => AddTransitionable(name, machine);
    }

    [Fact]
    public void Transitions_are_tried_before_the_state_is_updated()
    {
        var machine = new Machine(Events, "A", "A", "B", "C");
        var asked = 0;
        // A way out of an unknown state is accepted and has no effect.
        machine.Way("missing", "B", () => true);
        machine.Way(
            "A",
            "C",
            () =>
            {
                asked++;
                return false;
            }
        );
        // On A's second update, the counting conditions raise asked to 3 and 4, so this way and
        // the next both hold, and the one added first wins. The later condition is still asked,
        // which is why the count ends at 4.
        machine.Way("A", "B", () => asked > 1);
        machine.Way(
            "A",
            "C",
            () =>
            {
                asked++;
                return asked > 3;
            }
        );
        machine.OnUpdate(0);
        machine.OnEnter();
        machine.OnEnter();
        machine.OnUpdate(0);
        machine.OnUpdate(0);
        machine.OnUpdate(0);
        Assert.Equal(("+A A -A +B B", 4), (Happened(), asked));

        // Updates now leave the ways alone, and TryTransition tries them on demand.
        machine.Controller.TransitionOnUpdate = false;
        machine.Way("B", "C", () => true);
        machine.OnUpdate(0);
        Assert.Equal("B", Happened());
        Assert.True(machine.TryTransition());
        machine.OnExit();
        machine.ManuallyMoveState("A");
        Assert.Equal("-B +C -C", Happened());
        // After the exit there is no current state, but the name of the last one is kept.
        Assert.Equal((null, "C"), (machine.GetCurrTransitionable(), machine.GetCurrTransitionableName()));
    }

    [Fact]
    public void An_unknown_target_enters_the_entry_state()
    {
        var machine = new Machine(Events, "A", "A", "B");
        machine.OnEnter();
        // The callback runs after the old state is left and before the new one is entered.
        machine.ManuallyMoveState("B", () => Events.Add("between"));
        machine.ManuallyMoveState("nowhere");
        Assert.Equal("+A -A between +B -B +A", Happened());

        var broken = new Machine(Events, "missing", "A");
        broken.OnEnter();
        // With an unknown entry name the machine has no current state, and an update passes
        // without an exception.
        broken.OnUpdate(0);
        Assert.Null(broken.GetCurrTransitionable());
    }

    [Fact]
    public void Machines_nest()
    {
        var move = new Machine(Events, "Idle", "Idle", "Walk");
        var battle = new Machine(Events, "Move");
        // The constructor has already named "Move" as the entry. That works because the name is
        // not looked up until the machine is entered.
        battle.Nest("Move", move);
        var outer = new Machine(Events, "Battle", "Rest");
        outer.Nest("Battle", battle);
        outer.OnEnter();
        Assert.Equal("Battle => Move => Idle", outer.GetCurrTransitionableDisplayName());
        move.ManuallyMoveState("Walk");
        outer.OnUpdate(0);
        outer.ManuallyMoveState("Rest");
        // Leaving Battle has passed the exit down to Walk. Coming back starts at the entry state
        // Idle, not where the inner machine stopped.
        outer.ManuallyMoveState("Battle");
        Assert.Equal("+Idle -Idle +Walk Walk -Walk +Rest -Rest +Idle", Happened());
    }

    [Fact]
    public void A_stay_is_measured_in_game_time()
    {
        var machine = new Machine(Events, "A", "A");
        Assert.Equal(0, machine.GetActiveTime());
        machine.OnEnter();
        // OnUpdate is not called here, so the stay is read from the clock and not summed from
        // deltaTime.
        Runtime.Run(2);
        Assert.Equal(2, machine.GetCurrTransitionableActiveTime(), 0.01);
        machine.OnExit();
        // Time after the exit is not added to the stay.
        Runtime.Run(5);
        Assert.Equal(2, machine.GetActiveTime(), 0.01);
    }
}
