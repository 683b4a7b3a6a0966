using Engine;

namespace Game.World;

/// <summary>A bubble or a countdown that hangs over somebody or something. It pops up, and shrinks away.</summary>
sealed class LivelyHint : Behaviour
{
    /// <summary>What patience looks like, from full to empty.</summary>
    static readonly Color[] _stages =
    [
        new Color32(0xFF, 0x7F, 0xB0, 255), new Color32(0x4F, 0xB4, 0xF0, 255), new Color32(0x5C, 0xC2, 0x4A, 255),
        new Color32(0xFF, 0xC2, 0x2E, 255), new Color32(0xF0, 0x47, 0x3E, 255), new Color32(0xDD, 0xD2, 0xE6, 255),
    ];

    const float WorldSize = 1 / 122f;   // units to a pixel of the templates

    Transform? _over;
    Image? _fill, _next;
    int _stage = -1;

    public void Show(Transform over, Sprite? icon)
    {
        _over = over;
        _fill = Picture("Content/Patience") ?? Picture("Fill");
        _next = Picture("Content/NextPatience");
        if (icon != null)
            Picture("Content/Icon")!.Sprite = icon;
        var size = WorldSize / Transform.Parent!.WorldScale.X;
        Transform.LocalScale = new(size * 0.1f);
        Transform.ScaleTo(size, 0.3f).SetEase(Ease.OutBack);
        OnLateUpdate();
    }

    public void Hide()
    {
        Tween.Kill(Transform);
        Transform.ScaleTo(Transform.LocalScale * 0.05f, 0.14f).SetEase(Ease.InSine).OnComplete(SceneObject.Destroy);
    }

    /// <summary>How much is done or left, from 0 to 1.</summary>
    public void Fill(float phase) => _fill!.FillAmount = phase;

    /// <param name="stage">0 is new, 4 the last.</param>
    /// <param name="left">The part of this stage that is left.</param>
    public void ShowPatience(int stage, float left)
    {
        Fill(left);
        if (_stage == stage)
            return;
        _stage = stage;
        _fill!.Color = _stages[stage];
        if (_next != null)
            _next.Color = _stages[stage + 1].WithAlpha(0.3f);
        if (stage == 4)
            Transform.ShakeRotation(new(0, 0, 9), 0.6f);
    }

    Image? Picture(string path) => Transform.Find(path)?.SceneObject.Get<Image>();

    protected override void OnLateUpdate()
    {
        if (_over.IsAlive())
            Transform.Position = _over.Position with { Z = Transform.Parent!.Position.Z };
    }
}
