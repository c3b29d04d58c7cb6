/*
 * Tests what a ListenerObserver does when its listeners change while it is calling them. Listen
 * registers a listener that appends its name and the value to _heard, then runs an optional action
 * that can remove, add, throw or raise again. Raise empties _heard, runs one pass and returns the
 * text, so the order of the letters is the order of the calls.
 */
using Xunit;

namespace Verdanth.Tests;

public class ListenerTests
{
    private readonly ListenerObserver<string> _observer = new();
    private readonly ComponentListenerHandleContainer _handles = new();
    private string _heard = "";

    private string Raise(string value = "")
    {
        _heard = "";
        _observer.Invoke(value);
        return _heard;
    }

    private ComponentListenerHandleBase Listen(string name, Action? during = null)
    {
        var handle = _observer.AddListener(value =>
        {
            _heard += name + value;
            during?.Invoke();
        });
        handle.AddTo(_handles);
        return handle;
    }

    [Fact]
    public void A_pass_calls_those_who_were_there_when_it_began()
    {
        ComponentListenerHandleBase? second = null;
        var added = false;
        var first = Listen(
            "a",
            () =>
            {
                second!.Clear();
                // Without the flag, a further "d" would be added on the second pass as well.
                if (!added)
                    Listen("d");
                added = true;
            }
        );
        second = Listen("b");
        Listen("c");
        // b is removed and d added while a runs, yet this pass still calls b and leaves d out.
        Assert.Equal("a1b1c1", Raise("1"));
        Assert.Equal("acd", Raise());
        first.Clear();
        first.Clear();
        Assert.Equal("cd", Raise());
        _handles.Clear();
        Assert.Equal("", Raise());
    }

    [Fact]
    public void Of_equal_registrations_one_goes()
    {
        void Hear(string value) => _heard += value;
        var first = _observer.AddListener(Hear);
        Listen("b");
        _observer.AddListener(Hear);
        // The later of the two equal entries goes, although this handle came from the earlier one:
        // "x" and "bx" remain. Losing the earlier would give "bxx".
        first.Clear();
        Assert.Equal("xbx", Raise("x"));
    }

    [Fact]
    public void A_failing_listener_ends_the_pass_and_nothing_else()
    {
        ComponentListenerHandleBase? failing = null;
        failing = Listen(
            "a",
            () =>
            {
                failing!.Clear();
                throw new InvalidOperationException("meant");
            }
        );
        Listen("b");
        Assert.Throws<InvalidOperationException>(() => Raise());
        Assert.Equal("b", Raise());
    }

    [Fact]
    public void A_pass_within_a_pass_disturbs_neither()
    {
        var nested = false;
        ComponentListenerHandleBase? own = null;
        own = Listen(
            "a",
            () =>
            {
                if (nested)
                    return;
                nested = true;
                own!.Clear();
                // Invokes the observer directly, because Raise would wipe what the outer pass has
                // written.
                _observer.Invoke("");
            }
        );
        Listen("b");
        Listen("c");
        // The outer a, the inner a, b and c, then the outer b and c. The inner pass still calls a,
        // though its handle is already cleared.
        Assert.Equal("aabcbc", Raise());
        Assert.Equal("bc", Raise());
    }

    [Fact]
    public void Clearing_during_a_pass_ends_it()
    {
        var observer = new ListenerObserver();
        observer.AddListener(() =>
        {
            _heard += "a";
            // Unlike clearing one handle, this stops the running pass, so b is not reached. The
            // listeners added next wait for the following pass.
            observer.Clear();
            observer.AddListener(() => _heard += "c");
            observer.AddListener(() => _heard += "d");
        });
        observer.AddListener(() => _heard += "b");
        observer.Invoke();
        Assert.Equal("a", _heard);
        observer.Invoke();
        Assert.Equal("acd", _heard);
    }
}
