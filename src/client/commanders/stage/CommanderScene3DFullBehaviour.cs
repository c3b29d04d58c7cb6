using System.Numerics;
using static Verdanth.CommanderSceneSetting;
using CommanderRow = DataCenter.CommanderBasic.DataNode;

namespace Verdanth;

/// <summary>
/// The stage behind all commander screens: a commander's figure on a dais, in front of a landscape of the commander's civilization.
/// </summary>
public sealed class CommanderScene3DFullBehaviour : ORVEKSceneBehaviour
{
    // The scenery moves by this part of the view's movement, which makes it seem far away.
    private const float Parallax = 0.12f;

    private readonly TweenSlot _blending = new(),
        _flight = new(),
        _turn = new();
    private Asset<Sprite>? _background,
        _fadingBackground;

    [Required]
    private Picture _backgroundImage,
        _blendingBackgroundImage;

    // The dais with all that stands on it. Instead of a camera, this object is moved and scaled.
    [Required]
    private SceneObject _set;
    private SceneObject? _scenery,
        _standIn;
    private Picture? _floor,
        _pointLight;
    private Map<ERarityType, Sprite> _floors = [];

    // Lasting light effects around commanders of the rarest kinds.
    private Map<ERarityType, SceneObject> _glories = [];
    private Sparks? _motes;
    private SceneObject? _spawnEffect;
    private TweenPlayer? _appears;
    private CommanderInputListener? _inputListener;
    private float _blendingSec = 0.3f,
        _acquireAnimationDelayTime = 0.5f;

    private CommanderRow? _row;
    private float _angle;

    /// <summary>The figure's parent, which a drag turns.</summary>
    [Required]
    public SceneObject CommanderRoot;
    public Map<ERarityType, SceneObject> AwakenObjects = [];

    /// <summary>The points that speech balloons point at, in the order of `BallonPosIndex` in the sheet `UICommanderScene`.</summary>
    public List<SceneObject> BallonParentList = [];

    /// <summary>The commander's figure; null while a silhouette or nobody is shown.</summary>
    public Commander3D? CommanderInstance { get; private set; }

    /// <summary>Degrees by which the figure is turned.</summary>
    public float Angle
    {
        get => _angle;
        private set
        {
            _angle = value;
            CommanderRoot.LocalScale = new Vector3(MathF.Cos(float.DegreesToRadians(value)), 1, 1);
        }
    }

    private static CommanderSceneSetting Setting => CommanderSceneSetting.Instance;

    /// <summary>
    /// Loads a commander's figure and a screen's background ahead, so that showing them doesn't stop the game for a moment.
    /// </summary>
    public static async Task Preload(CommanderRow? row, UIType type, Lifetime until)
    {
        if (row is null)
            return;
        var token = until.Token;
        var background = Assets.Load<Sprite>(BackgroundOf(row, type)).EndWith(until);
        if (row.FullTemplatePath is { Length: > 0 } figure)
            await Assets.Load<Template>(figure).EndWith(until);
        token.ThrowIfCancellationRequested();
        await background;
        token.ThrowIfCancellationRequested();
    }

    /// <summary>
    /// Shows a commander. If the same commander is shown already, the figure stays. Without a row or a drawing, a silhouette is shown.
    /// </summary>
    public void SetCommander(CommanderRow? row, bool isAwaken, bool greets = true)
    {
        AwakenObjects.ShowOnly(isAwaken ? row?.Rarity : null);
        if (row is not null && row == _row)
            return;
        _row = row;
        CommanderInstance.OrNull()?.Owner.Destroy();
        CommanderInstance = Commander3D.Make(row, CommanderRoot);
        _standIn.SetActiveSafe(CommanderInstance is null);
        _turn.Kill();
        Angle = 0;
        if (row is null)
            return;
        SetEnvironment(row);
        _appears?.Play().Forget();
        _spawnEffect.Replay();
        if (CommanderInstance is not { } figure)
            return;
        figure.SetData(row, this, greets);
    }

    /// <summary>
    /// After a short delay, plays the gesture of a commander who has just joined, and runs `onPlay`, even without a figure.
    /// </summary>
    public void PlayAcquireAnimation(Lifetime until, Action onPlay) =>
        Util.DelayedCall(
                () =>
                {
                    CommanderInstance?.PlayAcquireAnim();
                    onPlay();
                },
                _acquireAnimationDelayTime
            )
            .EndWith(until);

    /// <summary>Fades over to the background of a screen.</summary>
    public void BlendingBackground(UIType type)
    {
        if (_row is null)
            return;
        var address = BackgroundOf(_row, type);
        if (address == _background?.Address)
            return;
        var next = Assets.Get<Sprite>(address);
        if (next.Value is null)
        {
            next.Dispose();
            return;
        }
        _blending.Kill();
        DropFadingBackground();
        (_fadingBackground, _background) = (_background, next);
        _backgroundImage.Sprite = next.Value;
        if (_fadingBackground is null)
            return;
        _blendingBackgroundImage.Sprite = _fadingBackground.Value;
        _blendingBackgroundImage.Color = Color.White;
        _blending
            .Start(() =>
                Tween.Float(Life, static () => 1, alpha => _blendingBackgroundImage.Color = Color.White with { A = alpha }, 0, _blendingSec)
            )
            .OnEnd(DropFadingBackground);
    }

    /// <summary>Moves the view to that of a screen, eased by `curve`. Without a curve it jumps there.</summary>
    public Task ZoomScene(UIType type, Curve? curve = null)
    {
        _flight.Kill();
        if (CommanderCameraSetting.Instance.GetCommanderCameraTargetPositionInfo(_row?.Id ?? "", type) is not { } target)
            return Task.CompletedTask;
        var end = new Vector3(target.Position, target.Scale);
        if (curve is null)
        {
            SetView(end);
            return Task.CompletedTask;
        }
        var start = new Vector3(_set.MakeRect().Offset, _set.LocalScale.X);
        return _flight.Start(() => Tween.Vector(Life, () => start, SetView, end, target.Time)).Ease(curve).Ended;
    }

    /// <summary>Turns the figure back to face the player.</summary>
    public void ReTurn() => TurnTo(MathF.Round(Angle / 360) * 360).Ease(Ease.Linear);

    protected override void OnCreated()
    {
        _inputListener?.OnClick.Listen(Life, () => CommanderInstance?.OnSelect());
        _inputListener?.OnDrag.Listen(Life, OnDrag);
        // The figure is a flat drawing, which can't be seen from its edge. So after a drag it turns to its front or, mirrored, to its back.
        _inputListener?.OnDragEnded.Listen(Life, () => TurnTo(MathF.Round(Angle / 180) * 180));
    }

    protected override void OnDestroyed()
    {
        _background?.Dispose();
        _fadingBackground?.Dispose();
    }

    private static string BackgroundOf(CommanderRow row, UIType type) => Setting.GetBackground(type, row.Rarity) ?? row.BackgroundImagePath;

    private void OnDrag(Vector2 delta)
    {
        _turn.Kill();
        Angle -= delta.X;
    }

    private Tween<float> TurnTo(float angle) =>
        _turn.Start(() => Tween.Float(Life, () => Angle, value => Angle = value, angle, Setting.CharacterReturnTime));

    // The first two numbers are the position, the third is the scale.
    private void SetView(Vector3 view)
    {
        var place = new Vector2(view.X, view.Y);
        _set.MakeRect().Offset = place;
        _set.LocalScale = new Vector3(view.Z, view.Z, 1);
        _scenery?.MakeRect().Offset = new Vector2(place.X * Parallax, 0);
    }

    private void SetEnvironment(CommanderRow row)
    {
        BlendingBackground(UIType.Main);
        _floor.SetSpriteSafe(_floors.Get(row.Rarity));
        _glories.ShowOnly(row.Rarity);
        var land = Setting.Settings.Get(row.CivilizationId) ?? new FullSceneSetting();
        CommanderInstance?.SetTint(land.Tint);
        _motes?.Color = land.Motes;
        if (_pointLight is null || CommanderSceneLightingSetting.Instance.LightingInfo.Get(row.Id) is not { } light)
            return;
        _pointLight.Color = light.Color;
        (_pointLight.Rect.Offset, _pointLight.Rect.Extra) = (light.Position, new Vector2(light.Range * 2));
    }

    private void DropFadingBackground()
    {
        _blendingBackgroundImage.Sprite = null;
        _fadingBackground?.Dispose();
        _fadingBackground = null;
    }
}
