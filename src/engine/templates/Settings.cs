namespace Engine;

/// <summary>The base of all settings, which are read from `content/settings`. Each class has one file, named after it.</summary>
public abstract class Settings : IAsset
{
    /// <summary>Called after the file has changed while the game runs, and all members were set anew.</summary>
    protected internal virtual void OnRefilled() { }
}

internal sealed record SettingsPlan(
    TemplateType Type,
    List<MemberValue> Members,
    IReadOnlyList<AssetValue> Assets,
    IReadOnlyList<string> Files
)
{
    public void Fill(Settings settings)
    {
        foreach (var (member, value) in Members)
            member.Set(settings, value.Make(null));
    }
}

internal sealed class SettingsLoader(TemplateFiles files) : AssetLoader
{
    public override Type Type => typeof(Settings);

    protected internal override string? Find(string address) => files.PathOf("settings", address);

    protected internal override object? Read(string name) => files.Read(name, static (reader, source) => reader.ReadSettings(source));

    protected internal override void Require(AssetEntry entry)
    {
        if (entry.Source is not SettingsPlan plan)
            return;
        foreach (var asset in plan.Assets)
            asset.Require(entry);
    }

    protected internal override bool Finish(AssetEntry entry)
    {
        if (entry.Source is not SettingsPlan plan)
            throw new InvalidDataException("its class is missing");
        var settings = (Settings)plan.Type.New()!;
        plan.Fill(settings);
        entry.Value = settings;
        return true;
    }

    protected internal override void Refresh(AssetEntry entry, IReadOnlySet<string> changed)
    {
        var settings = (Settings)entry.Value!;
        if (
            !changed.Contains(files.FileOf(entry.Name))
            || files.ReadAgain(entry.Name, static (reader, source) => reader.ReadSettings(source)) is not { } plan
        )
            return;
        foreach (var asset in plan.Assets)
            asset.Require(entry);
        // A member that the file no longer sets gets the value that it has in a new object.
        var fresh = plan.Type.New()!;
        foreach (var member in plan.Type.All)
            member.Set(settings, member.Read(fresh));
        plan.Fill(settings);
        settings.OnRefilled();
    }
}
