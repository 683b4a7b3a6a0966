using Binding;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// A window that tells the player something, or asks him. The newest message is shown; when it is answered, the one before it is shown
/// again. A question that is closed in another way counts as answered with no.
/// </summary>
public class UIMessageBoxContext : BaseUIContext
{
    const int Order = 1100;
    const float QuestionLock = 0.5f;   // seconds, so that a click meant for something else does not answer

    public enum DataType
    {
        /// <summary>A message with one button.</summary>
        Info = 0,

        /// <summary>A question with two buttons.</summary>
        YesNo = 1,
    }

    public sealed record ButtonData(string Text = "", Action? OnClick = null);

    public sealed record WindowData(
        string Caption, string Description, string LinkText, Action? LinkClick, DataType Type, ButtonData[] Buttons);

    readonly StringProperty _captionText = new("");
    readonly StringProperty _description = new("");
    readonly StringProperty _linkText = new("");
    readonly StringProperty _acceptButtonText = new("");
    readonly StringProperty _cancelButtonText = new("");
    readonly IntProperty _dataType = new();
    readonly List<WindowData> _windowsData = [];   // the last one is shown
    bool _isPreloaded;

    /// <param name="buttonText">The text of the button; usually "OK" in the player's language.</param>
    public static UIMessageBoxContext ShowInfo(string caption, string description, string linkText = "", Action? linkClick = null,
        string? buttonText = null, Action? okButtonClick = null) =>
        AddAndShowData(CreateWindowData(caption, description, linkText, linkClick, DataType.Info,
            CreateButtonData(Label(buttonText, CoreLocalizationKeys.GenericOk), okButtonClick)));

    /// <summary>Asks the player. For the first moment he cannot click anything.</summary>
    public static UIMessageBoxContext ShowYesNo(string caption, string description, string? acceptButtonText = null,
        Action? acceptButtonClick = null, string? cancelButtonText = null, Action? cancelButtonClick = null)
    {
        CoreHub.Input.Disable(seconds: QuestionLock);
        return AddAndShowData(CreateWindowData(caption, description, "", null, DataType.YesNo,
            CreateButtonData(Label(acceptButtonText, CoreLocalizationKeys.GenericOk), acceptButtonClick),
            CreateButtonData(Label(cancelButtonText, CoreLocalizationKeys.GenericCancel), cancelButtonClick)));
    }

    public static void ShowInternetConnectionError() => throw new NotImplementedException("Not implemented!");

    public static void ShowIapPurchasingError() => throw new NotImplementedException("Not implemented!");

    public static WindowData CreateWindowData(
        string caption, string description, string link, Action? linkClick, DataType type, params ButtonData[] buttons) =>
        new(caption, description, link, linkClick, type, buttons);

    public static WindowData CreateWindowData(string caption, DataType type, params ButtonData[] buttons) =>
        new(caption, "", "", null, type, buttons);

    public static ButtonData CreateButtonData(string text, Action? onClick) => new(text, onClick);

    public static UIMessageBoxContext AddAndShowData(WindowData data)
    {
        // A window that is open stays, and one that is about to close comes back.
        var box = CoreHub.ContextManager.Activate<UIMessageBoxContext>();
        box.SetSortingOrder(Order);
        if (box._isPreloaded)
            box.StayVisible();
        box.AddWindowData(data);
        box.ApplyWindowData(data);
        return box;
    }

    static string Label(string? text, string usualKey) => string.IsNullOrEmpty(text) ? LocalizationKeys.Localize(usualKey) : text;

    public void AcceptButtonClickHandler() => Answer(0, "UIGenericWindowContext -> Abnormal closing via Accept!");

    /// <summary>Answers a question with no, or closes a message.</summary>
    public void CancelButtonClickHandler() => Cancel();

    [GameHotkey(InputActionType.NavBack)]
    public void TryGoBack() => Cancel();

    public void LinkClickHandler()
    {
        if (GetLastWindowData() is { } data)
            data.LinkClick.TryCatchCall();
        else
            CloseAbnormally("UIGenericWindowContext -> Abnormal closing via Link!");
    }

    void Cancel() => Answer(1, null);

    void Answer(int button, string? warning)
    {
        if (GetLastWindowData() is { } data)
            ShowNextWindowOrClose(data, GetButtonData(data, button));
        else
            CloseAbnormally(warning);
    }

    void CloseAbnormally(string? warning)
    {
        if (warning != null)
            Prod.LogWarning(warning, this);
        Close();
    }

    void ShowNextWindowOrClose(WindowData data, ButtonData? button)
    {
        // The answer may lead to the next question.
        button?.OnClick.TryCatchCall();
        _windowsData.Remove(data);
        if (GetLastWindowData() is { } next)
            ApplyWindowData(next);
        else
            Close();
    }

    void Close()
    {
        _windowsData.Clear();
        SetOwnFlags(Flags & ~ContextFlags.KeepVisible);
        Deactivate<UIMessageBoxContext>();
    }

    void AddWindowData(WindowData data) => _windowsData.Add(data);

    void ApplyWindowData(WindowData data)
    {
        Prod.Log($"UIGenericWindowContext -> Showing dialog: {data.Caption} | {data.Description}");
        _captionText.Value = data.Caption;
        _description.Value = data.Description;
        _linkText.Value = data.LinkText;
        _dataType.Value = (int)data.Type;
        _acceptButtonText.Value = GetButtonData(data, 0)?.Text ?? "";
        if (data.Type == DataType.YesNo)
            _cancelButtonText.Value = GetButtonData(data, 1)?.Text ?? "";
    }

    static ButtonData? GetButtonData(WindowData data, int index) => index >= 0 && index < data.Buttons.Length ? data.Buttons[index] : null;

    WindowData? GetLastWindowData() => _windowsData.Count > 0 ? _windowsData[^1] : null;

    protected override void OnPreload()
    {
        base.OnPreload();
        _isPreloaded = true;
        StayVisible();
    }

    /// <summary>Keeps the window open when the state changes.</summary>
    void StayVisible() => SetOwnFlags(Flags | ContextFlags.KeepVisible);

    /// <summary>Answers all questions with no when somebody else closes the window.</summary>
    protected override void OnPlayHide()
    {
        base.OnPlayHide();
        InvokeAllCancelActions();
    }

    /// <summary>Answers all questions with no when the window is unloaded, because somebody may wait for an answer.</summary>
    protected override void OnDestroy()
    {
        if (CoreHub.Core.IsAlive() && !CoreHub.IsQuitting)
            InvokeAllCancelActions();
        base.OnDestroy();
    }

    void InvokeAllCancelActions()
    {
        var unanswered = _windowsData.ToArray();
        _windowsData.Clear();
        // The button that says no is always the last one: the second of a question, and the only one of a message.
        foreach (var data in unanswered)
            GetButtonData(data, (int)data.Type)?.OnClick.TryCatchCall();
    }
}
