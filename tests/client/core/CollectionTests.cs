/*
 * Checks the queue with keys, the sorted insert, the search for positions and the two object
 * pools, each on small data whose order can be followed by hand. The queue tests look at what
 * Dequeue gives after keys were added, set and removed. The pool tests use Item, which writes down
 * when it is returned and reused, so that they can tell whether the pool called it.
 */
using Xunit;

namespace Verdanth.Tests;

public class CollectionTests
{
    [Fact]
    public void The_oldest_add_comes_out_first_with_its_current_value()
    {
        var queue = new QueuableDictionary<int, string>();
        queue.Add(1, "old");
        queue.Add(2, "b");
        queue.Add(3, "c");
        // Setting a key counts as a new add: 1 moves behind 2, so 2 comes out first.
        // AddIgnoreIfKeyExists, in contrast, leaves both the value and the place of 2 alone.
        queue[1] = "new";
        queue.AddIgnoreIfKeyExists(2, "ignored");
        queue.Remove(3);
        Assert.Equal(2, queue.Count);
        Assert.Null(queue[3]);
        Assert.Equal([new(1, "new"), new(2, "b")], queue.ToArray().OrderBy(pair => pair.Key));
        // An empty queue gives the default pair instead of throwing.
        Assert.Equal([new(2, "b"), new(1, "new"), default], [queue.Dequeue(), queue.Dequeue(), queue.Dequeue()]);
    }

    [Fact]
    public void A_key_that_went_and_came_back_keeps_nothing_of_its_first_stay()
    {
        var queue = new QueuableDictionary<int, string>();
        queue.Add(1, "first stay");
        queue.Add(2, "b");
        queue.Remove(1);
        queue.Add(1, "second stay");
        Assert.Equal([new(2, "b"), new(1, "second stay"), default], [queue.Dequeue(), queue.Dequeue(), queue.Dequeue()]);

        // A null value is not stored at all: Dequeue gives the default pair, not key 4 with null.
        queue.Add(4, null);
        Assert.Equal(default, queue.Dequeue());
        Assert.False(queue.ContainsKey(4));
    }

    [Fact]
    public void Coming_and_going_does_not_pile_up()
    {
        var queue = new QueuableDictionary<int, string>();
        // The first loop lets the queue reach its full size while keys come and go. The second one
        // may then not allocate a single byte, which would fail if removed or replaced entries
        // were left behind.
        for (var i = 0; i < 100_000; i++)
        {
            queue.Add(i % 3, "value");
            if (i % 2 == 0)
                queue.Remove(i % 3);
        }
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100_000; i++)
            queue.Add(i % 3, "value");
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(3, queue.Count);
    }

    [Theory]
    [InlineData("1 3 7 9", 5, 2), InlineData("", 5, 0), InlineData("7 7 7", 7, 1), InlineData("1 2", 3, 2)]
    public void Sorted_lists_stay_sorted(string sorted, int value, int position)
    {
        // The new value is marked, to tell it from equal ones.
        var list = sorted.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(text => (int.Parse(text), "")).ToList();
        // Among equal values the place is fixed as well: a 7 put into 7 7 7 lands at position 1,
        // between them.
        list.InsertSortedList((value, "new"), (a, b) => a.Item1 - b.Item1);
        Assert.Equal(position, list.IndexOf((value, "new")));
    }

    [Fact]
    public void Positions_are_found_and_checked()
    {
        var numbers = new Queue<int>([3, 7, 7]);
        Assert.Equal((1, -1), (numbers.IndexOf(7), numbers.IndexOf(9)));
        Assert.Equal(1, new[] { "a", "B" }.IndexOf("b", StringComparer.OrdinalIgnoreCase));
        Assert.True(numbers.ToList().IsValidIndex(2));
        // With three numbers the valid positions are 0 to 2.
        Assert.False(numbers.ToList().IsValidIndex(3) || numbers.ToList().IsValidIndex(-1));
    }

    private sealed class Item(string name) : IPoolItem
    {
        public string Name = name;
        public string Story = "";

        public void OnReturn() => Story += "in ";

        public void OnReused() => Story += "out ";
    }

    [Fact]
    public void The_plain_pool_hands_out_the_oldest_and_makes_what_it_lacks()
    {
        var pool = new ObjectPool<Item>();
        // The pool is empty, so it makes an item from the argument, and even a new item is told
        // that it goes out. Once an item is waiting, the argument is ignored.
        var made = pool.Dequeue("made")!;
        Assert.Equal(("made", "out "), (made.Name, made.Story));
        pool.Enqueue(made);
        pool.Enqueue(new Item("second"));
        Assert.Same(made, pool.Dequeue("unused"));
        Assert.Equal("out in out ", made.Story);
        // This way of taking an item leaves OnReused out, and on an empty pool it gives null
        // instead of making one.
        Assert.Equal("in ", pool.DequeueWithoutPostEvent()!.Story);
        Assert.Null(pool.DequeueWithoutPostEvent());
    }

    [Fact]
    public void The_slot_pool_grows_to_its_maximum_and_leaves_the_rest_to_its_owner()
    {
        var pool = new ArrayObjectPool<Item>(2, 3);
        var items = new[] { "a", "b", "c", "d" }.Select(name => new Item(name));
        items.ForEach(pool.Enqueue);
        Assert.Equal((3, true), (pool.Count, pool.HasReachedMaxCapacity));
        // The pool is full with a, b and c, so d is not taken in and OnReturn is not called. It
        // stays with the caller.
        Assert.Equal("", items[3].Story);
        Assert.Same(items[0], pool.Dequeue());
        pool.Enqueue(items[3]);
        // Taking a freed the first slot and d filled it, so d comes out before b and c. The fourth
        // call finds the pool empty and makes e.
        Assert.Equal("dbce", string.Concat(Enumerable.Range(0, 4).Select(_ => pool.Dequeue("e")!.Name)));
    }
}
