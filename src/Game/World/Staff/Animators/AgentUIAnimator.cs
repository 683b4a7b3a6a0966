using Engine;
using Game.Config;
using Game.Models;

namespace Game.World;

/// <summary>
/// Shows the waiter or the administrator in the interface, with a gesture for each change of clothes. However many clothes are put on
/// the figure in a frame, it changes once.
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

    /// <summary>An animation of the figure, and how it is played.</summary>
    [Authored]
    public sealed class Animation
    {
        [Authored] string _name = "";
        [Authored] bool _loop = false;
        [Authored] float _delay = 0;

        public string Name => _name;

        public bool Loop => _loop;

        /// <summary>Seconds after the animation before this one has begun; 0 waits for its end.</summary>
        public float Delay => _delay;

        /// <summary>Reads an animation from a text such as "wave" or "idle loop".</summary>
        public static Animation Parse(string text)
        {
            const string loop = " loop";
            return text.EndsWith(loop) ? new() { _name = text[..^loop.Length], _loop = true } : new() { _name = text };
        }
    }

    /// <summary>Animations that a track of the figure plays one after the other.</summary>
    [Authored]
    public sealed class AnimationSequence
    {
        [Authored] List<Animation> _sequence = [];

        public int Count => _sequence.Count;

        public Animation this[int index] => _sequence[index];

        /// <summary>Reads a sequence of a single animation, which content writes as a plain text.</summary>
        public static AnimationSequence Parse(string text) => new() { _sequence = [Animation.Parse(text)] };

        public static AnimationSequence Concat(AnimationSequence first, AnimationSequence second) =>
            new() { _sequence = [.. first._sequence, .. second._sequence] };
    }

    /// <summary>Something that the figure does, with a sequence for each of its tracks.</summary>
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
                layers[i] = AnimationSequence.Concat(first.LayerAt(i), second.LayerAt(i));
            return new() { _action = first._action, _layers = layers };
        }

        AnimationSequence LayerAt(int index) => index < _layers.Length ? _layers[index] : new();
    }

    public FigureGraphic Skeleton = null!;

    public CompositeAnimation[] Animations = [];

    readonly Dictionary<OutfitSlot, OutfitItem> _equippedItems = [];
    bool _isEquipmentDirty, _isAnimationDirty;
    CompositeAnimation? _idle, _animation;
    FigureSkin? _nextSkin;
    int _trackCount;

    /// <summary>True when the figure wears everything that was put on it.</summary>
    public bool IsDressed => !_isEquipmentDirty && _nextSkin == null;

    public void Equip(OutfitItem item)
    {
        if (_equippedItems.TryGetValue(item.Slot, out var worn) && worn == item)
            return;
        _equippedItems[item.Slot] = item;
        _isEquipmentDirty = true;
    }

    /// <summary>Puts on what one of the staff wears, without what the player only tries on.</summary>
    public void Equip(OutfitModel outfits, AgentType character)
    {
        if (!outfits.HasSkinColor(character))
            return;
        foreach (var slot in outfits.GetSlots(character))
            if (outfits.GetEquippedItem(character, slot) is { } item)
                Equip(item);
    }

    /// <summary>
    /// Lets the figure do something, if it has a gesture for it. When that comes to an end, <see cref="ActionEnum.Idle"/> follows.
    /// </summary>
    public void Do(ActionEnum action)
    {
        if (Array.Find(Animations, a => a.Action == action) is not { } animation)
            return;
        _animation = animation;
        if (!animation.IsInfinite && GetIdle() is { } idle)
            _animation = CompositeAnimation.Concat(animation, idle);
        _isAnimationDirty = true;
    }

    public CompositeAnimation? GetIdle() => _idle ??= Array.Find(Animations, static a => a.Action == ActionEnum.Idle);

    /// <summary>The number of the skin's colour, counted from 1. 0 while no colour is chosen.</summary>
    public int GetSkinColor() => _equippedItems.GetValueOrDefault(OutfitSlot.Skin) is OutfitColorItem skin ? skin.ColorIndex : 0;

    protected override void OnStart()
    {
        if (_animation == null)
            Do(ActionEnum.Idle);
    }

    protected override void OnUpdate()
    {
        UpdateSkin();
        // A gesture shows the new clothes, so it waits for them.
        if (_nextSkin == null)
            UpdateAnimations();
    }

    /// <summary>Changes the clothes when all pictures of the new ones are there.</summary>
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
        var tracks = Skeleton.Tracks!;
        var layers = _animation!.Layers;
        for (var track = 0; track < Math.Max(layers.Count, _trackCount); track++)
        {
            if (track < layers.Count && layers[track].Count > 0)
                Play(tracks, track, layers[track]);
            else
                tracks.Clear(track, FigureEntry.UsualMix);
        }
        _trackCount = layers.Count;
    }

    static void Play(FigureTracks tracks, int track, AnimationSequence sequence)
    {
        tracks.Set(track, sequence[0].Name, sequence[0].Loop);
        for (var i = 1; i < sequence.Count; i++)
            tracks.Queue(track, sequence[i].Name, sequence[i].Loop, sequence[i].Delay);
    }
}
