using Moxaris.Engine.Resources;
using Moxaris.Engine.Text;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;

namespace Moxaris.UI;

/// <summary>Which template a popup is made of.</summary>
public enum PopupLayout { SingleButton = 0, DualButton = 1, Custom = 2 }

/// <summary>The popups that the app keeps ready.</summary>
public enum PopupType { SaveAndExit = 0, Notification = 1, ConnectionLost = 2 }

/// <summary>What a popup says. The labels are those of its buttons, in order.</summary>
public sealed record PopupConfig(PopupLayout PopupLayout, string Header, string Content, Sprite? TopImage, List<string> ButtonLabels, bool HasCloseButton);

public sealed class ScriptablePopupConfig(PopupType popupType, PopupConfig popupConfig) : DataAsset
{
    public PopupType PopupType => popupType;

    public PopupConfig PopupConfig => popupConfig;
}

/// <summary>Popups over everything else, stacked. The buttons of the topmost one close it.</summary>
public interface IPopupSystem
{
    /// <summary>The actions belong to the buttons, in order; a button without one only closes.</summary>
    /// <param name="over">Takes the popup away unanswered, as when people leave the screen that asks.</param>
    void Show(PopupConfig? config, IReadOnlyList<Action>? actions = null, CancellationToken over = default);

    void Show(PopupType type, IReadOnlyList<Action>? actions = null);

    void HideLatest();

    void HideAll();

    PopupConfig? GetPersistentConfigByType(PopupType type);
}

public interface IPopupBuilder
{
    PopupConfigMapper? CreatePopup(PopupConfig config);

    void SetConfigValues(PopupConfigMapper mapper, PopupConfig config, Action closeAction, IReadOnlyList<Action>? actions);
}

public sealed class PopupBuilder(Node canvas) : IPopupBuilder
{
    public const string PopupsPath = "Popups/";
    public const string PopupsPrefix = "Popup";
    public const string DarkSuffix = "Dark";

    public PopupConfigMapper? CreatePopup(PopupConfig config)
    {
        var suffix = ThingSelectionThemeManager.Instance is { IsDark: true } ? DarkSuffix : "";
        if (BuiltInResources.Load<Node>(PopupsPath + PopupsPrefix + config.PopupLayout + suffix) is not { } template) return null;
        var popup = template.Copy(canvas, name: template.Name);
        if (popup.Get<PopupConfigMapper>() is { } mapper) return mapper;
        popup.DestroyImmediate();
        return null;
    }

    public void SetConfigValues(PopupConfigMapper mapper, PopupConfig config, Action closeAction, IReadOnlyList<Action>? actions) =>
        mapper.Setup(config, closeAction, actions);
}

/// <summary>Brings what a popup says into its template.</summary>
public sealed class PopupConfigMapper : Component
{
    [Authored] public PopupLayout _popupLayout;
    [Authored] public Text _header = null!;
    [Authored] public Text _content = null!;
    [Authored] public Image _topImage = null!;
    [Authored] public Graphic _backgroundBlocker = null!;
    [Authored] public MoxarisButton _closeButton = null!;
    [Authored] public List<OutlineButton> _actionButtons = [];

    public void Setup(PopupConfig? config, Action closeAction, IReadOnlyList<Action>? actions)
    {
        if (config == null) return;
        (_header.Content, _content.Content, _topImage.Sprite) = (config.Header, config.Content, config.TopImage);
        _topImage.Node.IsActive = config.TopImage != null;
        ClearListeners();
        // Without any other way out, the buttons close it.
        var closes = actions != null || !config.HasCloseButton;
        for (var i = 0; i < _actionButtons.Count; i++)
        {
            var button = _actionButtons[i];
            if (i < config.ButtonLabels.Count) button.Node.GetBelow<Text>(includeInactive: true)!.Content = config.ButtonLabels[i];
            else button.Node.IsActive = false;
            if (actions != null && i < actions.Count) button.onClick.Add(actions[i]);
            if (closes) button.onClick.Add(closeAction);
        }
        _closeButton.Node.IsActive = config.HasCloseButton;
        if (config.HasCloseButton) _closeButton.onClick.Add(closeAction);
    }

    public void ClearListeners()
    {
        foreach (var button in _actionButtons) button.onClick.RemoveAll();
        _closeButton.onClick.RemoveAll();
    }

    public bool IsOfLayout(PopupLayout layout) => _popupLayout == layout;

    public void ActivateBackgroundBlocker(bool active) => _backgroundBlocker.Node.IsActive = active;
}

/// <inheritdoc cref="IPopupSystem"/>
public sealed class PopupSystem(Node popupCanvas, IEnumerable<ScriptablePopupConfig> persistentConfigs) : IPopupSystem
{
    private readonly Dictionary<PopupType, ScriptablePopupConfig> configsByType =
        persistentConfigs.ToDictionaryGraceful(config => config.PopupType, config => config);

    private readonly IPopupBuilder builder = new PopupBuilder(popupCanvas);

    /// <summary>The lowest first.</summary>
    private readonly List<PopupConfigMapper> popupsList = [];

    public void Show(PopupConfig? config, IReadOnlyList<Action>? actions = null, CancellationToken over = default)
    {
        if (config == null || builder.CreatePopup(config) is not { } popup) return;
        builder.SetConfigValues(popup, config, () => DestroyPopup(popup), actions);
        popupsList.Add(popup);
        UpdatePopupLayering();
        over.Register(() => DestroyPopup(popup));
    }

    public void Show(PopupType type, IReadOnlyList<Action>? actions = null) => Show(GetPersistentConfigByType(type), actions);

    public void HideLatest()
    {
        UpdatePopupLayering();
        if (popupsList.Count > 0) DestroyPopup(popupsList[^1]);
    }

    public void HideAll()
    {
        foreach (var popup in popupsList.ToArray()) DestroyPopup(popup);
    }

    public PopupConfig? GetPersistentConfigByType(PopupType type) =>
        configsByType.TryGetValue(type, out var config) ? config.PopupConfig with { } : null;

    private void DestroyPopup(PopupConfigMapper popup)
    {
        popupsList.Remove(popup);
        if (popup.IsAlive())
        {
            popup.ClearListeners();
            popup.Node.Destroy();
        }
        UpdatePopupLayering();
    }

    // Popups that others destroyed count no more.
    private void UpdatePopupLayering()
    {
        popupsList.RemoveAll(popup => !popup.IsAlive());
        for (var i = 0; i < popupsList.Count; i++)
        {
            var popup = popupsList[i];
            popup.Get<Canvas>()!.SortingOrder = i + 1;
            popup.ActivateBackgroundBlocker(i == popupsList.Count - 1);
        }
    }
}
