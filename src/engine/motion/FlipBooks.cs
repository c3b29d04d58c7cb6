using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Drives all flip-books of a run. One list has the times of all, so that a frame touches only the books that are due.</summary>
internal sealed class FlipBooks : RuntimePart
{
    private readonly List<(double Due, FlipBook? Book)> _entries = [];

    public static FlipBooks Current => Runtime.Part<FlipBooks>();

    protected internal override void Begin(Runtime runtime) => runtime.At(FrameStep.Motion, Advance);

    public void Add(FlipBook book, double due)
    {
        book.Place = _entries.Count;
        _entries.Add((due, book));
    }

    public void SetDue(FlipBook book, double due) => CollectionsMarshal.AsSpan(_entries)[book.Place].Due = due;

    /// <summary>Leaves a gap in the list, since `Advance` may be going through the list now. The next `Advance` closes the gap.</summary>
    public void Remove(FlipBook book)
    {
        if (book.Place < 0)
            return;
        _entries[book.Place] = default;
        book.Place = -1;
    }

    private void Advance()
    {
        var time = GameClock.Time;
        var place = 0;
        while (place < _entries.Count)
        {
            var (due, book) = _entries[place];
            if (book is null)
            {
                FillGap(place);
                continue;
            }
            if (due <= time)
                book.Advance(time);
            place++;
        }
    }

    private void FillGap(int place)
    {
        _entries[place] = _entries[^1];
        _entries[place].Book?.Place = place;
        _entries.RemoveAt(_entries.Count - 1);
    }
}
