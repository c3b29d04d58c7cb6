/*
 * Checks two searches through compiled code, using this test assembly itself as the material.
 * CodeIds collects literals that reach a place marked with RowOf, and Habits finds methods named
 * as questions that show something. The small types and methods below exist to be found, so
 * changing their texts, names or lines changes what the tests expect.
 */
using Cook.Code;
using Engine;
using Xunit;

namespace Tests.Cook;

public class CodeIdTests
{
    [RowOf("UIPopup")]
    private const string Popup = "UISettingsPopup";

    private sealed record Stable(int Horses)
    {
        [RowOf("StringUI")]
        public string? Refusal =>
            Horses switch
            {
                0 => "Stable_Empty",
                > 20 => "Stable_Full",
                _ => null,
            };

        /// <summary>
        /// Only the whole literal counts as a row; the interpolated text must not turn up in the
        /// result.
        /// </summary>
        [RowOf("StringUI")]
        public string Advice => Horses > 3 ? "Stable_Sell" : $"{Horses} more";
    }

    private static string Show(int seconds, [RowOf("UIToast")] string id, object? icon = null) => id + seconds + icon;

    private static T Open<T>([RowOf("UIPopup")] string id, T value) => id.Length > 0 ? value : value;

    private static async Task<string> Refuse(bool loud)
    {
        await Task.Yield();
        // Each choice is a branch in the compiled code. Both ids must be found, but not "big",
        // whose parameter carries no mark.
        return Show(loud ? 3 : 1, loud ? "Fail_Full" : "Fail_Later", loud ? "big" : null);
    }

    [Fact]
    public void Rows_that_code_names_are_found_with_their_place()
    {
        // The code has to run as well as compile, but the search reads the assembly and not these
        // values. The text from chosen2 is missing from the expected list because it reaches Show
        // through a call.
        var chosen = Popup + Show(new List<int> { 1 }.Count, "Done") + Open("UIMailPopup", new object()) + Show(2, chosen2());
        Assert.NotEmpty(chosen);
        Assert.NotNull(Refuse(true));
        Assert.Equal("Stable_Full", new Stable(21).Refusal);
        var ids = CodeIds.In([], typeof(CodeIdTests).Assembly.Location).Where(id => id.File.Contains("CodeIdTests")).ToList();
        Assert.Equal(
            [
                "StringUI Stable_Empty",
                "StringUI Stable_Full",
                "StringUI Stable_Sell",
                "UIPopup UIMailPopup",
                "UIPopup UISettingsPopup",
                "UIToast Done",
                "UIToast Fail_Full",
                "UIToast Fail_Later",
            ],
            ids.Select(id => $"{id.Table} {id.Key}").Order()
        );
        // The number is the line of the return in Refuse, so it must be changed whenever lines are
        // added or removed above that.
        Assert.Contains(ids, id => id is { Key: "Fail_Full", Line: 34 } && id.File.EndsWith("CodeIdTests.cs"));

        static string chosen2() => "not a literal of that call";
    }

    private sealed class Shown
    {
        /// <summary>
        /// Fill makes the same kind of call, but only this name asks a question, so exactly one
        /// finding is expected.
        /// </summary>
        public static bool IsFull() => Verdanth.UIToastManager.ShowToast("Fail_Full");

        public static bool Fill() => Verdanth.UIToastManager.ShowToast("Done");
    }

    [Fact]
    public void A_question_that_shows_something_is_found_with_its_place()
    {
        Assert.True(Shown.IsFull() && Shown.Fill());
        var habit = Assert.Single(Habits.BrokenIn(typeof(CodeIdTests).Assembly.Location));
        Assert.StartsWith("IsFull is a question", habit.Cause);
        Assert.EndsWith("CodeIdTests.cs", habit.File);
    }
}
