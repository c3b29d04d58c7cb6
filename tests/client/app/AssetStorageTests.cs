/*
 * Checks how AssetStorageManager shares a loaded asset among those who ask for it, and what
 * callers hear when loading is slow, fails or is cut off by a restart. Requests are answered over
 * steps of the runtime, so the tests step it by hand and compare the notes that callbacks leave.
 */
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class AssetStorageTests : ClientTest
{
    private const string Address = "StatResource";

    private static AssetStorageManager Storage => AssetStorageManager.Instance;

    private void Note(string who, Settings? asset) => Events.Add($"{who}:{(asset is null ? "null" : "there")}");

    [Fact]
    public void Everybody_shares_one_asset_until_the_last_one_gives_it_back()
    {
        Assert.True(Storage.RequestForAsset<Settings>(Address, asset => Note("a", asset)));
        Storage.RequestForAsset<Settings>(Address, asset => Note("b", asset));
        Assert.Equal("", Happened());
        Runtime.Step(2);
        Assert.Equal("a:there b:there", Happened());

        Settings? held = null;
        // The asset is loaded by now, so the callback runs within the request. The two releases
        // below return the shares of "a" and "b", and the token alone keeps the asset.
        var token = Storage.RequestForAssetWithDisposable<Settings>(Address, asset => held = asset);
        Assert.NotNull(held);
        Storage.ReleaseForAsset(Address);
        Storage.ReleaseForAsset(Address);
        Runtime.Step();
        // This request takes a share as well, which is why one more release must follow the
        // token's disposal before a new asset is loaded.
        Assert.Same(held, Storage.RequestForAssetSync<Settings>(Address));
        token.Dispose();
        token.Dispose();
        Storage.ReleaseForAsset(Address);
        Runtime.Step();
        Assert.NotSame(held, Storage.RequestForAssetSync<Settings>(Address));
    }

    [Fact]
    public void Who_cannot_wait_gets_an_asset_that_is_still_loading()
    {
        var loading = Storage.RequestForAsset<Settings>(Address);
        Assert.NotNull(Storage.RequestForAssetSync<Settings>(Address));
        Runtime.Step(2);
        Assert.NotNull(loading.Result);
    }

    [Fact]
    public void A_failure_is_null_and_only_new_requests_hear_of_the_next_try()
    {
        Assert.False(Storage.RequestForAsset<Settings>("", asset => Note("empty", asset)));
        Storage.RequestForAsset<Settings>("Missing", asset => Note("first", asset));
        Runtime.Step(2);
        // The failure isn't final: a new request gets its own answer, while "first" isn't called
        // again.
        Storage.RequestForAsset<Settings>("Missing", asset => Note("second", asset));
        Runtime.Step(2);
        Assert.Equal("empty:null first:null second:null", Happened());
    }

    [Fact]
    public void The_end_of_the_game_calls_nobody_back()
    {
        Storage.RequestForAsset<Settings>(Address, asset => Note("late", asset));
        VanillaSingletonBase.RestartVanillaSingletons(EFlushMode.Restart);
        // Two steps were enough to load this asset in the first test, so the silence isn't mere
        // delay.
        Runtime.Step(2);
        Assert.Equal("", Happened());
    }
}
