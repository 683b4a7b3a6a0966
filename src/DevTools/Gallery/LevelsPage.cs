using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: a list that is far too long to exist. Its cards are filled when they come into the window.</summary>
public sealed class LevelsPage : BaseBindingBehaviourTarget
{
    const int Count = 100_000;
    const int Mine = 8_412;

    enum State { Won, Mine, Locked }

    sealed class Level : VirtualListElementData
    {
        readonly IntProperty _number = new();
        readonly IntProperty _stars = new();
        readonly EnumProperty<State> _state = new();

        public void Show(int number)
        {
            _number.Value = number;
            _stars.Value = number < Mine ? 1 + number * 7 % 13 % 3 : 0;
            _state.Value = number switch
            {
                < Mine => State.Won,
                Mine => State.Mine,
                _ => State.Locked,
            };
        }
    }

    readonly VirtualListProperty<Level> _levels = new(static (index, level) => level!.Show(index + 1)) { Count = Count };
    readonly CommandProperty _goToMine = new();
    readonly StringProperty _message = new($"{Mine:N0} of {Count:N0}");

    [DrawnAs("gallery/levels")]
    static void Open() => Assets.Template("templates/gallery/levels")!.Copy();

    protected override void OnWake()
    {
        _goToMine.Subscribe(_ => _levels.ScrollTo(Mine - 1));
        _levels.OnClick += level => _message.Value = $"Level {level!.Index + 1:N0}";
    }

    protected override void OnStart() => _levels.ScrollTo(Mine - 1, 0);
}
