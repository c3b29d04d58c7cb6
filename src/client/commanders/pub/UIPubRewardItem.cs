using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>One reward of a single chest, as a card. It flies out of the chest face down, and turns over where it lands.</summary>
public class UIPubRewardItem : UIWidget
{
    private const double FlightSeconds = 0.34;
    private const double LieDownSeconds = 0.26;
    private const float SizeInChest = 0.15f;

    // Canvas units.
    private const float ArcHeight = 90;
    private const float MostTiltDegrees = 24;

    private readonly TweenSlot _flight = new();

    // The visible part of the card, which flies. Its parent keeps the card's place among the others.
    [Required]
    private SceneObject _body;

    [Required]
    private SceneObject _back,
        _front;
    private Map<EItemRarity, Color> _lights = [];

    // The scale of a card once it lies in its row: the rarer, the larger.
    private Map<EItemRarity, float> _sizes = [];
    private List<Picture> _lit = [];
    private Sparks? _sparks;
    private Label? _nameText,
        _countText;
    private TweenPlayer? _turns;

    // The effect around a rare card when it turns over.
    private SceneObject? _fanfare;
    private EItemRarity _rarity;

    [Required]
    public UIStuffIcon StuffIcon;

    /// <summary>Whether the card is rare, and so is shown alone before it joins the others.</summary>
    public bool IsRare => _rarity >= EItemRarity.Legend;

    public Color Light => _lights.Get(_rarity, Color.White);

    /// <summary>Returns the rarity of an item or a commander; `Normal` for everything else.</summary>
    public static EItemRarity RarityOf(StuffData reward)
    {
        var (type, id) = (reward.type, StuffUtil.ToParam(reward).Id);
        return type switch
        {
            EStuffType.Item when DataContext.Tables.ItemNormal.GetDataNode(id) is { } item => item.Rarity,
            EStuffType.Commander when DataContext.Tables.CommanderBasic.GetDataNode(id) is { } commander => Enum.Parse<EItemRarity>(
                $"{commander.Rarity}"
            ),
            _ => EItemRarity.Normal,
        };
    }

    public virtual void SetData(StuffData reward)
    {
        _rarity = RarityOf(reward);
        StuffIcon.SetData(reward, UIStuffIconContextParams.ShowTooltipOnly);
        (StuffIcon.ShowAmount, StuffIcon.HasDetailInfo) = (false, false);
        StuffIcon.Apply();
        _nameText.SetTextSafe(StuffIcon.StuffName);
        _countText.SetTextSafe(reward.amount > 1 ? $"×{reward.amount.ToThousandSeperated()}" : "");
        _lit.ForEach(one => one.Color = Light with { A = one.Color.A });
        _sparks?.Color = Light;
        _fanfare.SetActiveSafe(IsRare);
        _body.Active = false;
        (_back.Active, _front.Active) = (true, false);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _disposables.Add(UIToastManager.Instance.KeepFree(Owner));
    }

    /// <summary>
    /// Flies the card from the chest to its place among the others, and turns it over. `mouth` is the chest's opening, in pixels of the
    /// screen.
    /// </summary>
    public async Task FlyOut(Vector2 mouth)
    {
        _body.Active = true;
        if (await Fly(Owner, mouth, SizeInChest, SizeAmongOthers, FlightSeconds, ArcHeight))
            Reveal();
    }

    /// <summary>Flies the card from the chest to the middle of `stage`, where it is shown alone and large, and turns it over.</summary>
    public async Task Present(SceneObject stage, Vector2 mouth)
    {
        _body.SetParent(stage, keepWorld: false);
        _body.Active = true;
        if (await Fly(stage, mouth, SizeInChest, 1, FlightSeconds, ArcHeight))
            Reveal();
    }

    /// <summary>Moves a card that was shown alone to its place among the others.</summary>
    public async Task LieDown()
    {
        var (place, size) = (_body.MakeRect().ToScreen(default), _body.Scale.X / Owner.Scale.X);
        _body.SetParent(Owner, keepWorld: false);
        await Fly(Owner, place, size, SizeAmongOthers, LieDownSeconds, 0);
    }

    private float SizeAmongOthers => _sizes.Get(_rarity, 1);

    // Flies the card from a point of the screen to the middle of `holder`. Returns false when the flight was cut short.
    private Task<bool> Fly(SceneObject holder, Vector2 from, float size, float endSize, double seconds, float arc)
    {
        var (start, progress) = (holder.MakeRect().FromScreen(from), 0f);
        var tilt = Math.Clamp(-start.X, -1, 1) * MostTiltDegrees * (arc > 0 ? 1 : 0);
        return _flight.Start(() => Tween.Float(Use, () => progress, Show, 1, seconds)).From(0).Ease(Ease.OutQuad).Ended;

        void Show(float part)
        {
            progress = part;
            _body.MakeRect().Offset = start * (1 - part) + new Vector2(0, arc * 4 * part * (1 - part));
            _body.LocalScale = new Vector3(size + (endSize - size) * part);
            _body.LocalAngles = new Vector3(0, 0, tilt * (1 - part));
        }
    }

    private void Reveal()
    {
        (_back.Active, _front.Active) = (false, true);
        _turns?.Play().Forget();
        SoundEventContainer.Play(IsRare ? "commander_star" : "pub_reveal");
    }
}
