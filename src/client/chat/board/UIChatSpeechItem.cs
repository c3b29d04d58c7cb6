using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>A player's line in a bubble that fits the text, beside the player's portrait.</summary>
public class UIChatSpeechItem : UIChatItem
{
    private readonly Lifetime _binding = new();

    [Required]
    private Label _txName;

    [Required]
    private UIUserThumbnailWidget UserThumbnail;

    [Required]
    private Picture AllianceRankIcon;

    [Required]
    private SceneObject _bubble;
    private UIWidgetTranslateBase? Translate;

    // The width at which the text wraps, in canvas units.
    private float _mostWidth;

    // The least width of the bubble's content, in canvas units.
    private float _leastWidth;

    // How much wider and higher the bubble is than its text, in canvas units.
    private Vector2 _bubbleRim;

    // How much higher the row is than its bubble, in canvas units.
    private float _rowRim;

    protected TranslatedChatData? Line { get; private set; }

    public override void SetData(ChatDataBase line)
    {
        base.SetData(line);
        _binding.Clear();
        var spoken = (TranslatedChatData)line;
        Line = spoken;
        _txName.Text = Markup.Literal(spoken.Talker);
        UserThumbnail.UpdateProfileImage(spoken.ChatUserInfo.profileImageIndex);
        AllianceRankIcon.Owner.Active = spoken.AllianceRank >= EAllianceMemberRank.Rank4;
        if (spoken.AllianceRank is { } rank)
            AllianceRankIcon.Sprite = AllianceResource.Instance.GetRankIcon(rank);
        Translate.SetTranslateInfoSafe(ETranslateCategory.Chat, spoken.TranslateInfo);
        ShowText(spoken);
        spoken.TranslateInfo.TranslateState.Skip(1).Subscribe(_binding, _ => OnTranslateStateChanged(spoken));
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        UserThumbnail.IconButton?.OnClick.Listen(Life, () => OnUserThumbnailClicked().Forget());
        Life.OnEnd(_binding.Clear);
    }

    private void ShowText(TranslatedChatData line)
    {
        var label = _txMessage!;
        label.Text = Markup.Literal(line.TranslateInfo.GetShownText(0));
        var text = label.Measure(label.Text, _mostWidth);
        // Adds some width, since a text in exactly its own width may wrap because of a rounding error.
        var bubble = new Vector2(Math.Max(_leastWidth, MathF.Ceiling(text.X) + 2), MathF.Ceiling(text.Y)) + _bubbleRim;
        _bubble.MakeRect().Extra = bubble;
        var row = Owner.MakeRect();
        row.Extra = row.Extra with { Y = bubble.Y + _rowRim };
    }

    private void OnTranslateStateChanged(TranslatedChatData line)
    {
        ShowText(line);
        var list = FindAbove<UIScrollListView>();
        if (list?.GetViewHolderByItem(line) is { } row && row.Root == Owner)
            list.Resize(row.Index, Owner.MakeRect().Height);
    }

    private async Task OnUserThumbnailClicked()
    {
        if (Line is not { } line)
            return;
        if (line.IsMine)
        {
            UIToastManager.Instance.ShowToast("AllianceCanNotCheckOwnProfile");
            return;
        }
        var offersChat = FindAbove<UIChatPopupBase>()?.CurrSelectedChatRoom?.ChatCategory != EChatCategory.PersonalChat;
        var profile = await ProfileUtil.Request(line.ChatUserInfo.characterId);
        // While the profile was fetched, new lines may have moved this line to another row.
        var row = IsDead ? null : FindAbove<UIScrollListView>()?.GetViewHolderByItem(line)?.Root.Find<UIChatSpeechItem>();
        if (profile is not null && row is not null)
            AllianceManager.ShowMemberTooltip(row.UserThumbnail.Owner, profile, offersChat);
    }
}
