using System.Diagnostics.CodeAnalysis;

namespace Verdanth;

/// <summary>A label that can shorten amounts, and whose style can be chosen by name.</summary>
public class UIORVEKRichText : UIORVEKText
{
    /// <summary>The text styles that every language has.</summary>
    public enum TextMaterialType
    {
        None,
        Normal,
        DropShadowBlack,
        ExtraBold,
        OutlineBlack,
        OutlineBlack2,
        Package,
        CommanderOutlineShadowBlack,
        GlowYellow,
        Max,
    }

    [Listed]
    public TextMaterialType MaterialType
    {
        get
        {
            if (Style.Length == 0)
                return TextMaterialType.Normal;
            return Enum.TryParse<TextMaterialType>(Style, out var type) ? type : TextMaterialType.None;
        }
        set => Style = value is TextMaterialType.None or TextMaterialType.Normal or TextMaterialType.Max ? "" : value.ToString();
    }

    /// <summary>
    /// The shown text. A label that is bound to a currency format shortens the amount that is set, and returns it shortened.
    /// </summary>
    [AllowNull]
    public override string Text
    {
        get => base.Text;
        set =>
            base.Text = binding switch
            {
                EBinding.CurrencyFormat_RoundUp => value.ToCurrencyFormat(roundUp: true) ?? "",
                EBinding.CurrencyFormat_RoundDown => value.ToCurrencyFormat(roundUp: false) ?? "",
                _ => value,
            };
    }
}
