/*
 * Exercises sequence and list extensions that share names with LINQ methods but follow rules of
 * their own: a null sequence is accepted, a list may grow while it is walked, and sums overflow
 * silently. Where the order or number of calls matters, callbacks write to Events, so Happened
 * shows how a result was reached.
 */
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class QueryTests : ClientTest
{
    private static readonly int[] None = [];

    [Fact]
    public void What_is_absent_never_throws()
    {
        IEnumerable<int>? absent = null;
        absent.ForEach(_ => Assert.Fail());
        Assert.Equal(0, absent.First() + absent.Last() + absent.Sum(x => x));
        Assert.Null(absent.Where(x => x > 0));
        Assert.Null(absent.Select(x => x));
        // All is false for a null sequence but true for an empty one, so the two are not
        // interchangeable.
        Assert.False(absent.Any() || absent.All() || absent.Contains(1));
        Assert.True(None.All(_ => false));
        Assert.False(None.Any());
        Assert.Empty(None.Where(x => x > 0));
        Assert.Equal(default, new Dictionary<int, string> { [1] = "a" }.First(pair => pair.Key > 1));
    }

    [Fact]
    public void Lists_may_change_under_their_action()
    {
        // Declared as IEnumerable so that the extension is called; List<T>.ForEach would throw
        // once the list has changed.
        IEnumerable<string> letters = new List<string> { "a", "b" };
        letters.ForEach(letter =>
        {
            Events.Add(letter);
            if (letter == "a")
                ((List<string>)letters).Add("c");
        });
        // The second argument ends the walk. At b it stops before the action, so this call adds
        // just "a".
        letters.ForEach(Events.Add, letter => letter == "b");
        Assert.Equal("a b c a", Happened());
    }

    [Theory]
    [InlineData(true, false, "4"), InlineData(false, false, "1 2 3 4 5"), InlineData(false, true, "5 4")]
    public void The_last_match_is_asked_for_from_the_end_where_that_is_possible(bool indexed, bool copied, string asked)
    {
        // A list is asked from its end, so 4 answers at once. A queue is walked in full, keeping
        // the latest match, unless it may be copied: then 5 and 4 are asked.
        IEnumerable<int> numbers = indexed ? [1, 2, 3, 4] : new Queue<int>([1, 2, 3, 4, 5]);
        Assert.Equal(
            4,
            numbers.Last(
                x =>
                {
                    Events.Add($"{x}");
                    return x % 2 == 0;
                },
                copied
            )
        );
        Assert.Equal(asked, Happened());
    }

    /// <summary>
    /// LINQ's own Sum would throw an OverflowException here.
    /// </summary>
    [Fact]
    public void Sums_wrap_around() => Assert.Equal(int.MinValue, new[] { int.MaxValue, 1 }.Sum(x => x));

    [Fact]
    public void The_dead_and_the_differently_typed_are_not_contained()
    {
        var dead = new SceneObject("dead");
        dead.DestroyNow();
        var alive = new SceneObject("alive");
        object?[] things = [null, dead, alive, 5];
        Assert.True(things.Contains(alive));
        Assert.True(things.Contains(5));
        Assert.False(things.Contains(dead));
        // A boxed int does not equal a long of the same value.
        Assert.False(things.Contains(5L));
        // Null is not found, although the array holds one.
        Assert.False(things.Contains<object?, string?>(null));
    }

    [Fact]
    public void Lists_are_changed_in_place()
    {
        var numbers = new List<int> { 1, 2, 3, 3, 4 };
        numbers.RemoveAllNonAlloc(x => x % 2 == 1);
        numbers.AddUnique(2);
        numbers.AppendUnique([4, 5, 5]);
        Assert.Equal([2, 4, 5], numbers);
        numbers.RemoveAllNonAlloc();
        Assert.Empty(numbers);

        var map = new Dictionary<string, int> { ["a"] = 1 };
        Assert.False(map.TryAdd("a", 2, "twice"));
        Assert.True(map.TryAdd("b", 2, "twice"));
        Assert.Equal(1, map["a"]);
    }
}
