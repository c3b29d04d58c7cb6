using System.Numerics;
using DataCenter;
using ToolTipRow = DataCenter.UIToolTip.DataNode;

namespace Verdanth;

/// <summary>
/// A small panel that explains what was touched, beside it: `UITooltip.ShowTooltip&lt;UITooltipTextOnly>("ToolTip_UnitInfo", button.Owner,
/// tooltip => tooltip.SetText(text))`. A touch anywhere else closes it.
/// </summary>
public abstract partial class UITooltip : UIBase, ITakesClick
{
    /// <summary>The open tooltips, the oldest first. One may explain a part of the tooltip before it.</summary>
    private sealed class Opened : RuntimePart
    {
        public readonly List<UITooltip> Tooltips = [];
        public bool IsRequested;
    }

    private Canvas? _canvas;
    private SceneObject? _target;
    private UIBase? _targetUIBase;
    private ToolTipRow? _node;

    // Whether a newer tooltip was open when the present touch began. That touch closes only the newer one.
    private bool _wasBelow;

    private static Opened Stack => Runtime.Part<Opened>();

    /// <summary>Opens a tooltip beside the target. Does nothing while another tooltip is being opened.</summary>
    public static void ShowTooltip<T>([RowOf("UIToolTip")] string id, SceneObject? target, Action<T>? onShowTooltip = null)
        where T : UITooltip
    {
        var opened = Stack;
        if (opened.IsRequested || DataContext.Tables.UIToolTip.GetDataNode(id) is not { } row)
            return;
        Show().Forget();

        async Task Show()
        {
            opened.IsRequested = true;
            try
            {
                await UIManager.Instance.CreateAsync<T>(
                    row.Template,
                    tooltip =>
                    {
                        onShowTooltip?.Invoke(tooltip);
                        tooltip.SetTarget(row, target);
                    }
                );
            }
            finally
            {
                FrameLoop.AtEnd(() => opened.IsRequested = false);
            }
        }
    }

    public static bool IsAnyOpen => Stack.Tooltips.Exists(static tooltip => tooltip.IsStillOpen);

    public static void CloseAllTooltip()
    {
        foreach (var tooltip in Stack.Tooltips.ToArray())
            tooltip.OrNull()?.Close();
    }

    /// <summary>Sets what the tooltip explains. Without a target it is placed in the middle of the screen.</summary>
    public void SetTarget(ToolTipRow row, SceneObject? target)
    {
        (_node, _target, _targetUIBase) = (row, target, null);
        for (var above = target?.FindAbove<UIBase>(); above is not null; above = above.Owner.FindAbove<UIBase>(includeSelf: false))
            _targetUIBase = above;
    }

    void ITakesClick.OnClick(Finger finger)
    {
        if (_node?.IsSelfTouchClose == true && !_wasBelow)
            Close();
    }

    protected override void CacheComponents()
    {
        base.CacheComponents();
        _canvas = Find<Canvas>();
    }

    protected override void HandleOpen()
    {
        base.HandleOpen();
        Stack.Tooltips.Add(this);
        Fingers.Pressed.Listen(_disposables, OnPressed);
        // The tooltip stays invisible until its size is known, since its place depends on that.
        _canvas.SetEnabledSafe(false);
        FrameLoop.AtEnd(() =>
        {
            if (!IsStillOpen)
                return;
            Choose();
            _canvas.SetEnabledSafe(true);
        });
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        Stack.Tooltips.Remove(this);
        (_node, _target, _targetUIBase) = (null, null, null);
    }

    protected override void OnLateFrame()
    {
        if (_target is null || IsClosingOrClosed)
            return;
        if (_target.IsDead || !_target.ActiveInTree || _targetUIBase?.IsClosingOrClosed == true)
            Close();
        else if (_followsTarget)
            Place(_anchorEdge);
    }

    /// <summary>Whether the tooltip stays open after a press at that point beside it.</summary>
    protected virtual bool StaysAt(Vector2 point) => false;

    // Closes the tooltip, unless the press is on it or on a newer one. What lies under the finger gets the press, too.
    private void OnPressed(Finger finger)
    {
        // The oldest tooltip is told of a press first, so the newer ones are still open here.
        _wasBelow = Stack.Tooltips.LastOrDefault() != this;
        if (StaysAt(finger.Point))
            return;
        var opened = Stack.Tooltips;
        for (var i = opened.IndexOf(this); i >= 0 && i < opened.Count; i++)
            if (opened[i].Owner.MakeRect().Contains(finger.Point))
                return;
        Close();
    }
}
