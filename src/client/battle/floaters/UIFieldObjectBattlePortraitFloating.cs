using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The battle portrait over a place while it fights.</summary>
public sealed class UIFieldObjectBattlePortraitFloating : UIFloatingTypeBase<FieldObjectBase>, IBattlePortrait
{
    // Units of the canvas: from its point to its lower edge, and the flag that stays free.
    private const float LowerEdge = 68,
        FlagHeight = 34;

    // The same: what it takes of the screen with a word over it.
    private static readonly Vector2 Middle = new(0, 122),
        WholeSize = new(140, 108);

    [Required]
    private UIFieldObjectBattlePortrait _fieldObjectBattlePortrait = null!;

    [Required]
    public SceneObject WordsPlace { get; private set; } = null!;

    public Area? Cover => Owner.ActiveInTree ? _fieldObjectBattlePortrait.Owner.MakeRect().OnScreen : null;

    /// <summary>That of an occupied building is seen at every zoom level.</summary>
    private bool _isAlwaysActive;

    protected override SceneObject? Followed => Floatable?.Centre;

    protected override bool CheckActive() =>
        _isAlwaysActive || LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod) && BattleManager.IsInBattle(Floatable);

    // Over a city's flag, so that its temple is seen.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        if (Floatable is not City city || Lens.Main is not { } lens)
            return point;
        point.Y = MathF.Max(point.Y, lens.ToScreen(city.FlagPlace).Y + (FlagHeight - LowerEdge) * unit);
        var whole = Area.Around(point + Middle * unit, WholeSize * unit);
        // With a city that leaves the screen it goes too.
        return whole.Y < Screen.Size.Y ? point with { Y = point.Y - HudRim.DropBelow(whole, unit) } : point;
    }

    protected override void BindProperty(Lifetime until)
    {
        FightCover.Current.Portraits.Add(this);
        until.OnEnd(() => FightCover.Current.Portraits.Remove(this));
        until.OnEnd(() => _fieldObjectBattlePortrait.SetData(null));
    }

    protected override void UpdateProperty() => _fieldObjectBattlePortrait.SetData(Floatable);
}
