using Engine;

namespace Verdanth;

/// <summary>On a list that fills a window: the window becomes lower by the room that the rows leave free.</summary>
public sealed class FitsWindow : Component
{
    [Required]
    private SceneObject _frame = null!;
    private float _least;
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
