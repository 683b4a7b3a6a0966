using Binding;
using Engine;
using Game.Progression;
using SVCore;

namespace Game.Ui;

/// <summary>Shows what an upgrade does to one number: its old value, its new one, and how far it can still go.</summary>
public sealed class EnhancementsDiffElement : BaseListElementData
{
    readonly BoolProperty _isEnabled = new(), _isConstant = new(), _isForward = new();
    readonly LocalizedStringProperty _name = new();
    readonly SpriteProperty _icon = new();
    readonly FloatProperty _prevProgress = new(), _nextProgress = new();
    readonly StringProperty _prevValue = new(""), _nextValue = new("");
    readonly ListProperty<SeparatorElement> _separators = new();

    /// <summary>A line between two places of a bar that counts places.</summary>
    public sealed class SeparatorElement : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new();
        readonly FloatProperty _place = new();

        /// <param name="place">From 0 at the beginning of the bar to 1 at its end.</param>
        public void Show(float place)
        {
            _place.Value = place;
            _isEnabled.Value = true;
        }

        public void Hide() => _isEnabled.Value = false;
    }

    public void Show(EnhancementParameterDiff diff, EnhancementParameterConfig display)
    {
        var most = Math.Max(Math.Max(diff.First, diff.Last), double.Epsilon);
        _name.Value = display.LocalizedName;
        _icon.Value = display.Icon;
        _prevProgress.Value = (float)(diff.Prev / most);
        _nextProgress.Value = (float)(diff.Next / most);
        _prevValue.Value = display.Tell(diff.Prev);
        _nextValue.Value = display.Tell(diff.Next);
        _isConstant.Value = diff.IsUnchanged;
        _isForward.Value = diff.Next >= diff.Prev;
        ConfigureSeparators(diff.IsCountable ? (int)diff.Last - 1 : 0);
        _isEnabled.Value = true;
    }

    public void Disable() => _isEnabled.Value = false;

    void ConfigureSeparators(int count)
    {
        while (_separators.Count < count)
            _separators.Add(new());
        for (var i = 0; i < _separators.Count; i++)
        {
            if (i < count)
                _separators[i].Show((i + 1f) / (count + 1));
            else
                _separators[i].Hide();
        }
    }
}
