namespace Verdanth;

/// <summary>Fits a window to the list that fills it: the window becomes less tall by the height that the rows leave free.</summary>
public sealed class FitsWindow : Component
{
    [Required]
    private SceneObject _frame;

    // The window's smallest height, in canvas units.
    private float _least;

    // The window's height in the template.
    private float? _most;
    private ScrollView? _list;

    protected override void OnCreated() => _list = Find<ScrollView>();

    protected override void OnLateFrame()
    {
        if (_list is null)
            return;
        var frame = _frame.MakeRect();
        var most = _most ??= frame.Height;
        var height = MathF.Round(Math.Clamp(frame.Height - _list.RoomLeft, _least, most));
        if (height != frame.Height)
            frame.Extra = frame.Extra with { Y = height };
    }
}
