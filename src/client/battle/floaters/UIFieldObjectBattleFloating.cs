using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The slots in which words rise beside the portrait of who fights; without one before his men. A word takes one of the emptiest that its row
/// allows.
/// </summary>
public sealed class UIFieldObjectBattleFloating : UIFloatingTypeBase<FieldObjectBase>
{
    private readonly List<(string PositionId, UIBattleFloatingItem Item)> _items = [];

    [Required]
    private Map<string, SceneObject> _uiTransformDataDic = [];

    // In units of the canvas: a word's usual size; the way from a portrait's right side to below it; what the portrait takes between two words, and
    // the second leader's badge beside it.
    private static readonly Vector2 WordSize = new(130, 24),
        WayBelow = new(-104, -66);
    private const float PortraitWidth = 64,
        BadgeWidth = 42;

    private IBattlePortrait? _portrait;

    // The list of the player's troops on the main screen, as it was when the latest word came.
    private UIAdvancedTroop? _troops;

    protected override SceneObject? Followed => Floatable?.Centre;

    /// <summary>A word without a template is dropped, and so is one that stacks when all of its slots are taken.</summary>
    public void AddBattleEffectData(BattleFloatingUIData floater)
    {
        if (floater.IdentificationNode is not { TemplatePath.Length: > 0 } look || ChoosePositionId(floater, look) is not { } slot)
            return;
        using var template = Assets.Get<Template>(look.TemplatePath);
        if (UIManager.Instance.Create<UIBattleFloatingItem>(template.Value, _uiTransformDataDic[slot]) is not { } item)
            return;
        _items.Add((slot, item));
        _troops = UIAdvancedTroop.OfMainScreen;
        _portrait = UIFloatingManager.Instance.GetFloatings(Floatable!).OfType<IBattlePortrait>().FirstOrDefault();
        item.ClosedEvent.Subscribe(Bound, _ => _items.Remove((slot, item)));
        item.SetData(floater);
    }

    protected override void UpdateProperty() { }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (_items.Count == 0 || _portrait is not { WordsPlace: { IsDead: false, ActiveInTree: true } portrait } shown)
            return;
        var (place, unit) = (MathUtil.SwizzleXY(portrait.Position), UIManager.Instance.RootCanvas.Scale);
        var men = Lens.Main is { } lens ? (Floatable as Troop)?.FindCover(lens) : null;
        if (IsTaken(place, unit, men))
        {
            // Below a portrait that stands over its men their losses rise.
            var isOverMen = men is not { } cover || place.Y > cover.Top;
            var left = place with { X = place.X - (_items[^1].Item.Width + PortraitWidth + (shown.HasBadge ? BadgeWidth : 0)) * unit };
            var below = place + WayBelow * unit;
            place = isOverMen && !IsTaken(left, unit, men) || IsTaken(below, unit, null) ? left : below;
        }
        Owner.Position = new Vector3(MathF.Round(place.X), MathF.Round(place.Y), 0);
    }

    // By the main screen's buttons, the list of troops, the screen's edge, or the men of whom it tells.
    private bool IsTaken(Vector2 place, float unit, Area? men)
    {
        var word = Area.Around(place + new Vector2(WordSize.X / 2, 0) * unit, WordSize * unit);
        return word.Right > Screen.Size.X
            || HudRim.Covers(word, unit)
            || _troops.OrNull()?.StepBeside(word, 0) > 0
            || men?.Overlaps(word) == true;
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
