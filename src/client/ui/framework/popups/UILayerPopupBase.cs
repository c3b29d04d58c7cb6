using System.Numerics;
using LayerPopupRow = DataCenter.UILayerPopup.DataNode;

namespace Verdanth;

/// <summary>
/// The base of panels that lie over the map beside what was touched. The map stays in view; touching it closes the panel.
/// </summary>
public class UILayerPopupBase : UIBase
{
    /// <summary>The reason of the locks of the zoom, and of the hidden main screen, while a panel is open.</summary>
    internal const string LockReason = "LayerPopup";

    private IDisposable? _zoomLock;
    private bool _hidesScene;
    private float _cachedDistanceFromViewPoint;

    public LayerPopupRow? PopupNode { get; private set; }

    public virtual void Initialize(LayerPopupRow row) => PopupNode = row;

    public void HidePopup() => Owner.SetActiveSafe(false);

    public void ShowPopup() => Owner.SetActiveSafe(true);

    /// <summary>Moves the camera back to the distance that it had when this opened. For popups that want that at their close.</summary>
    public Task ResetCameraDistance() => PopupNode?.CameraDistance is null ? Task.CompletedTask : Zoom(_cachedDistanceFromViewPoint);

    /// <summary>Goes back one page, or closes the panel on its first page.</summary>
    public override bool NavigationBack()
    {
        if (!StepBack())
            Close();
        return true;
    }

    public override string GetTutorialPopupId() => PopupNode?.Id ?? "";

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var touch = NewInputManager.Instance;
        FieldObjectTouchManager.Instance.OnTouchEndWithoutMove.Listen(_disposables, HandleSingleTap);
        touch.OnPan.Listen(
            _disposables,
            pan =>
            {
                if (!touch.CurrPrimaryTouch.HasTouchStartedOverUI)
                    HandleSingleTouchMove(pan.Point, pan.Delta);
            }
        );
        touch.OnPinch.Listen(_disposables, _ => HandlePinch());
        touch.OnWheel.Listen(_disposables, _ => HandlePinch());
    }

    /// <summary>Whether the panel stays open when the player touches or zooms the map, for instance to look for a place.</summary>
    protected virtual bool StaysOpen => false;

    protected virtual void HandleSingleTap()
    {
        if (!StaysOpen)
            Close();
    }

    protected virtual void HandleSingleTouchMove(Vector2 screenPoint, Vector2 move)
    {
        if (PopupNode?.IsUseDrag != true)
            Close();
    }

    protected virtual void HandlePinch()
    {
        if (!StaysOpen)
            Close();
    }

    private protected override void TakeHolds()
    {
        if (PopupNode?.IsHideHUD == true && !_hidesScene)
        {
            _hidesScene = true;
            UISceneManager.Instance.HideCurrentUIScene(LockReason);
        }
        if (!StaysOpen)
            _zoomLock ??= CameraManager.Instance.ZoomLocks.Take(Life, LockReason);
        if (PopupNode?.CameraDistance is not { } distance)
            return;
        _cachedDistanceFromViewPoint = CameraManager.Instance.DistanceFromViewPoint;
        Zoom(distance).Forget();
    }

    private static Task Zoom(float distance) =>
        CameraSettingResource.TryGetInstance(out var camera)
            ? camera.TryCameraAction(
                CameraActionTargetType.ForceZoomByDistance,
                CameraSettingResource.CameraActionAdditionalParam.Create(distance)
            )
            : Task.CompletedTask;

    private protected override void GiveHoldsBack()
    {
        if (_hidesScene)
            UISceneManager.Instance.ShowCurrentUIScene(LockReason);
        _hidesScene = false;
        _zoomLock?.Dispose();
        _zoomLock = null;
    }
}
