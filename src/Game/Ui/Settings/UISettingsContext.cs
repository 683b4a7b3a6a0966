using System.Linq;
using Binding;
using Engine;
using Game.Background;
using GameModels;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>Lets the player choose how loud the game is, which language it speaks, and whether it fills the screen.</summary>
public sealed class UISettingsContext : ReturningContext
{
    [InjectMark] readonly ScreenModel _screen = null!;
    [InjectMark] readonly SystemModel _settings = null!;
    readonly DropdownListProperty<LanguageElement> _languagesDropdown = new();
    readonly FloatProperty _soundVolume = new(1), _musicVolume = new(1);
    readonly BoolProperty _isFullScreen = new(), _canSaveProgress = new(), _saveProgressReminder = new(), _hasConsentForm = new();
    readonly StringProperty _idText = new("");

    public sealed class LanguageElement(Locale locale) : BaseDropdownElementData(LocalizationKeys.GetLocaleDisplayName(locale))
    {
        public Locale Locale { get; } = locale;
    }

    public void ToggleFullScreen() => _screen.FullScreen.Value = !_screen.FullScreen;

    /// <summary>Lets the player sign in, so that he can go on at another computer.</summary>
    public void OpenSyncProgress()
    {
        if (!IsStatesBusy)
            OpenState<SocialAuthorizationState>();
    }

    /// <summary>Asks again what the game may tell about the player, so that he can think better of it.</summary>
    public void AskForConsent()
    {
        if (!IsStatesBusy)
            ConsentForm.AskAsync().Forget();
    }

    public void OnLanguageSelectorOpen() => TellClick();

    public void OnLanguageSelectorClose() => TellClick();

    static void TellClick()
    {
        CoreHub.SoundController.PlayUISound(UISoundType.DefaultBtn);
        CoreHub.Events.OnButtonClicked.Invoke();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _hasConsentForm.Value = ConsentForm.IsOffered;
        _canSaveProgress.Value = SocialAuthorizationReminderContext.CanSignIn;
        _saveProgressReminder.Value = !SocialAuthorizationReminderContext.IsSignedIn;
        AppServicesHost.Network?.Auth.AccountId.Subscribe(_ => ShowAccount()).AddTo(OnDeactivateDisposables);
        Connect(_soundVolume, _settings.SoundVolume);
        Connect(_musicVolume, _settings.MusicVolume);
        _screen.FullScreen.Subscribe(isFull => _isFullScreen.Value = isFull).AddTo(OnDeactivateDisposables);
        Texts.LocaleChanged += SelectLanguage;
        SelectLanguage(Texts.Selected);
    }

    protected override void OnDeactivate()
    {
        Texts.LocaleChanged -= SelectLanguage;
        _settings.SaveIfDirty();
        _screen.SaveIfDirty();
        base.OnDeactivate();
    }

    void Connect(FloatProperty shown, Property<float> stored)
    {
        shown.Value = stored;
        shown.Subscribe(value => stored.Value = value).AddTo(OnDeactivateDisposables);
    }

    /// <summary>Shows the number of the player's account, which he is asked for when he needs help.</summary>
    void ShowAccount()
    {
        var id = AppServicesHost.Network?.Auth.AccountId.Value;
        _idText.Value = string.IsNullOrEmpty(id) ? "" : LocKeys.UI.WindowSettingsId.Localize(id);
    }

    void SelectLanguage(Locale locale)
    {
        ShowAccount();
        ListLanguages();
        for (var i = 0; i < _languagesDropdown.Count; i++)
            if (_languagesDropdown[i].Locale == locale)
                _languagesDropdown.Selected = i;
    }

    void ListLanguages()
    {
        if (_languagesDropdown.Count > 1)
            return;   // the game learns no language while it runs
        var languages = Texts.Locales.Select(static locale => new LanguageElement(locale)).ToList();
        _languagesDropdown.Set(languages, languages.FindIndex(static language => language.Locale == Texts.Selected));
        _languagesDropdown.OnSelectionChanged += static chosen =>
        {
            if (chosen != null)
                Texts.Select(chosen.Locale.Code);
        };
    }
}
