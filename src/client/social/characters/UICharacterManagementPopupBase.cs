/*
 * Builds the sorted list on opening and again after each change of a favourite, because every row
 * receives ShowCharacters as its callback. The create button leads to the list of worlds.
 */
namespace Verdanth;

/// <summary>The account's characters: the one in play, the favourites, then the others from the newest world down.</summary>
public sealed class UICharacterManagementPopupBase : UIPopupBase
{
    [Required]
    private UIScrollListView _itemList;

    [Required]
    private UIORVEKButton _btnCreate;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnCreate.OnClick.Listen(_disposables, static () => UICharacterCreatePopupBase.Open().Forget());
        ShowCharacters();
    }

    private void ShowCharacters()
    {
        var me = MyCharacterContextManager.Instance;
        // True sorts above false in descending order. A favourite in world 3 therefore stands
        // above a non-favourite in world 9, and the character in play above both.
        var characters = me
            .AccountCharacterDatas.OrderByDescending(one => me.IsMyCharacter(one.characterId))
            .ThenByDescending(one => me.IsFavoriteAccountCharacterSet(one.characterId))
            .ThenByDescending(static one => one.serverId);
        // Asks the list to keep its place, as this also runs while the player is looking at it.
        _itemList.Show<UICharacterManagementItemBase, AccountCharacterData>(
            [.. characters],
            (row, one) => row.SetData(one, ShowCharacters),
            keepPlace: true
        );
    }
}
