using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One reward of a single chest, as a card that lies face down until `Reveal`.</summary>
public class UIPubRewardItem : UIWidget
{
    [Required]
    private SceneObject _back = null!,
        _front = null!;
    private Map<EItemRarity, Color> _lights = [];
    private List<Picture> _lit = [];
    private Sparks? _sparks;
    private Label? _nameText;
    private TweenPlayer? _turns;

    [Required]
    public UIStuffIcon StuffIcon = null!;

    protected virtual EItemRarity Rarity => StuffIcon.ItemRarity;

    public virtual void SetData(StuffData reward)
    {
        StuffIcon.SetData(reward, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        _nameText.SetTextSafe(StuffIcon.StuffName);
        var light = _lights.Get(Rarity, Color.White);
        _lit.ForEach(one => one.Color = light with { A = one.Color.A });
        _sparks?.Color = light;
        (_back.Active, _front.Active) = (true, false);
    }

    public void Reveal()
    {
        (_back.Active, _front.Active) = (false, true);
        _turns?.Play().Forget();
        SoundEventContainer.Play(Rarity >= EItemRarity.Legend ? "commander_star" : "pub_reveal");
    }
}
