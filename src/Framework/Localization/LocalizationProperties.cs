using Binding;
using Binding.Base;
using Engine;

namespace SVCore;

/// <summary>A text of a view model that follows the player's language.</summary>
public class LocalizedStringProperty(LocalizedString startValue = default) : Property<LocalizedString>(startValue);

/// <summary>Tells view models that another language was chosen.</summary>
public class LocaleChangedCommandProperty : CommandProperty<Locale>;
