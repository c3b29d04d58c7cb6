/*
 * Announces a memorial with fixed titles and its position. The two static methods turn a
 * memorial's state into a title and a description, and need no mail to do so.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail about a memorial that can be dug out or restored.</summary>
public sealed class MemorialMailData : MailData<MemorialSchema>
{
    /// <summary>
    /// The titles are read through MailTexts.Body, like the descriptions, so their keys must exist
    /// among the body texts. Other states give an empty string.
    /// </summary>
    public static string GetTitle(EMemorialState state) =>
        state switch
        {
            EMemorialState.Excavatable => MailTexts.Body("FindUnknownPillar_Title"),
            EMemorialState.Restorable => MailTexts.Body("RestoreUnknownPillar_Title"),
            _ => "",
        };

    public static string GetDescription(EMemorialState state) =>
        state switch
        {
            EMemorialState.Excavatable => MailTexts.Body("FindUnKnownPillar_Desc"),
            EMemorialState.Restorable => MailTexts.Body("RestoreUnKnownPillar_Desc"),
            _ => "",
        };

    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("FindUnknownPillar");
        BindSecondTitle("FindUnknownPillar");
    }

    protected override void OnSummary(MemorialSchema summary) => BindPosition(summary.position);
}
