using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// A message that goes away by itself, or with a tap when its row says so.
public abstract class UIWidgetToastBase : UIWidget, ITakesClick
{
    private float _lifeTime = 3;
    private bool _isTouched;
    private int _play;
    private readonly TweenSlot _slide = new();

    public DataCenter.UIToast.DataNode? Node { get; private set; }

    /// Nothing else is shown at its height meanwhile.
    public bool IsUnique { get; private set; }

    /// It stays until it is tapped.
    public bool IsTouchExit { get; private set; }

    /// It has had its time.
    public bool IsDeleteMe { get; private set; }

    public void Initialize(DataCenter.UIToast.DataNode row)
    {
        (Node, _lifeTime, IsTouchExit, IsUnique) = (row, row.LifeTime, row.IsTouchExit, row.IsUnique);
        IsDeleteMe = _isTouched = false;
    }

    public async Task PlayToast()
    {
        var play = ++_play;
        if (IsTouchExit) await Wait.Until(() => _isTouched, Use.Token);
        else await Wait.Seconds(_lifeTime, Use.Token);
        // In its pool it may have begun anew.
        if (play == _play) IsDeleteMe = true;
    }

    void ITakesClick.OnClick(Finger finger) => _isTouched = true;

    public override string GetTutorialToastId() => Node?.Id ?? "";

    internal void PlaceAt(EToastPosition position, EToastSize size)
    {
        _slide.Kill();
        var y = 0.9f - 0.1f * (int)position;
        var half = size switch { EToastSize.Large => 0.5f, EToastSize.Middle => 0.25f, EToastSize.Small => 0.1f, _ => 0 };
        var rect = Owner.MakeRect();
        (rect.AnchorMin, rect.AnchorMax, rect.Offset) = (new Vector2(0.5f - half, y), new Vector2(0.5f + half, y), Vector2.Zero);
    }

    /// By a part of the screen's height: a newer one takes the place.
    internal void SlideDown(float by, double seconds)
    {
        _slide.Complete();
        var rect = Owner.MakeRect();
        var (low, high) = (rect.AnchorMin, rect.AnchorMax);
        var done = 0f;
        _slide.Start(() => Tween.Float(Use, () => done, part =>
        {
            done = part;
            (rect.AnchorMin, rect.AnchorMax) = (low - new Vector2(0, by * part), high - new Vector2(0, by * part));
        }, 1, seconds));
    }
}

/// A toast with a text.
public class UIToastMessage : UIWidgetToastBase
{
    private Label? _text;

    public void SetData(string? message) => _text.SetTextSafe(message ?? StringTable.GetUIToastTextString(Node?.Id ?? ""));
}
