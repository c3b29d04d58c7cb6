using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One reward of a single chest, as a card: it comes out face down, and turns over where it lands.</summary>
public class UIPubRewardItem : UIWidget
{
    private const double FlightSeconds = 0.34;
    private const double LieDownSeconds = 0.26;
    private const float InTheChest = 0.15f;
    private const float Arc = 90;
    private const float Tilt = 24;

    private readonly TweenSlot _flight = new();

    /// <summary>All that is seen of it, within its place among the others.</summary>
    [Required]
    private SceneObject _body = null!;

    [Required]
    private SceneObject _back = null!,
        _front = null!;
    private Map<EItemRarity, Color> _lights = [];

    /// <summary>The rarer, the larger it lies there.</summary>
    private Map<EItemRarity, float> _sizes = [];
    private List<Picture> _lit = [];
    private Sparks? _sparks;
    private Label? _nameText,
        _countText;
    private TweenPlayer? _turns;

    /// <summary>Around something rare when it is turned over.</summary>
    private SceneObject? _fanfare;
    private EItemRarity _rarity;

    [Required]
    public UIStuffIcon StuffIcon = null!;

    /// <summary>It is shown by itself before it joins the others.</summary>
    public bool IsRare => _rarity >= EItemRarity.Legend;

    public Color Light => _lights.Get(_rarity, Color.White);

    /// <summary>Of items and commanders; everything else is common.</summary>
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

    /// <summary>Out of the chest, whose mouth is there on the screen, to its own place.</summary>
    public async Task FlyOut(Vector2 mouth)
    {
        _body.Active = true;
        if (await Fly(Owner, mouth, InTheChest, SizeAmongOthers, FlightSeconds, Arc))
            Reveal();
    }

    /// <summary>Out of the chest to the middle of a stage, as large as that shows it.</summary>
    public async Task Present(SceneObject stage, Vector2 mouth)
    {
        _body.SetParent(stage, keepWorld: false);
        _body.Active = true;
        if (await Fly(stage, mouth, InTheChest, 1, FlightSeconds, Arc))
            Reveal();
    }

    /// <summary>From the stage to its own place.</summary>
    public async Task LieDown()
    {
        var (place, size) = (_body.MakeRect().ToScreen(default), _body.Scale.X / Owner.Scale.X);
        _body.SetParent(Owner, keepWorld: false);
        await Fly(Owner, place, size, SizeAmongOthers, LieDownSeconds, 0);
    }

    private float SizeAmongOthers => _sizes.Get(_rarity, 1);

    // From a point of the screen to the middle of what holds it. True when it has arrived.
    private Task<bool> Fly(SceneObject holder, Vector2 from, float size, float sizeThere, double seconds, float arc)
    {
        var (start, way) = (holder.MakeRect().FromScreen(from), 0f);
        var tilt = Math.Clamp(-start.X, -1, 1) * Tilt * (arc > 0 ? 1 : 0);
        return _flight.Start(() => Tween.Float(Use, () => way, Show, 1, seconds)).From(0).Ease(Ease.OutQuad).Ended;

        void Show(float part)
        {
            way = part;
            _body.MakeRect().Offset = start * (1 - part) + new Vector2(0, arc * 4 * part * (1 - part));
            _body.LocalScale = new Vector3(size + (sizeThere - size) * part);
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
