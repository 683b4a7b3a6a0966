using Engine;
using Game.Models;

namespace Game.World;

/// <summary>Currency that the player has got already, and that he is to see arrive.</summary>
/// <param name="InitialAmount">What the counter shows before, and after it the final amount.</param>
public sealed record ParticleLaunchData(CurrencyTypeEnum Type, long InitialAmount, long FinalAmount);

[Flags]
public enum ParticleLaunchOperationFlags
{
    None = 0,
    Highlight = 1,

    /// <summary>It stands still while the game is paused.</summary>
    ScaledTime = 2,

    /// <summary>Behind the windows instead of over them.</summary>
    WorldParticle = 4,
    SoundMuted = 8,
    VibroMuted = 16,
}

/// <param name="SourceViewportPosition">In the space of the hints.</param>
/// <param name="InvertedTarget">When set, icons fly from the counter to this object.</param>
public readonly record struct FlyingBurstOptions(Vector3 SourceViewportPosition, Transform? InvertedTarget = null);

/// <summary>A way of its own instead of that to the counter.</summary>
public readonly record struct BurstScreenCoords(Vector3 From, Vector3 To);

/// <param name="SpriteScale">0 leaves the size of the template.</param>
public readonly record struct SpriteBurstOptions(Sprite? Sprite, float SpriteScale);

/// <summary>One flight of icons, from when it is planned until the last icon has landed.</summary>
public sealed class ParticleLaunchOperation(CurrencyTypeEnum type, FlyingBurstOptions flyingOptions, string text = "", Action? onFinalize = null)
{
    Action? _onRelease, _onFinalize = onFinalize;

    public ParticleLaunchOperation(CurrencyTypeEnum type, Vector3 screenPosition, string text = "", Action? onFinalize = null) :
        this(type, new FlyingBurstOptions(screenPosition), text, onFinalize) { }

    public CurrencyTypeEnum Type { get; } = type;

    /// <summary>Can change while it flies.</summary>
    public FlyingBurstOptions FlyingOptions { get; set; } = flyingOptions;

    public BurstScreenCoords CustomScreenCoords { get; set; }

    /// <summary>None shows the icon of the currency.</summary>
    public SpriteBurstOptions SpriteOptions { get; set; }

    public string Text { get; } = text;

    public ParticleLaunchOperationFlags Flags { get; set; }

    /// <summary>Seconds that whoever launches it may wait before.</summary>
    public float Delay { get; init; }

    /// <summary>Somebody has counted the initial value already.</summary>
    public bool InitialCommited { get; set; }

    public long InitialTargetValue { get; init; }

    public long FinalTargetValue { get; init; }

    /// <summary>The counter shows this flight.</summary>
    public bool IsCaptured { get; private set; }

    public bool Has(ParticleLaunchOperationFlags flag) => (Flags & flag) != 0;

    public void Capture(Action? onRelease)
    {
        IsCaptured = true;
        _onRelease = onRelease;
    }

    /// <summary>It is over, also when it never flew.</summary>
    public void Release()
    {
        IsCaptured = false;
        var (release, end) = (_onRelease, _onFinalize);
        (_onRelease, _onFinalize) = (null, null);
        release?.Invoke();
        end?.Invoke();
    }
}
