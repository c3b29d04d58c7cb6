using BenchmarkDotNet.Attributes;
using DataCenter;
using Engine;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// Opening a window of the kit for the second time, with everything that is done on the main thread until it is open; at most 3 ms.
/// </summary>
[MemoryDiagnoser, InProcess]
public class PopupBenchmarks
{
    private Runtime _runtime = null!;

    [GlobalSetup]
    public void Start()
    {
        _runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, ContentFolder = Game.ContentFolder });
        DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        OpenAndClose("GalleryUpgrade");
        OpenNotice();
    }

    /// <summary>Some 80 objects, made anew.</summary>
    [Benchmark]
    public void OpenWindow() => OpenAndClose("GalleryUpgrade");

    /// <summary>From its pool.</summary>
    [Benchmark]
    public void OpenNotice() => Finish(UIManager.Instance.OpenPopupAsync("ErrorMessageNotice"));

    [GlobalCleanup]
    public void End() => _runtime.Dispose();

    private void OpenAndClose(string template) => Finish(UIManager.Instance.CreateAsync(template));

    private void Finish(Task<SceneObject?> opening)
    {
        UIBase? opened = null;
        opening.Then(created => opened = created!.Find<UIBase>());
        while (opened?.State != UIBase.EState.Opening)
            _runtime.Step();
        opened.Owner.Active = true;
        opened.CloseAtExit();
        UIManager.Instance.DestroyWidget(opened, true);
        _runtime.Step();
    }
}
