using R3;

namespace Verdanth;

/// <summary>Covers the whole screen and blocks all touches while the game waits.</summary>
public sealed class InputBlockUI : Component
{
    public enum EStyle
    {
        OnlyInput,
        TransparentIndicator,
        BlackIndicator,
    }

    private readonly Holds _holds = new("Input");
    private readonly List<IDisposable> _blocks = [];

    [Required]
    private SceneObject _indicatorScreen;

    [Required]
    private SceneObject _blackImage;

    [Required]
    private AlphaGroup _canvasGroup;

    public ReadOnlyReactiveProperty<bool> IsBlocked => _holds.IsHeld;

    public IEnumerable<string> Reasons => _holds.Reasons;

    /// <summary>
    /// Blocks touches until the returned token is disposed. `reason` names the block in the log, in case it is never ended.
    /// </summary>
    public IDisposable Block(EStyle style, string reason)
    {
        var block = _holds.Take(Life, reason);
        _blocks.Add(block);
        if (style != EStyle.OnlyInput)
        {
            _indicatorScreen.Active = true;
            _blackImage.Active = style == EStyle.BlackIndicator;
        }
        Refresh();
        return Disposable.Create(() => End(block));
    }

    /// <summary>Ends the latest block that has not ended yet.</summary>
    public void Release()
    {
        if (_blocks.Count > 0)
            End(_blocks[^1]);
        else
            Refresh();
    }

    public void RelaseAll()
    {
        while (_blocks.Count > 0)
            End(_blocks[^1]);
        Refresh();
    }

    protected override void OnCreated() => Refresh();

    private void End(IDisposable block)
    {
        if (!_blocks.Remove(block))
            return;
        block.Dispose();
        Refresh();
    }

    private void Refresh()
    {
        _canvasGroup.Touchable = _blocks.Count > 0;
        if (_blocks.Count > 0)
            return;
        _indicatorScreen.Active = _blackImage.Active = false;
    }
}
