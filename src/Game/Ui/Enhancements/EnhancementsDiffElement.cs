using Binding;
using Engine;
using Game.Progression;
using SVCore;

namespace Game.Ui;

/// <summary>What an upgrade does to one number: from, to, and how much is still to be had.</summary>
public sealed class EnhancementsDiffElement : BaseListElementData
{
    const double FirstRounded = 10;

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

        /// <param name="place">From 0 to 1 of the bar.</param>
        public void Show(float place) => (_place.Value, _isEnabled.Value) = (place, true);

        public void Hide() => _isEnabled.Value = false;
    }

    public void Show(EnhancementParameterDiff diff, EnhancementParameterConfig display)
    {
        var most = Math.Max(Math.Max(diff.First, diff.Last), double.Epsilon);
        (_name.Value, _icon.Value) = (display.LocalizedName, display.Icon);
        (_prevProgress.Value, _nextProgress.Value) = ((float)(diff.Prev / most), (float)(diff.Next / most));
        (_prevValue.Value, _nextValue.Value) = (display.LocalizedUnit.Get(Format(diff.Prev)), display.LocalizedUnit.Get(Format(diff.Next)));
        (_isConstant.Value, _isForward.Value) = (diff.IsUnchanged, diff.Next >= diff.Prev);
        ConfigureSeparators(diff.IsCountable ? (int)diff.Last - 1 : 0);
        _isEnabled.Value = true;
    }

    public void Disable() => _isEnabled.Value = false;

    /// <summary>Small numbers would look the same if they were rounded.</summary>
    static string Format(double value) => value.ToString(Math.Abs(value) < FirstRounded ? "0.#" : "0", Texts.Selected.Numbers);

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
