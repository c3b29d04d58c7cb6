using Engine;
using R3;
using Xunit;

namespace Verdanth.Tests;

public class Stone : UIWidget
{
    public int Number;
}

public class ListTests : UITest
{
    private UIBaseItemList Make(string more = "")
    {
        Template("Stone", """<Stone size="20 20" />""");
        Template("List", $"""<UIBaseItemList size="200 20" _template="Stone" _templates="Stone, Stone"><With><RowLayout /></With>{more}</UIBaseItemList>""");
        UIBaseItemList? made = null;
        Manager.CreateAsync<UIBaseItemList>("List").Subscribe(list => made = list);
        Runtime.RunUntil(() => made is { State: UIBase.EState.Opened }, 2);
        return made!;
    }

    private static string Read(UIBaseItemList list) => string.Join(" ", list.GetItemParent.Children.Where(child => child.Active).Select(child => child.Find<Stone>()!.Number));

    [Fact]
    public void Items_are_used_again_for_other_content()
    {
        var list = Make();
        void Show(int count, int from) => list.AddOrUpdateItems<Stone>(count, (i, stone) => stone.Number = from + i);
        Show(3, 1);
        Assert.Equal("1 2 3", Read(list));
        Show(1, 7);
        Assert.Equal(("7", 1, null), (Read(list), list.Count, list.GetItem(1)));
        Show(4, 4);
        Assert.Equal("4 5 6 7", Read(list));
        Assert.Equal(4, list.GetItemParent.Children.Count);

        list.InsertItem<Stone>(1, stone => stone.Number = 9);
        Assert.Equal("4 9 5 6 7", Read(list));
        Assert.Equal(3, list.FindItem<Stone>(stone => stone.Number == 6).Index);
        Assert.True(list.RemoveItem<Stone>(stone => stone.Number == 5));
        Assert.False(list.RemoveItem(8));
        list.OrderChildren((a, b) => ((Stone)b).Number - ((Stone)a).Number);
        Runtime.Step(2);
        Assert.Equal("9 7 6 4", Read(list));
        list.RemoveItemAll();
        Runtime.Step(2);
        Assert.Empty(list.GetItemParent.Children);
    }

    [Fact]
    public void New_items_appear_one_after_another_unless_somebody_is_impatient()
    {
        var list = Make("""<Value of="_delayData" Delay="0.4" Interval="1.2" />""");
        list.AddItems<int, Stone>([1, 2, 3], (number, stone) => stone.Number = number);
        Runtime.Step(2);
        Assert.Equal("1", Read(list));
        Runtime.Run(1.1, 0.1);
        Assert.Equal("1 2", Read(list));
        list.StopAndComplete();
        Assert.Equal("1 2 3", Read(list));
        var first = list.GetItem<Stone>(0)!;
        list.Close();
        Runtime.Step(2);
        Assert.True(first.IsDead);
        Assert.Equal("", Errors());
    }
}
