using System.Collections;
using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: colours and pictures that follow an order: the guest loses patience, the food gets cold, the café closes.</summary>
public sealed class OrderPage : BaseBindingBehaviourTarget
{
    const float Seconds = 4;

    static readonly string[] _menu = ["waffle-1", "coffee-2", "juice-3", "waffle-3"];
    static readonly Color _open = new Color32(0x5F, 0xBF, 0x3A, 255);
    static readonly Color _closed = new Color32(0xF2, 0x5F, 0x5C, 255);

    readonly FloatProperty _patience = new(1);
    readonly IntProperty _mood = new();
    readonly StringProperty _dish = new(_menu[0]);
    readonly BoolProperty _isHot = new(true);
    readonly BoolProperty _isCold = new();
    readonly TimedColorProperty _sign = new(_open, 0.5f);
    readonly StringProperty _signText = new("OPEN");
    readonly SpriteProperty _guest = new();

    protected override void OnStart() => Run(Serve());

    IEnumerator Serve()
    {
        while (true)
        {
            for (float waited = 0; waited < Seconds; waited += Time.Delta)
            {
                float part = waited / Seconds;
                _patience.Value = 1 - part;
                _mood.Value = (int)(part * 5);
                _dish.Value = _menu[(int)(part * _menu.Length)];
                _isCold.Value = part > 0.6f;
                _isHot.Value = part < 0.4f;
                _sign.Value = part < 0.5f ? _open : _closed;
                _signText.Value = part < 0.5f ? "OPEN" : "CLOSED";
                _guest.FlipX = part > 0.5f;
                yield return null;
            }
        }
    }
}
