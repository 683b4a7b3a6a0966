namespace Engine;

/// <summary>How a change gathers and loses speed. Stored as numbers, so their order is fixed.</summary>
public enum Ease
{
    /// <summary>Stands for <see cref="Easing.Default"/>.</summary>
    Unset = 0,
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InElastic, OutElastic, InOutElastic,
    InBack, OutBack, InOutBack,
    InBounce, OutBounce, InOutBounce,

    /// <summary>Goes there and back several times.</summary>
    Flash, InFlash, OutFlash, InOutFlash,
}

/// <summary>The curves behind <see cref="Ease"/>: 0 at the start, 1 at the end, some beyond them in between.</summary>
public static class Easing
{
    public const Ease Default = Ease.OutQuad;

    const float Overshoot = 1.70158f;   // a tenth beyond the end
    const float BothEnds = 1.525f;      // so much more where both ends share the way, for the same tenth
    const float ElasticPeriod = 0.3f;
    const int Flashes = 3;

    /// <param name="strength">
    /// Overshoot of the back eases, amplitude of the elastic ones, number of ways of the flashes; 0 for the usual one.
    /// </param>
    public static float Evaluate(Ease ease, float t, float strength = 0)
    {
        t = Math.Clamp(t, 0, 1);
        if (t is 0 or 1 && ease < Ease.Flash)
            return t;
        if (ease == Ease.Unset)
            ease = Default;
        if (ease == Ease.Linear)
            return t;
        var family = ((int)ease - 2) / 3;
        if (ease == Ease.InOutBack)
            strength = (strength == 0 ? Overshoot : strength) * BothEnds;
        return (((int)ease - 2) % 3) switch
        {
            _ when ease >= Ease.Flash => Flash(ease, t, strength == 0 ? Flashes : Math.Max(1, (int)strength)),
            0 => In(family, t, strength),
            1 => 1 - In(family, 1 - t, strength),
            _ when t < 0.5f => In(family, t * 2, strength) / 2,
            _ => 1 - In(family, 2 - t * 2, strength) / 2,
        };
    }

    static float In(int family, float t, float strength) => family switch
    {
        0 => 1 - MathF.Cos(t * MathF.PI / 2),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t,
        4 => t * t * t * t * t,
        5 => t == 0 ? 0 : MathF.Pow(2, 10 * (t - 1)),
        6 => 1 - MathF.Sqrt(1 - t * t),
        7 => Elastic(t, Math.Max(1, strength)),
        8 => Back(t, strength == 0 ? Overshoot : strength),
        _ => 1 - Bounce(1 - t),
    };

    static float Back(float t, float overshoot) => t * t * ((overshoot + 1) * t - overshoot);

    static float Elastic(float t, float amplitude)
    {
        if (t is 0 or 1)
            return t;
        var shift = ElasticPeriod / MathF.Tau * MathF.Asin(1 / amplitude);
        return -amplitude * MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1 - shift) * MathF.Tau / ElasticPeriod);
    }

    static float Bounce(float t)
    {
        const float gravity = 7.5625f;
        if (t < 1 / 2.75f)
            return gravity * t * t;
        if (t < 2 / 2.75f)
            return gravity * (t -= 1.5f / 2.75f) * t + 0.75f;
        if (t < 2.5f / 2.75f)
            return gravity * (t -= 2.25f / 2.75f) * t + 0.9375f;
        return gravity * (t -= 2.625f / 2.75f) * t + 0.984375f;
    }

    static float Flash(Ease ease, float t, int ways)
    {
        var way = Math.Min((int)(t * ways), ways - 1);
        var along = t * ways - way;
        var wave = way % 2 == 0 ? along : 1 - along;
        return ease switch
        {
            Ease.InFlash => wave * t,
            Ease.OutFlash => 1 - (1 - wave) * (1 - t),
            Ease.InOutFlash => t < 0.5f ? wave * t * 2 : 1 - (1 - wave) * (2 - t * 2),
            _ => wave,
        };
    }
}
