/*
 * Binds two buttons and three state objects to one TranslateInfo at a time. SetTranslateInfo
 * subscribes SetState to the info's state, while clicks only change that state or start
 * TranslateManager, so the display follows the info and not the click. The binding ends at the
 * next SetTranslateInfo or at release.
 */
using R3;

namespace Verdanth;

/// <summary>
/// The button beside a player's text that translates it, and then shows the original again. Its template is `TranslateButton`.
/// </summary>
public class UIWidgetTranslateBase : UIBase
{
    private readonly Lifetime _binding = new();
    private ETranslateCategory _translateCategory;

    /// <summary>The parent of both buttons, which is hidden when there is nothing to translate or translation is switched off.</summary>
    public SceneObject? Active;
    public UIORVEKButton? Translate;
    public UIORVEKButton? ReturnTranslate;
    public SceneObject? TranslateState_Translate;
    public SceneObject? TranslateState_Translating;
    public SceneObject? TranslateState_ReturnTranslate;

    public TranslateInfo? TranslateInfo { get; private set; }

    /// <summary>
    /// Set the source texts before this call, since `Active` is computed only here. A null info
    /// hides both buttons and leaves nothing subscribed.
    /// </summary>
    public void SetTranslateInfo(ETranslateCategory category, TranslateInfo? info)
    {
        _translateCategory = category;
        TranslateInfo = info;
        Active.SetActiveSafe(TranslateManager.IsOn && info?.HasSourceText == true);
        // Without this, a reused widget would still follow the info it showed before.
        _binding.Clear();
        info?.TranslateState.Subscribe(_binding, SetState);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        Translate?.OnClick.Listen(Life, OnTranslateClicked);
        ReturnTranslate?.OnClick.Listen(Life, () => TranslateInfo?.SetTranslateState(_translateCategory, ETranslateState.None));
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _binding.Clear();
        TranslateInfo = null;
    }

    private void OnTranslateClicked()
    {
        // Ignores a click while this info's translation is under way, so that no second request is
        // counted.
        if (TranslateInfo is not { TranslateState.Value: not ETranslateState.Translating } info)
            return;
        if (!TranslateManager.IsOn)
        {
            TranslateManager.CheckPostError(TranslateManager.ETranslateErrorType.SystemOff);
            return;
        }
        // Comes first, because Translate ends by replacing this state with Translated or None.
        info.SetTranslateState(_translateCategory, ETranslateState.Translating);
        TranslateManager.Instance.Translate(_translateCategory, info);
    }

    private void SetState(ETranslateState state)
    {
        TranslateState_Translate.SetActiveSafe(state == ETranslateState.None);
        TranslateState_Translating.SetActiveSafe(state == ETranslateState.Translating);
        TranslateState_ReturnTranslate.SetActiveSafe(state == ETranslateState.Translated);
    }
}
