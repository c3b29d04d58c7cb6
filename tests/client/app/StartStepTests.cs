/*
 * Runs a GameStarter with invented steps and checks their order, the stop at a failure, the
 * resumption and the combining of steps. Each step writes its name into Events when it is run, and
 * Happened gives the names since it was last asked. Begin sets up the starter and lets a few
 * frames pass, after which the tests read the starter's static state.
 */
using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests how the steps of the game's start are run, with steps that the test makes up.</summary>
public class StartStepTests : ClientTest
{
    private sealed class Step(string name, List<string> events, Func<Task<bool>> run) : IGameStartStep
    {
        public Task<bool> RunStep()
        {
            events.Add(name);
            return run();
        }
    }

    private void Begin(params Func<Task<bool>>[] steps)
    {
        // The object is detached until its steps are in the list, so that the starter doesn't
        // begin with an empty one.
        var owner = SceneObject.Detached("boot");
        owner.Add<GameStarter>().Steps.AddRange(steps.Select((run, i) => new Step($"{i}", Events, run)));
        owner.Place(null);
        Runtime.Step(3);
    }

    [Theory]
    [InlineData("false", "Step : Return False")]
    [InlineData("error", "meant")]
    [InlineData("thrown", "meant")]
    public void A_step_that_fails_stops_the_start_and_is_tried_again(string how, string message)
    {
        // The second step reads this anew at each run, so the same step can fail first and succeed
        // later.
        var isGood = false;
        Begin(
            () => Task.FromResult(true),
            () =>
                isGood
                    ? Task.FromResult(true)
                    : how switch
                    {
                        "false" => Task.FromResult(false),
                        "error" => Task.FromException<bool>(new InvalidOperationException("meant")),
                        _ => throw new InvalidOperationException("meant"),
                    },
            () => Task.FromResult(true)
        );
        // The third step must not have run. The index below stays at 1, the step that failed.
        Assert.Equal("0 1", Happened());
        Assert.Equal(
            (message, GameStarter.EGameState.Loading, 1, 3),
            (
                GameStarter.ThrewException.CurrentValue!.Message,
                GameStarter.GameState,
                GameStarter.GetCurrentStepIndex(),
                GameStarter.GetMaxStepCount()
            )
        );

        isGood = true;
        GameStarter.ResumeOnError();
        // A second call before the next frame must not run the step twice: "1 2" is expected, not
        // "1 1 2".
        GameStarter.ResumeOnError();
        Runtime.Step(3);
        Assert.Equal("1 2", Happened());
        Assert.Equal((GameStarter.EGameState.Ingame, -1), (GameStarter.GameState, GameStarter.GetCurrentStepIndex()));
    }

    [Fact]
    public void There_is_one_boot_object()
    {
        var answer = new Completion<bool>();
        Begin(() => answer.Task);
        // This starter must not run. Its step would add another "0", and its false would keep the
        // game from getting to Ingame.
        Begin(() => Task.FromResult(false));
        answer.Complete(true);
        Runtime.Step(2);
        Assert.Equal(("0", GameStarter.EGameState.Ingame), (Happened(), GameStarter.GameState));
    }

    [Fact]
    public void Combined_steps_run_together_and_must_all_succeed()
    {
        var (first, second) = (new Completion<bool>(), new Completion<bool>());
        bool? answer = null;
        var combined = new GameStartStep_Combine();
        combined.CombineSteps.AddRange([new Step("a", Events, () => first.Task), new Step("b", Events, () => second.Task)]);
        combined.RunStep().Then(value => answer = value);
        // Both have begun although neither has answered, so they don't wait for each other.
        Assert.Equal("a b", Happened());
        first.Complete(true);
        Runtime.Step();
        Assert.Null(answer);
        second.Complete(false);
        Runtime.Step();
        // Also fails while the answer is still null, so it proves that the combined step has
        // ended.
        Assert.False(answer);
    }
}
