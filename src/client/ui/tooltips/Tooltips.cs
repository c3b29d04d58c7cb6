using DataCenter;

namespace Verdanth;

/// <summary>A tooltip with a text.</summary>
public class UITooltipTextOnly : UITooltip
{
    protected Label? _text;

    public virtual void SetText(string? text) => _text.SetTextSafe(text);
}

/// <summary>A tooltip with a title and a text below it. Either may be missing.</summary>
public class UITooltipTitleText : UITooltipTextOnly
{
    private Label? _titleText;

    public override void SetText(string? text) => SetTitleText(null, text);

    public void SetTitleText(string? title, string? text)
    {
        _titleText.SetTextSafe(title);
        _titleText.SetActiveSafe(!string.IsNullOrEmpty(title));
        _text.SetTextSafe(text);
        _text.SetActiveSafe(!string.IsNullOrEmpty(text));
    }
}

/// <summary>A tooltip with two titles, and a text for each.</summary>
public sealed class UITooltipMultiTitle : UITooltip
{
    private Label? _mainTitleText,
        _mainText,
        _subTitleText,
        _subText;

    public void SetText(string? mainTitle, string? mainText, string? subTitle, string? subText)
    {
        _mainTitleText.SetTextSafe(mainTitle);
        _mainText.SetTextSafe(mainText);
        _subTitleText.SetTextSafe(subTitle);
        _subText.SetTextSafe(subText);
        _subTitleText.SetActiveSafe(!string.IsNullOrEmpty(subTitle));
        _subText.SetActiveSafe(!string.IsNullOrEmpty(subText));
    }
}

/// <summary>A tooltip with several lines of text.</summary>
public class UITooltipMultiString : UITooltip
{
    [Required]
    private UIBaseItemList _contentItemList;

    public void SetData(IEnumerable<string> contents)
    {
        foreach (var content in contents)
            _contentItemList.AddItem<UITooltipStringLine>(line => line.SetData(content));
    }
}

/// <summary>A tooltip with many lines, which can be scrolled.</summary>
public sealed class UITooltipScroll : UITooltipMultiString;

public sealed class UITooltipStringLine : UIWidget
{
    private Label? _contentText;

    public void SetData(string content) => _contentText.SetTextSafe(content);
}

/// <summary>A tooltip that shows what a chest contains.</summary>
public sealed class UITooltipRewardBox : UITooltip
{
    private const int MostColumns = 5;

    private Label? _titleText;

    [Required]
    private UIBaseItemList _stuffIconList;

    [Required]
    private GridLayout _grid;

    public void SetData(string? title, IEnumerable<UIStuffIcon.DataParam> stuffIconParams)
    {
        var rewards = stuffIconParams.ToList();
        _titleText.SetTextSafe(title);
        _grid.Columns = Math.Clamp(rewards.Count, 1, MostColumns);
        foreach (var one in rewards)
            _stuffIconList.AddItem<UIStuffIcon>(icon => icon.SetData(one).Apply());
    }
}

/// <summary>A tooltip that suggests an amount, with a button that uses it.</summary>
public sealed class UITooltipAmountSelect : UITooltip
{
    [Required]
    private UIORVEKButton _useButton;
    private Label? _amountText;
    private Action? _onClick;

    /// <summary>Sets the amount and what the button does. `caption` replaces the button's usual text.</summary>
    public void SetData(string amount, Action? onClick, string? caption = null)
    {
        _amountText.SetTextSafe(amount);
        if (caption is not null)
            _useButton.Text = caption;
        _onClick = onClick;
    }

    public void OnResonableAmountUseClicked()
    {
        if (_onClick is { } use)
            Guard(use);
        Close();
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _useButton.OnClick.Listen(_subscriptions, OnResonableAmountUseClicked);
    }
}

/// <summary>Shows a tooltip with a fixed text when its object is clicked.</summary>
public class UIStaticTooltipTextGenerator : Component, ITakesClick
{
    [RowOf("UIToolTip")]
    public string TooltipID = "";

    [RowOf("StringUI")]
    public string TooltipTextStringId = "";

    public virtual void OnClick(Finger finger) =>
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            TooltipID,
            Owner,
            tooltip => tooltip.SetText(StringTable.GetUIString(TooltipTextStringId))
        );
}

/// <summary>Shows a tooltip with a fixed title and text when its object is clicked.</summary>
public sealed class UIStaticTooltipTitleTextGenerator : UIStaticTooltipTextGenerator
{
    [RowOf("StringUI")]
    public string TooltipTitleStringId = "";

    public override void OnClick(Finger finger) =>
        UITooltip.ShowTooltip<UITooltipTitleText>(
            TooltipID,
            Owner,
            tooltip => tooltip.SetTitleText(StringTable.GetUIString(TooltipTitleStringId), StringTable.GetUIString(TooltipTextStringId))
        );
}
