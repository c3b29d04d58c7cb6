namespace Verdanth;

/// <summary>What the levels of the graphics options mean, and which level suits a device.</summary>
public sealed class OptionsResource : AssetSingleton<OptionsResource>
{
    /// <summary>The game counts as slow below this part of the chosen frame rate.</summary>
    public float TargetFPSRatioForSimplification { get; private set; } = 0.5f;

    /// <summary>Seconds for which the game must be slow before its graphics are simplified.</summary>
    public float PoorDurationForSimplification { get; private set; } = 2;

    /// <summary>Decibels at the lower end of a volume slider.</summary>
    public float SoundVolumeMin { get; private set; } = -80;

    /// <summary>Decibels at the upper end of a volume slider.</summary>
    public float SoundVolumeMax { get; private set; }

    // For each graphics level, from the lowest: the most memory of a device that gets this level, in megabytes.
    private List<int> _qualityMemoryList = [];

    // The graphics level of certain models of devices, whatever their memory.
    private Map<string, int> _qualityExeptionList = [];

    // Scores of graphics cards, by their names.
    private Map<string, float> _gpu = [];

    // The least scores in `_gpu` for the middle and the upper graphics level.
    private float _mediumMin,
        _ultraMin;

    private int _defaultFrameRate = 60;
    private List<int> _frameRate = [];

    // Addresses of the ground's textures, by the kind of world, the part of the ground and the quality's name.
    private Map<EWorldType, Map<FieldType, Map<string, string>>> _fieldMaterials = [];

    /// <summary>The parts of the ground: the land, and the sea around it.</summary>
    public enum FieldType
    {
        Main,
        OutSide,
    }

    protected override void OnInitialize()
    {
        if (!Options.AutoSettingComplete)
        {
            Options.GraphicQuality = GetRecommandGraphicQuality();
            Options.GraphicFrame = Options.GraphicQuality;
            Options.AutoSettingComplete = true;
        }
        GameStarter.ExtraContextData.GraphicQuality = Options.GraphicQuality;
        SetFrameRate();
    }

    public int GetRecommandGraphicQuality()
    {
        if (_gpu.TryGetValue(Device.Graphics, out var score))
        {
            if (score < _mediumMin)
                return 0;
            return score < _ultraMin ? 1 : 2;
        }
        if (_qualityExeptionList.TryGetValue(Device.Model, out var level))
            return level;
        var enough = _qualityMemoryList.FindIndex(static memory => memory >= Device.MemoryMegabytes);
        return enough >= 0 ? enough : Math.Max(0, _qualityMemoryList.Count - 1);
    }

    /// <summary>Sets the frame rate that the player has chosen.</summary>
    public void SetFrameRate() => GameStarter.ExtraContextData.GraphicFrame = Screen.FrameRate = GetFrameRate(Options.GraphicFrame);

    /// <summary>Returns the frame rate of a quality level. A level above the highest one counts as the highest.</summary>
    public int GetFrameRate(int quality)
    {
        if (_frameRate.Count == 0)
            return _defaultFrameRate;
        return quality >= 0 && quality < _frameRate.Count ? _frameRate[quality] : _frameRate[^1];
    }

    /// <summary>Turns a slider's value into decibels. 0 is silence.</summary>
    public float GetVolumeValue(float value) =>
        value > 0 ? SoundVolumeMin + (SoundVolumeMax - SoundVolumeMin) * value : float.NegativeInfinity;

    /// <summary>Returns the address of the ground's texture in the player's world; null if the ground has none.</summary>
    public string? GetMapFieldMaterial(FieldType type, string graphicQuality) =>
        _fieldMaterials.Get(MyCharacterContextManager.Instance.MyWorldType())?.Get(type)?.Get(graphicQuality);
}
