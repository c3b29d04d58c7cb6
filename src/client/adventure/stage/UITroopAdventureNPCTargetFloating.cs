using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The mark over an enemy of a stage, as its slot names it. Once it has a portrait, that bears the mark.</summary>
public sealed class UITroopAdventureNPCTargetFloating : UITroopFloatingBase
{
    [Required]
    private Picture _imgTargetIcon = null!;

    // Units of the canvas, over its leader's head.
    private const float AboveHead = 16;

    // Of its leader, once he is drawn.
    private float _height;

    private string? Mark => Data is { } troop ? AdventureFieldStateMachine.Current?.Stage.Enemies.MarkOf(troop.ObjectId) : null;

    protected override bool CheckActive() => Mark is not null;

    private Trooper? Leader => Floatable?.TroopAppearance is { AllTroopers: [var leader, ..] } ? leader : null;

    protected override SceneObject? Followed => Leader?.Owner;

    protected override Vector2 Settle(Vector2 point, float unit)
    {
        if (Lens.Main is not { } lens || Leader is not { } leader)
            return point;
        var head = new Vector3(0, _height * leader.Owner.Parent!.Scale.Y, 0);
        return lens.ToScreen(leader.Owner.Position + head) + new Vector2(0, AboveHead * unit);
    }

    protected override void BindProperty(Lifetime until) => _height = 0;

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (_height > 0 || Leader is not { Height: > 0 } leader)
            return;
        _height = leader.Height;
        UpdateActive();
    }

    protected override void UpdateProperty() => _imgTargetIcon.Sprite = FieldSprites.Get(Mark);
}
