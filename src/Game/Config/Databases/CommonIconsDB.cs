using System.Globalization;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.Collections;

namespace Game.Config;

/// <summary>The small signs of the game, as pictures and as letters. Whatever has no sign of its own shows that of "None".</summary>
public sealed class CommonIconsDB : Asset
{
    [Authored(HasEveryKey = true)] EngineSerializedDictionary<IconKind, CommonIcon> DB = [];
    [Authored(HasEveryKey = true)] EngineSerializedDictionary<FloatingParticleKind, FloatingParticleData> ParticlesDb = [];

    [Authored]
    public sealed class CommonIcon
    {
        /// <summary>The sign as a letter, for texts.</summary>
        public string UnicodeSymbol = "";
        public Sprite? Sprite;
        public Sprite? SpriteSmall;
        public Color MainColor = Color.White;
    }

    [Authored]
    public sealed class FloatingParticleData
    {
        /// <summary>The name of the pool from which the particle is taken.</summary>
        public string PoolKey = "";
    }

    public CommonIcon GetIcon(IconKind kind) => DB.TryGetValue(kind, out var icon) ? icon : DB[IconKind.None];

    public Sprite? GetSprite(IconKind kind) => GetIcon(kind).Sprite;

    public Sprite? GetSmallSprite(IconKind kind)
    {
        var icon = GetIcon(kind);
        return icon.SpriteSmall.IsAlive() ? icon.SpriteSmall : icon.Sprite;
    }

    public Color GetColor(IconKind kind) => GetIcon(kind).MainColor;

    public string GetSymbol(IconKind kind) => GetIcon(kind).UnicodeSymbol;

    /// <summary>A number with an icon behind it, in the colour of the icon if wanted.</summary>
    public string GetRewardString(int value, IconKind kind, bool colored)
    {
        var text = value.ToString(CultureInfo.InvariantCulture) + GetSymbol(kind);
        return colored ? text.SetColor(GetColor(kind)) : text;
    }

    public FloatingParticleData GetFloatingParticleData(FloatingParticleKind kind) =>
        ParticlesDb.TryGetValue(kind, out var data) ? data : ParticlesDb[FloatingParticleKind.None];
}
