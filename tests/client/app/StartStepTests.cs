using Engine;
using R3;
using Xunit;

namespace Verdanth.Tests;

/// <summary>The runner of the start steps, with steps that the test makes up.</summary>
public class StartStepTests : ClientTest
{
    private sealed class Step(string name, List<string> events, Func<Observable<bool>> run) : IGameStartStep
    {
        public Observable<bool> RunStep()
        {
            events.Add(name);
            return run();
        }
    }

    private void Begin(params Func<Observable<bool>>[] steps)
    {
        var owner = SceneObject.Detached("boot");
        owner.Add<GameStarter>().Steps.AddRange(steps.Select((run, i) => new Step($"{i}", Events, run)));
        owner.Place(null);
        Runtime.Step(3);
    }

    [Theory]
    [InlineData("false", "Step : Return False")]
    [InlineData("error", "meant")]
    [InlineData("thrown", "meant")]
    [InlineData("nothing", "The step ended without an answer")]
    public void A_step_that_fails_stops_the_start_and_is_tried_again(string how, string message)
    {
        var isGood = false;
        Begin(
            () => Observable.Return(true),
            () =>
                isGood
                    ? Observable.Return(true)
                    : how switch
                    {
                        "false" => Observable.Return(false),
                        "error" => Observable.Throw<bool>(new InvalidOperationException("meant")),
                        "thrown" => throw new InvalidOperationException("meant"),
                        _ => Observable.Empty<bool>(),
                    },
            () => Observable.Return(true)
        );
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
        GameStarter.ResumeOnError();
        Runtime.Step(3);
        Assert.Equal("1 2", Happened());
        Assert.Equal((GameStarter.EGameState.Ingame, -1), (GameStarter.GameState, GameStarter.GetCurrentStepIndex()));
    }

    [Fact]
    public void The_latest_answer_of_a_frame_counts_and_there_is_one_boot_object()
    {
        var answers = new Subject<bool>();
        Begin(() => answers);
        Begin(() => Observable.Return(false));
        answers.OnNext(false);
        answers.OnNext(true);
        Runtime.Step(2);
        answers.OnNext(false);
        Runtime.Step(2);
        Assert.Equal(("0", GameStarter.EGameState.Ingame), (Happened(), GameStarter.GameState));
    }

    [Fact]
    public void Combined_steps_run_together_and_must_all_succeed()
    {
        var (first, second) = (new Subject<bool>(), new Subject<bool>());
        bool? answer = null;
        var combined = new GameStartStep_Combine();
        combined.CombineSteps.AddRange([new Step("a", Events, () => first), new Step("b", Events, () => second)]);
        combined.RunStep().Subscribe(value => answer = value);
        Assert.Equal("a b", Happened());
        first.OnNext(true);
        Assert.Null(answer);
        second.OnNext(false);
        Assert.False(answer);
    }
}
