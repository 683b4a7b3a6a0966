using Binding;
using SVCore;

namespace Game.Ui;

/// <summary>The window of the <see cref="CustomDialogState"/>.</summary>
public sealed class UICustomDialogContext : BaseUIContext
{
    const int UsualOptions = 3;
    const float Low = 0.2f, Middle = 0.5f, High = 0.74f;   // parts of the screen's height

    readonly StringProperty _message = new("");
    readonly BoolProperty _showCloseButton = new();
    readonly FloatProperty _height = new(Middle);
    readonly ListProperty<OptionData> _options = new();
    Action? _closeCallback;

    public sealed class OptionData : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new(), _isPrimary = new(), _isCostly = new();
        readonly StringProperty _text = new("");

        public CustomDialogState.Option Option { get; private set; }

        public void Show(in CustomDialogState.Option option)
        {
            Option = option;
            _text.Value = option.Text;
            _isPrimary.Value = option.IsPrimary;
            _isCostly.Value = option.IsCostly;
            _isEnabled.Value = true;
        }

        public void Reset()
        {
            Option = new(false, "", true, null);
            _text.Value = "";
            _isPrimary.Value = false;
            _isEnabled.Value = false;
        }
    }

    /// <summary>Closes the dialog, if the player may do that without an answer.</summary>
    [GameHotkey(InputActionType.NavBack)]
    public void Close()
    {
        if (IsStatesBusy || !_showCloseButton.Value)
            return;
        var callback = _closeCallback;
        GoBack();
        callback?.Invoke();
    }

    protected override void OnShadowClicked() => Close();

    protected override void OnPreload()
    {
        base.OnPreload();
        while (_options.Count < UsualOptions)
            AddOption();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        var data = GetState<CustomDialogState>().Data;
        _message.Value = data.Message;
        _showCloseButton.Value = data.ShowCloseButton;
        _height.Value = data.Place switch
        {
            CustomDialogState.Place.Low => Low,
            CustomDialogState.Place.High => High,
            _ => Middle,
        };
        _closeCallback = data.CloseCallback;
        while (_options.Count < data.Options.Count)
            AddOption();
        for (var i = 0; i < _options.Count; i++)
        {
            if (i < data.Options.Count)
                _options[i].Show(data.Options[i]);
            else
                _options[i].Reset();
        }
    }

    void AddOption()
    {
        var element = new OptionData();
        element.OnClick += clicked => Choose(((OptionData)clicked).Option);
        _options.Add(element);
    }

    static void Choose(in CustomDialogState.Option option)
    {
        if (IsStatesBusy)
            return;
        if (option.CloseOnClick)
            GoBack();
        option.Callback?.Invoke();
    }
}
