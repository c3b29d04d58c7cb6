using Engine;

namespace Verdanth;

/// <summary>A picture at the foot of the list above it, as high as the rows leave room; a long list has none.</summary>
public sealed class UIListScenery : Component
{
    private const float LeastHeight = 88;
    private const float MostHeight = 230;
    private const float Gap = 16;

    // An empty list says so in its middle.
    private const float NoticeHeight = 130;

    [Required]
    private SceneObject _scene = null!;

    // For a list whose window does not say so itself.
    private SceneObject? _emptyNotice;
    private ScrollView? _list;

    protected override void OnCreated() => _list = Owner.FindAbove<ScrollView>();

    protected override void OnLateFrame()
    {
        if (_list is null)
            return;
        var whole = Owner.MakeRect().Size;
        var room = _list.RoomLeft;
        var isEmpty = room >= whole.Y - 1;
        _emptyNotice.SetActiveSafe(isEmpty);
        if (isEmpty)
            room = (whole.Y - NoticeHeight) / 2;
        var height = Math.Min(room - Gap, Math.Min(MostHeight, whole.X / 2));
        _scene.Active = height >= LeastHeight;
        var rect = _scene.MakeRect();
        if (_scene.Active)
            rect.Extra = rect.Extra with { Y = MathF.Round(height) };
    }
}
