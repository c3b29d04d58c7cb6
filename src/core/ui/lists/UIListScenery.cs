namespace Verdanth;

/// <summary>
/// A picture at the bottom of a list, in the height that the rows leave free. The picture is hidden when that height is too small. Lengths
/// are in canvas units.
/// </summary>
public sealed class UIListScenery : Component
{
    private const float LeastHeight = 88;
    private const float MostHeight = 230;
    private const float GapBelowRows = 16;

    // The height that the notice in the middle of an empty list takes.
    private const float NoticeHeight = 130;

    [Required]
    private SceneObject _scene;

    // The notice for an empty list, if the window has none of its own.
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
        var height = Math.Min(room - GapBelowRows, Math.Min(MostHeight, whole.X / 2));
        _scene.Active = height >= LeastHeight;
        var rect = _scene.MakeRect();
        if (_scene.Active)
            rect.Extra = rect.Extra with { Y = MathF.Round(height) };
    }
}
