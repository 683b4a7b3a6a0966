using Engine;
using Game.Config;
using Game.Models;

namespace Game.World;

/// <summary>
/// Shows the waiter or the administrator in the interface: in the clothes that are put on him here, and with a gesture for each
/// change of them. However many calls a frame brings, he changes once.
/// </summary>
public sealed class AgentUIAnimator : Behaviour
{
    public enum ActionEnum
    {
        Idle = 0,
        Appear = 1,
        SkinChange = 101,
        ShirtChange = 102,
        PantsChange = 103,
        ApronChange = 104,
        HairChange = 105,
        MakeupChange = 106,
        MoustacheChange = 107,
        BeardChange = 108,
        EarringChange = 109,
        GlassesChange = 120,
    }

    /// <summary>One animation of the figure.</summary>
    [Authored]
    public sealed class Animation
    {
        [Authored] string _name = "";
        [Authored] bool _loop = false;
        [Authored] float _delay = 0;

        public string Name => _name;

        public bool Loop => _loop;

        /// <summary>Seconds after the one before it.</summary>
        public float Delay => _delay;

        /// <summary>"idle loop"</summary>
        public static Animation Parse(string text) => text.EndsWith(" loop") ? new() { _name = text[..^5], _loop = true } : new() { _name = text };
    }

    /// <summary>What a track of the figure plays, one after the other.</summary>
    [Authored]
    public sealed class AnimationSequence
    {
        [Authored] List<Animation> _sequence = [];

        public int Count => _sequence.Count;

        public Animation this[int index] => _sequence[index];

        /// <summary>Content writes the name alone when there is only one.</summary>
        public static AnimationSequence Parse(string text) => new() { _sequence = [Animation.Parse(text)] };

        public static AnimationSequence Concat(AnimationSequence first, AnimationSequence second) => new() { _sequence = [.. first._sequence, .. second._sequence] };
    }

    /// <summary>What the figure does, on as many tracks as it takes.</summary>
    [Authored]
    public sealed class CompositeAnimation
    {
        [Authored] ActionEnum _action;
        [Authored] AnimationSequence[] _layers = [];

        public ActionEnum Action => _action;

        public IReadOnlyList<AnimationSequence> Layers => _layers;

        public bool IsInfinite => Array.Exists(_layers, static layer => layer.Count > 0 && layer[layer.Count - 1].Loop);

        public static CompositeAnimation Concat(CompositeAnimation first, CompositeAnimation second)
        {
            var layers = new AnimationSequence[Math.Max(first._layers.Length, second._layers.Length)];
            for (var i = 0; i < layers.Length; i++)
                layers[i] = i >= first._layers.Length ? second._layers[i] : i >= second._layers.Length ? first._layers[i] : AnimationSequence.Concat(first._layers[i], second._layers[i]);
            return new() { _action = first._action, _layers = layers };
        }
    }

    public FigureGraphic Skeleton = null!;

    public CompositeAnimation[] Animations = [];

    readonly Dictionary<OutfitSlot, OutfitItem> _equippedItems = [];
    bool _isEquipmentDirty, _isAnimationDirty;
    CompositeAnimation? _idle, _animation;
    FigureSkin? _nextSkin;
    int _trackCount;

    /// <summary>He wears all that was put on him.</summary>
    public bool IsDressed => !_isEquipmentDirty && _nextSkin == null;

    public void Equip(OutfitItem item)
    {
        if (_equippedItems.TryGetValue(item.Slot, out var worn) && worn == item)
            return;
        _equippedItems[item.Slot] = item;
        _isEquipmentDirty = true;
    }

    /// <summary>All that somebody wears, without what he only tries on.</summary>
    public void Equip(OutfitModel outfits, AgentType character)
    {
        if (!outfits.HasSkinColor(character))
            return;
        foreach (var slot in outfits.GetSlots(character))
            if (outfits.GetEquippedItem(character, slot) is { } item)
                Equip(item);
    }

    /// <summary>Whatever comes to an end is followed by <see cref="ActionEnum.Idle"/>. Does nothing when the figure has no gesture for it.</summary>
    public void Do(ActionEnum action)
    {
        if (Array.Find(Animations, a => a.Action == action) is not { } animation)
            return;
        _animation = animation.IsInfinite || GetIdle() is not { } idle ? animation : CompositeAnimation.Concat(animation, idle);
        _isAnimationDirty = true;
    }

    public CompositeAnimation? GetIdle() => _idle ??= Array.Find(Animations, static a => a.Action == ActionEnum.Idle);

    /// <summary>Counted from 1; 0 while he has none.</summary>
    public int GetSkinColor() => _equippedItems.GetValueOrDefault(OutfitSlot.Skin) is OutfitColorItem skin ? skin.ColorIndex : 0;

    protected override void OnStart()
    {
        if (_animation == null)
            Do(ActionEnum.Idle);
    }

    protected override void OnUpdate()
    {
        UpdateSkin();
        // The gesture belongs to the new clothes.
        if (_nextSkin == null)
            UpdateAnimations();
    }

    /// <summary>He keeps on what he wears until all pictures of the new clothes are there.</summary>
    void UpdateSkin()
    {
        if (_isEquipmentDirty)
        {
            _isEquipmentDirty = false;
            _nextSkin = new("Runtime skin");
            foreach (var (_, item) in _equippedItems)
                _nextSkin.Wear(item, GetSkinColor(), Skeleton.Data!);
        }
        if (_nextSkin == null || (Graphics.IsDrawing && !_nextSkin.IsReady))
            return;
        Skeleton.Figure!.Skin = _nextSkin;
        _nextSkin = null;
    }

    public void UpdateAnimations()
    {
        if (!_isAnimationDirty)
            return;
        _isAnimationDirty = false;
        var (tracks, layers) = (Skeleton.Tracks!, _animation!.Layers);
        for (var track = 0; track < Math.Max(layers.Count, _trackCount); track++)
        {
            if (track >= layers.Count || layers[track].Count == 0)
            {
                tracks.Clear(track, FigureEntry.UsualMix);
                continue;
            }
            for (var i = 0; i < layers[track].Count; i++)
            {
                var animation = layers[track][i];
                if (i == 0)
                    tracks.Set(track, animation.Name, animation.Loop);
                else
                    tracks.Queue(track, animation.Name, animation.Loop, animation.Delay);
            }
        }
        _trackCount = layers.Count;
    }
}
