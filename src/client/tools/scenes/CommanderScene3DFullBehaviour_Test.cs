/*
 * Offers itself to the input code as a target that can be grabbed and moved, and passes what
 * happens to it on to the listener's events. Its constant answers steer the gestures, so changing
 * one changes which event a touch raises. The first frame prepares the speech, the commander and
 * the camera's zoom.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Puts a commander on the stage of the test scene, and takes the touches for it: a drag turns the figure, a tap makes it speak.
/// </summary>
public sealed class CommanderScene3DFullBehaviour_Test : Component, IInputReceiver, IInputProcessable
{
    [Required]
    private CommanderScene3DFullBehaviour _commanderScene3DFull;

    [Required]
    private CommanderInputListener _listener;

    [Required]
    private UICommanderSpeech _speech;

    [RowOf("CommanderBasic")]
    private string _commander = "";

    public float GetPickPriority(Vector2 fieldPoint) => 0;

    public IInputProcessable CreateProxy() => this;

    public long GetIdentification() => Owner.Id;

    public Vector2 GetWorldPosition() => MathUtil.SwizzleXY(Owner.Position);

    public float GetVisualRadius() => 0;

    /// <summary>
    /// Lets a touch grab the figure at once, without a long press, so that the first movement
    /// already turns it.
    /// </summary>
    public bool IsGrabbableAtBeginTouch() => true;

    public bool IsMovableAtGrabbed() => true;

    public bool IsDroppable() => true;

    /// <summary>
    /// After a drop, `InputControl` would otherwise select the object, and `OnSelect2` would raise
    /// a click at the end of a drag.
    /// </summary>
    public bool IsReleaseGrabNSelectWhenDrop() => true;

    /// <summary>
    /// Passes on the finger's movement on the screen; the position in the world has no use here, as
    /// the figure turns but stays in place.
    /// </summary>
    public void OnMove(Vector2 worldPosition, Vector2 deltaScreen) => _listener.OnDrag.Raise(deltaScreen);

    public void OnDropTo(Vector2 worldPosition) => _listener.OnDragEnded.Raise();

    public IInputProcessable OnSelect2(Vector2 screenPosition)
    {
        _listener.OnClick.Raise();
        return this;
    }

    protected override void OnFirstFrame()
    {
        _speech.Initialize();
        _commanderScene3DFull.SetCommander(DataContext.Tables.CommanderBasic.GetDataNode(_commander), isAwaken: false);
        _commanderScene3DFull.ZoomScene(CommanderSceneSetting.UIType.Main).Forget();
    }
}
