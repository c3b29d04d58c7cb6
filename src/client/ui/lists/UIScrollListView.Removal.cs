using System.Numerics;

namespace Verdanth;

/// <summary>Lets a row fade away before its content is taken out of the list.</summary>
public sealed partial class UIScrollListView
{
    public enum EScrollListRemoveType
    {
        Scale,
        Move,
    }

    /// <summary>How a row fades away. `Scale`, `Fade` and `Move` are its size, its opacity and its shift at the end.</summary>
    [Inline]
    public sealed class ScrollListViewRemoveTweenConfig
    {
        public EScrollListRemoveType RemoveType;
        public Ease Curve = Ease.OutQuad;
        public float Duration = 0.25f,
            Delay;
        public float Scale,
            Fade,
            Move;
    }

    private sealed record RemovingProcess(
        int ItemIndex,
        object Item,
        SceneObject Row,
        AlphaGroup Fade,
        Vector3 OrigScale,
        Vector3 OrigPosition
    )
    {
        public Tween? Tweening;
    }

    private ScrollListViewRemoveTweenConfig RemoveTweenConfig = new();
    private Action<object>? _onItemFadeRemovingFinished;
    private RemovingProcess? _removingProcess;

    public bool IsRemoving => _removingProcess is not null;

    /// <summary>
    /// Lets the row with that content fade away, and then calls `_onItemFadeRemovingFinished`, which takes the content out. Calls that at
    /// once when the row is out of view, or while another row is fading.
    /// </summary>
    public void ItemFadeRemove(object item)
    {
        var index = GetItemIndexByItem(item);
        if (index < 0 || _removingProcess?.ItemIndex == index)
            return;
        if (_removingProcess is not null || GetViewHolderByItemIndex(index) is not { } row)
            _onItemFadeRemovingFinished?.Invoke(item);
        else
            StartRemovingProcess(index, item, row.Root);
    }

    /// <summary>Takes the content of a fading row out of the list at once.</summary>
    public void CancelRemove()
    {
        if (StopRemoving() is { } item)
            _onItemFadeRemovingFinished?.Invoke(item);
    }

    private void StartRemovingProcess(int index, object item, SceneObject row)
    {
        DragEnabled = false;
        var process = _removingProcess = new RemovingProcess(
            index,
            item,
            row,
            row.FindBelow<AlphaGroup>() ?? row.Add<AlphaGroup>(),
            row.LocalScale,
            row.LocalPosition
        );
        var left = 1f;
        process.Tweening = Tween
            .Float(row.Use, () => left, value => UpdateRemovingProcess(process, left = value), 0, RemoveTweenConfig.Duration)
            .Delay(RemoveTweenConfig.Delay)
            .Ease(RemoveTweenConfig.Curve)
            .OnEnd(() =>
            {
                if (_removingProcess == process)
                    CancelRemove();
            });
    }

    private void UpdateRemovingProcess(RemovingProcess process, float left)
    {
        var config = RemoveTweenConfig;
        process.Fade.Alpha = left + (1 - left) * config.Fade;
        if (config.RemoveType == EScrollListRemoveType.Move)
        {
            var way = (1 - left) * config.Move;
            process.Row.LocalPosition = process.OrigPosition + (Horizontal ? new Vector3(0, way, 0) : new Vector3(way, 0, 0));
            return;
        }
        var scale = left + (1 - left) * config.Scale;
        process.Row.LocalScale = process.OrigScale with { X = scale, Y = scale };
        Resize(process.ItemIndex, scale * DefaultItemSize);
    }

    // Stops the fading of a row. Returns the row's content; null when no row was fading.
    private object? StopRemoving()
    {
        if (_removingProcess is not { } process)
            return null;
        _removingProcess = null;
        DragEnabled = true;
        process.Tweening?.Kill();
        // The row's object will show other content, so it gets its usual looks back.
        if (process.Row.IsAlive())
        {
            (process.Row.LocalScale, process.Fade.Alpha) = (process.OrigScale, 1);
            if (RemoveTweenConfig.RemoveType == EScrollListRemoveType.Move)
                process.Row.LocalPosition = process.OrigPosition;
            else
                Resize(process.ItemIndex, DefaultItemSize);
        }
        return process.Item;
    }
}
