using System.Numerics;

namespace Verdanth;

/// <summary>
/// How the object reacts when the player touches it or drops troops on it. Most kinds of objects override some of these methods.
/// </summary>
public abstract partial class FieldObjectCommon
{
    /// <summary>
    /// Whether the camera is far enough away to show more than a single city, but not so far that the map shows only icons.
    /// </summary>
    protected static bool IsFieldView => LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod);

    public virtual bool IsTroop => false;

    public virtual bool IsGrabbableAtBeginTouch() => false;

    public virtual bool IsGrabbableAtLongpressed() => false;

    public virtual bool IsMovableAtGrabbed() => false;

    public virtual bool IsReleaseGrabNSelectWhenDrop() => false;

    public virtual bool IsReleaseGrabWhenPinchStart() => true;

    public virtual bool IsReleaseGrabWhenTargetingByCamera() => true;

    public virtual bool IsCancellableSelectionWhenTouchBegin() => true;

    public virtual bool CanGrab() => true;

    public virtual bool IsIgnoreSelectRotation() => false;

    public virtual bool IsDroppable() => false;

    public virtual bool IsSelectableAtPinch() => false;

    public virtual bool ShowPathPreviewWhenDropTargetNull() => true;

    public virtual bool ShowGrabCancelNotifier() => true;

    public virtual bool IsCancelSelectionOnDblTouch() => true;

    public virtual bool CanSelectAtGrabbed() => false;

    public virtual bool CanDblTouch() => false;

    public virtual IReadOnlyList<IInputProcessable> GetTroopsToSelectWith() => [];

    /// <summary>Whether the player can send several troops against the object at once.</summary>
    public virtual bool IsMultiSelectTarget() => false;

    public virtual bool IsWarFrenzyBuffRequired() => false;

    public virtual bool IsSelectCandidatable() => CameraManager.Instance.CameraControlMode == CameraManager.ECameraControlMode.Field;

    public virtual bool CanDropBy(IReadOnlyList<IInputVisualizableProxy> grab) => !grab.Contains(this);

    public virtual bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => !grab.Contains(this);

    public Vector2 GetVisualPosition() =>
        FieldObjectManager.Instance.GetFieldObject(ViewId) is { } view ? MathUtil.SwizzleXY(view.Centre.Position) : GetWorldPosition();

    public Vector2 GetViewPoint() => FieldObjectManager.Instance.GetFieldObject(ViewId)?.ViewPoint ?? GetWorldPosition();

    /// <summary>The object's radius as it is drawn at the camera's current distance, in map units.</summary>
    public virtual float GetVisualRadius() => FieldObjectManager.Instance.GetFieldObject(ViewId)?.ShownRadius ?? GetClientRadius();

    public bool WearsRing => FieldObjectManager.Instance.GetFieldObject(ViewId) is BattleTroop { WearsRing: true };

    public float GetIndicatorOffsetY() => GetVisualRadius();

    public void OnPress(bool isDown) => FieldObjectManager.Instance.GetFieldObject(ViewId)?.Press(isDown);

    public virtual void OnPrepareGrab() => SpatialUIManager.Instance.ShowQuickSelector(this);

    public virtual void OnGrab()
    {
        if (IsFieldView)
            SpatialUIManager.Instance.ShowSelectorUI(this);
    }

    public virtual void OnReleaseGrab()
    {
        SpatialUIManager.Instance.HideQuickSelector(this);
        SpatialUIManager.Instance.HideSelectorUI(this);
    }

    public virtual IInputProcessable OnSelect2(Vector2 screenPosition) => this;

    public virtual void OnDeselect() => FieldObjectPanels.Instance.CloseLayerPopup(this);

    public virtual void OnDblTouched() { }

    public virtual void OnCalledTo(Vector2 worldPosition) { }

    public virtual void OnMove(Vector2 worldPosition, Vector2 deltaScreen) { }

    public virtual void OnDropTo(Vector2 worldPosition) => OnReleaseGrab();

    public bool OnDrop(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        if (grab.Contains(this))
            return false;
        if (grab.FirstOrDefault() is not FieldObjectCommon { FieldObjectType: EFieldObjectType.RallyTroop })
        {
            var able = grab.Where(one => !IsDefeating(one)).ToList();
            for (var i = able.Count; i < grab.Count; i++)
                FieldGame.Current.ShowToast("FailedOrderInDefeatUnit");
            if (able.Count > 0)
            {
                IndicatorManager.Instance.PlayEffect(this, GetWorldPosition());
                if (able[0] is FieldObjectUserTroop && IsWarFrenzyBuffRequired())
                    BuffManager.Instance.ActiveWarFrenzy(MakeDropOrder(able));
                else
                    OnDropInner(able);
            }
        }
        foreach (var one in grab)
            one.OnReleaseGrab();
        return true;
    }

    private static bool IsDefeating(IInputVisualizableProxy one) => one is FieldObjectUserTroop { CurrentTroopState: TroopState.Defeating };

    // Returns the order to march, which runs after the player has agreed to lose the peace shield. By then a troop or the target may have
    // left the map, and its instance may be in use for another object, so the order checks the ids first.
    private Action MakeDropOrder(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        var targetId = ObjectId;
        var troops = grab.OfType<FieldObjectCommon>().Select(static troop => (Troop: troop, Id: troop.ObjectId)).ToList();
        return () =>
        {
            if (!IsStill(targetId))
            {
                FieldGame.Current.ShowToast("FailedNotAttackObjectDisappear");
                return;
            }
            var left = troops
                .Where(static one => one.Troop.IsStill(one.Id) && !IsDefeating(one.Troop))
                .Select(static one => one.Troop)
                .ToList();
            if (left.Count > 0)
                OnDropInner(left);
        };
    }

    /// <summary>Opens the list of troops that the player can send to the object, or tells the player why none can go.</summary>
    public virtual void RequestMarch() => OpenMarchList(ETargetType.Action);

    protected void OpenMarchList(ETargetType type, StationData? station = null) =>
        UITroopProcessionLayerPopup.Open(GetWorldPosition(), this, type, station).Forget();

    /// <summary>
    /// Whether this instance still belongs to the object with that id: the object is on the map, and the instance has not been used again
    /// for another object.
    /// </summary>
    public bool IsStill(long objectId) => IsAlive && ObjectId == objectId;

    /// <summary>Called when something has been dropped on the object. By default, troops march to it.</summary>
    protected internal virtual bool OnDropInner(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        if (grab.FirstOrDefault() is FieldObjectUserTroop)
            SendTroops(grab);
        return true;
    }

    protected void SendTroops(IEnumerable<IInputVisualizableProxy> grab)
    {
        foreach (var troop in grab.OfType<FieldObjectUserTroop>())
            troop.ProcessRequestMove(this);
    }

    /// <summary>
    /// Opens the object's panel. `ask` first fetches details from the server. Returns this object, which is now selected.
    /// </summary>
    protected IInputProcessable OpenPanel([RowOf("UILayerPopup")] string id, Func<Task<object?>>? ask = null)
    {
        FieldObjectPanels.Instance.OpenLayerPopup(id, this, ask).Forget();
        return this;
    }

    /// <summary>Lets the player form a new troop that marches to the object.</summary>
    protected void MarchHere(ETargetType type, StationData? station = null) =>
        MyCharacterContextManager.Instance.MyCityData?.MarchToTarget(GetWorldPosition(), this, type, station);
}
