using System.Numerics;

namespace Verdanth;

/// <summary>
/// Words that rise over an object in a fight, such as the names of buffs. They rise beside the object's battle portrait, or from the
/// object's middle if it has no portrait. The table `UIBattleFloater` lists the positions that each kind of word may take. A word takes the
/// position where the fewest others show.
/// </summary>
public sealed class UIFieldObjectBattleFloating : UIFloatingTypeBase<FieldObjectBase>
{
    private readonly List<(string PositionId, UIBattleFloatingItem Item)> _items = [];

    [Required]
    private Map<string, SceneObject> _uiTransformDataDic = [];

    private IBattlePortrait? _portrait;

    protected override SceneObject? Followed => Floatable?.Centre;

    /// <summary>
    /// Shows a word. The word is dropped if the table names no template for it. It is also dropped if it has `IsStack` and all of its
    /// positions are taken.
    /// </summary>
    public void AddBattleEffectData(BattleFloatingUIData floater)
    {
        if (floater.IdentificationNode is not { TemplatePath.Length: > 0 } look || ChoosePositionId(floater, look) is not { } slot)
            return;
        using var template = Assets.Get<Template>(look.TemplatePath);
        if (UIManager.Instance.Create<UIBattleFloatingItem>(template.Value, _uiTransformDataDic[slot]) is not { } item)
            return;
        _items.Add((slot, item));
        _portrait = UIFloatingManager.Instance.GetFloatings(Floatable!).OfType<IBattlePortrait>().FirstOrDefault();
        item.ClosedEvent.Subscribe(Bound, _ => _items.Remove((slot, item)));
        item.SetData(floater);
    }

    protected override void UpdateProperty() { }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (_items.Count > 0 && _portrait is { WordsPlace: { IsDead: false, ActiveInTree: true } place })
            Owner.Position = place.Position;
    }

    protected override void ReleaseFloating()
    {
        base.ReleaseFloating();
        foreach (var (_, item) in _items)
            item.OrNull()?.Close();
        _items.Clear();
        _portrait = null;
    }

    private string? ChoosePositionId(BattleFloatingUIData floater, DataCenter.UIBattleFloater.IdentificationNode look)
    {
        var emptiest = look
            .PositionList.Select(static position => position.Id)
            .Where(_uiTransformDataDic.ContainsKey)
            .GroupBy(id => _items.Count(shown => shown.PositionId == id))
            .MinBy(static slots => slots.Key);
        return emptiest is null || emptiest.Key > 0 && floater.Node.IsStack ? null : Chance.Of([.. emptiest]);
    }
}
