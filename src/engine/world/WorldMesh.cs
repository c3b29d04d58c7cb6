using System.Numerics;

namespace Engine;

/// <summary>Triangles with one texture, put together while the game runs, such as ground and borders.</summary>
public sealed class WorldMesh : WorldDrawn
{
    // The moon's light. Sand stays brown by night, and turf green: in blue they would look like water.
    private static readonly Vector3 Moonlight = new(0.82f, 0.97f, 1.16f);
    private static readonly Vector3 MoonOnTurf = new(0.5f, 0.98f, 0.84f);
    private static readonly Vector3 MoonOnSand = new(0.9f, 0.84f, 0.78f);

    private const int MaxCorners = ushort.MaxValue + 1;

    private Vector3[] _places = [];
    private Vector2[] _uvs = [];

    // The colours of the corners, before and after lighting. Both arrays are empty when no colours were set. All corners are then white,
    // and `_litWhite` is the colour that white has in the present light.
    private uint[] _colors = [],
        _lit = [];
    private uint _litWhite;
    private ushort[] _indices = [];
    private int _indexCount,
        _usedCorners;
    private Vector3 _min,
        _max;
    private Color _color = Color.White;
    private Texture? _texture;
    private bool _isLit = true;
    private MeshPicture? _picture;

    /// <summary>Null draws plain white.</summary>
    public Texture? Texture
    {
        get => _texture;
        set
        {
            Repaint(ref _texture, value);
            _picture?.Alter();
        }
    }

    /// <summary>Multiplies the colours of the corners.</summary>
    public Color Color
    {
        get => _color;
        set => Repaint(ref _color, value);
    }

    /// <summary>How far the mesh is lit by `WorldView.WarmAmbient`, from 0 to 1. Must be set before the mesh is first drawn.</summary>
    public float Warmth { get; set; }

    /// <summary>
    /// Whether the mesh is lighter than the land by night, like a `WorldSprite` that `StandsOut`. Must be set before the mesh is first
    /// drawn.
    /// </summary>
    public bool StandsOut { get; set; }

    /// <summary>
    /// Whether moonlight replaces most of the mesh's colour by night, as on sand and snow. Must be set before the mesh is first drawn.
    /// </summary>
    public bool IsMoonlit { get; set; }

    /// <summary>
    /// True when every two triangles are one rectangular drawing. The first has its lower left, upper left and upper right corner, the
    /// second its lower left, upper right and lower right one. The drawings are drawn like sprites, which is much faster in software.
    /// </summary>
    public bool IsOfDrawings { get; set; }

    /// <summary>
    /// Whether the mesh's drawings overlap and rarely change, so that they are painted into one `MeshPicture`. Their pixels must all have
    /// one size. Must be set before the mesh is first drawn.
    /// </summary>
    public bool IsCrowded
    {
        get => _picture is not null;
        set => _picture = value ? _picture ?? new MeshPicture() : null;
    }

    /// <summary>See `WorldSprite.HasPanes`. Only for a mesh that `IsOfDrawings`; it replaces `Effect`.</summary>
    public bool HasPanes { get; set; }

    public DrawEffect Effect { get; set; }

    /// <summary>Strength of the effect, from 0 to 1; see `DrawEffect`.</summary>
    public float EffectAmount { get; set; }

    /// <summary>How much of what lies below shines through, from 0 to 1. Only for clouds.</summary>
    public float Sheer { get; set; }

    /// <summary>Whether the light of the hour falls on the mesh.</summary>
    public bool IsLit
    {
        get => _isLit;
        set => Repaint(ref _isLit, value);
    }

    /// <summary>
    /// Sets all corners and triangles. `places` are in the object's own space, `uvs` run from 0 to 1 from the texture's upper left, and
    /// three indices make a triangle. Without `colors` all corners are white.
    /// </summary>
    public void Set(
        ReadOnlySpan<Vector3> places,
        ReadOnlySpan<int> indices,
        ReadOnlySpan<Vector2> uvs = default,
        ReadOnlySpan<Color> colors = default
    )
    {
        if (!uvs.IsEmpty && uvs.Length != places.Length || !colors.IsEmpty && colors.Length != places.Length)
            throw new ArgumentException("Every corner needs a place in the texture and a colour, or none has one");
        if (places.Length > MaxCorners)
            throw new ArgumentOutOfRangeException(nameof(places), places.Length, "So many corners need several meshes");
        foreach (var index in indices)
            if ((uint)index >= (uint)places.Length)
                throw new ArgumentOutOfRangeException(nameof(indices), index, "There is no such corner");
        if (!colors.ContainsAnyExcept(Color.White))
            colors = default;
        _places = places.ToArray();
        SetTriangles(indices);
        _uvs = uvs.IsEmpty ? new Vector2[places.Length] : uvs.ToArray();
        _colors = new uint[colors.Length];
        _lit = new uint[colors.Length];
        for (var i = 0; i < _colors.Length; i++)
            _colors[i] = colors[i].Packed;
        Lit = -1;
        Enclose();
    }

    /// <summary>
    /// Sets white corners and their triangles without copying the arrays, so that many meshes can share them. The arrays must not change
    /// afterwards.
    /// </summary>
    public void Share(Vector3[] places, ushort[] indices, Vector2[] uvs)
    {
        (_places, _indices, _uvs, _colors, _lit) = (places, indices, uvs, [], []);
        (_indexCount, _usedCorners, Lit) = (indices.Length, places.Length, -1);
        Enclose();
    }

    /// <summary>The corners, to be moved in place. `Move` must be called afterwards.</summary>
    public Span<Vector3> Corners => _places;

    /// <summary>Updates the mesh after its `Corners` have been moved.</summary>
    public void Move() => Enclose();

    /// <summary>Moves the corners; everything else stays. Allocates nothing.</summary>
    public void Move(ReadOnlySpan<Vector3> places)
    {
        if (places.Length != _places.Length)
            throw new ArgumentException($"The mesh has {_places.Length} corners, not {places.Length}", nameof(places));
        places.CopyTo(_places);
        Enclose();
    }

    /// <summary>Gives the corners other colours; everything else stays. Allocates nothing if the corners had colours already.</summary>
    public void Paint(ReadOnlySpan<Color> colors)
    {
        if (colors.Length != _places.Length)
            throw new ArgumentException($"The mesh has {_places.Length} corners, not {colors.Length}", nameof(colors));
        if (_colors.Length == 0)
            (_colors, _lit) = (new uint[colors.Length], new uint[colors.Length]);
        for (var i = 0; i < colors.Length; i++)
            _colors[i] = colors[i].Packed;
        Lit = -1;
        _picture?.Alter();
        Alter();
    }

    /// <summary>Gives the corners other places in the texture; everything else stays. Allocates nothing.</summary>
    public void Spread(ReadOnlySpan<Vector2> uvs)
    {
        if (uvs.Length != _uvs.Length)
            throw new ArgumentException($"The mesh has {_uvs.Length} corners, not {uvs.Length}", nameof(uvs));
        uvs.CopyTo(_uvs);
        _picture?.Alter();
        Alter();
    }

    /// <summary>
    /// Draws only these triangles from now on. Corners after the last one that they use cost nothing. Allocates memory only for more
    /// triangles than the mesh ever had.
    /// </summary>
    public void SetTriangles(ReadOnlySpan<int> indices)
    {
        if (_indices.Length < indices.Length)
            _indices = new ushort[indices.Length];
        _indexCount = indices.Length;
        _usedCorners = 0;
        for (var i = 0; i < indices.Length; i++)
        {
            _indices[i] = (ushort)indices[i];
            _usedCorners = Math.Max(_usedCorners, indices[i] + 1);
        }
        _picture?.Alter();
        Alter();
    }

    private void Enclose()
    {
        (_min, _max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var place in _places)
            (_min, _max) = (Vector3.Min(_min, place), Vector3.Max(_max, place));
        _picture?.Alter();
        Change();
    }

    protected internal override void OnDeactivated()
    {
        _picture?.Dispose();
        base.OnDeactivated();
    }

    protected override (Vector3 Min, Vector3 Max) Measure()
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        if (_places.Length == 0)
            return (Owner.Position, Owner.Position);
        for (var corner = 0; corner < 8; corner++)
        {
            var place = Owner.ToWorldPoint(
                new Vector3((corner & 1) == 0 ? _min.X : _max.X, (corner & 2) == 0 ? _min.Y : _max.Y, (corner & 4) == 0 ? _min.Z : _max.Z)
            );
            (min, max) = (Vector3.Min(min, place), Vector3.Max(max, place));
        }
        return (min, max);
    }

    protected internal override void Draw(DrawList list, in ClipSpace space)
    {
        if (_indexCount == 0 || _color.A <= 0)
            return;
        Light();
        if (HasPanes)
            (Effect, EffectAmount) = WorldView.Current.Glow is > 0 and var glow ? (DrawEffect.Panes, glow) : (DrawEffect.None, 0);
        ref readonly var toWorld = ref Owner.ToWorld;
        var x = space.Way(new Vector3(toWorld.M11, toWorld.M12, toWorld.M13));
        var y = space.Way(new Vector3(toWorld.M21, toWorld.M22, toWorld.M23));
        var z = space.Way(new Vector3(toWorld.M31, toWorld.M32, toWorld.M33));
        var origin = space.Point(toWorld.Translation);
        if (IsOfDrawings)
        {
            if (_picture is null || !Runtime.Current.Host.Paints || !DrawPicture(_picture, list, x, y, origin))
                DrawDrawings(list, x, y, origin, _lit, _litWhite, Effect, EffectAmount);
            return;
        }
        var vertices = list.Add(Texture ?? Texture.White, _usedCorners, _indices.AsSpan(0, _indexCount), Effect, EffectAmount);
        var lit = _lit;
        var sheer = (byte)(Math.Clamp(Sheer, 0, 1) * 255 + 0.5f);
        for (var i = 0; i < vertices.Length; i++)
        {
            var place = _places[i];
            ref var vertex = ref vertices[i];
            vertex.Position = x * place.X + y * place.Y + z * place.Z + origin;
            vertex.Uv = _uvs[i];
            vertex.Color = lit.Length > 0 ? lit[i] : _litWhite;
            vertex.Sheer = sheer;
        }
    }

    // Draws the picture of the mesh, and repaints it first if needed. False when the drawings themselves must be drawn.
    private bool DrawPicture(MeshPicture picture, DrawList list, Vector4 x, Vector4 y, Vector4 origin)
    {
        if (Texture is not { Source: null or { IsThere: true } } texture)
            return false;
        // Keeps the drawings' texture loaded, since the next repaint needs it.
        texture.Source?.Use();
        var (low, high) = (_indices[0], _indices[2]);
        var corner = new Vector2(_places[low].X, _places[low].Y);
        var pixelsInUnit = (_uvs[high].X - _uvs[low].X) * texture.Width / (_places[high].X - corner.X);
        var middle = x * ((_min.X + _max.X) / 2) + y * ((_min.Y + _max.Y) / 2) + origin;
        var onScreen = MathF.Abs(x.X * y.Y - x.Y * y.X) / (middle.W * middle.W) * list.Size.X * list.Size.Y / 4;
        if (picture.Follow(origin, MathF.Log2(pixelsInUnit * pixelsInUnit / onScreen) / 2))
        {
            var (min, max) = (new Vector2(_min.X, _min.Y), new Vector2(_max.X, _max.Y));
            var into = picture.Begin(min, max, corner, pixelsInUnit, out var right, out var up, out var start);
            DrawDrawings(into, right, up, start, _colors, uint.MaxValue, DrawEffect.None, 0);
            picture.End();
        }
        if (!picture.IsThere)
            return false;
        picture.Draw(list, x, y, origin, _litWhite, Effect, EffectAmount);
        return true;
    }

    private void DrawDrawings(
        DrawList list,
        Vector4 x,
        Vector4 y,
        Vector4 origin,
        uint[] colors,
        uint white,
        DrawEffect effect,
        float amount
    )
    {
        var texture = Texture ?? Texture.White;
        for (var i = 0; i < _indexCount; i += 6)
        {
            var (low, left, high, right) = (_indices[i], _indices[i + 1], _indices[i + 2], _indices[i + 5]);
            if (_places[low] == _places[high])
                continue;
            var corner = PlaceOf(low);
            var color = colors.Length == 0 ? white : colors[low];
            var isOneColor = colors.Length == 0 || color == colors[left] && color == colors[high] && color == colors[right];
            if (isOneColor && color == 0)
                continue;
            var uv = new Area(_uvs[left].X, _uvs[left].Y, _uvs[right].X - _uvs[left].X, _uvs[right].Y - _uvs[left].Y);
            var first = list.VertexCount;
            Upright.Draw(list, texture, corner, PlaceOf(right) - corner, PlaceOf(left) - corner, uv, color, effect, amount);
            if (isOneColor)
                continue;
            // The drawing may have been cut into pieces. Their colours come from one even gradient, so that the renderer can draw each as a
            // rectangle.
            var (start, across, up) = (Parts(color), Parts(colors[right]), Parts(colors[left]));
            var twist = (start + Parts(colors[high]) - across - up) / 4;
            (start, across, up) = (start - twist, across - start + twist * 2, up - start + twist * 2);
            foreach (ref var vertex in list.From(first))
            {
                var part = (vertex.Uv - new Vector2(uv.X, uv.Top)) / new Vector2(uv.Width, -uv.Height);
                vertex.Color = Pack(start + across * part.X + up * part.Y);
            }
        }

        Vector4 PlaceOf(int i) => x * _places[i].X + y * _places[i].Y + origin;
        static Vector4 Parts(uint color) => new(color & 255, color >> 8 & 255, color >> 16 & 255, color >> 24);
        static uint Pack(Vector4 parts)
        {
            var whole = Vector4.Clamp(parts + new Vector4(0.5f), Vector4.Zero, new Vector4(255));
            return (uint)whole.X | (uint)whole.Y << 8 | (uint)whole.Z << 16 | (uint)whole.W << 24;
        }
    }

    private void Light()
    {
        var view = WorldView.Current;
        if (Lit == view.Light)
            return;
        Lit = view.Light;
        var light = Color.Mix(view.Ambient, view.WarmAmbient, Warmth);
        if (StandsOut)
            light *= Color.Mix(Color.White, WorldSprite.StandOutLight, view.Night);
        var tint = (IsLit ? _color * light.WithAlpha(1) : _color).Packed;
        var night = IsMoonlit ? view.Night : 0;
        _litWhite = Shine(uint.MaxValue, tint, night);
        for (var i = 0; i < _lit.Length; i++)
            _lit[i] = Shine(_colors[i], tint, night);
    }

    /// <summary>Multiplies a colour by the tint of a light. Above 0, `night` is how far moonlight replaces the result.</summary>
    internal static uint Shine(uint color, uint tint, float night)
    {
        var lit = Part(color, tint, 0) | Part(color, tint, 8) | Part(color, tint, 16) | Part(color, tint, 24);
        return night > 0 ? UnderMoon(lit, color, night) : lit;

        static uint Part(uint a, uint b, int shift) => ((a >> shift & 255) * (b >> shift & 255) + 127) / 255 << shift;
    }

    private static uint UnderMoon(uint lit, uint colour, float night)
    {
        var (red, green, blue) = ((float)(colour & 255), (float)(colour >> 8 & 255), (float)(colour >> 16 & 255));
        // How far red exceeds green, and how far green exceeds the other two; from 0 to 1.
        var sandiness = Math.Clamp((red - green) / MathF.Max(red, 1) * 8, 0, 1);
        var greenness = Math.Clamp((green - MathF.Max(red, blue)) / MathF.Max(green, 1) * 8, 0, 1);
        var moon = Vector3.Lerp(Vector3.Lerp(Moonlight, MoonOnSand, sandiness), MoonOnTurf, greenness);
        var drawn = new Vector3(lit & 255, lit >> 8 & 255, lit >> 16 & 255);
        var moonlit = Vector3.Dot(drawn, new Vector3(0.35f, 0.69f, 0.13f)) * moon;
        var seen = Vector3.Min(Vector3.Lerp(drawn, moonlit, 0.75f * MathF.Min(night * 1.5f, 1)), new Vector3(lit >> 24));
        return (uint)seen.X | (uint)seen.Y << 8 | (uint)seen.Z << 16 | lit & 0xFF000000;
    }
}
