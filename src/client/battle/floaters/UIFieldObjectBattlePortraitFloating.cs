using Engine;

namespace Verdanth;

/// <summary>The battle portrait over a place while it fights.</summary>
public sealed class UIFieldObjectBattlePortraitFloating : UIFloatingTypeBase<FieldObjectBase>
{
    [Required]
    private UIFieldObjectBattlePortrait _fieldObjectBattlePortrait = null!;

    /// <summary>That of an occupied building is seen at every zoom level.</summary>
    private bool _isAlwaysActive;

    protected override SceneObject? Followed => Floatable?.Centre;

    protected override bool CheckActive() =>
        _isAlwaysActive || LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod) && BattleManager.IsInBattle(Floatable);

    protected override void BindProperty(Lifetime until) => until.OnEnd(() => _fieldObjectBattlePortrait.SetData(null));

    protected override void UpdateProperty() => _fieldObjectBattlePortrait.SetData(Floatable);
}
