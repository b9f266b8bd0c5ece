using Moxaris.Components.Social.Model;
using Moxaris.Engine.Resources;
using Moxaris.Social;
using Moxaris.Stage;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Components.Widgets;

/// <summary>Which buttons the navigation bar has, by name.</summary>
public sealed class NavBarConfiguration : DataAsset
{
    public List<Config> configurations = [];

    public sealed class Config
    {
        public string Name = "";
        public bool SceneCreatorScreen;
        public bool TemplateSelectionScreen;
        public bool SettingsScreen;
        public bool NewLookScreen;
        public bool MyMoxariScreen;
        public bool SocialFeedsScreen;
        public bool BrowseLooksScreen;
        public bool MyProfileScreenLeft;
        public bool NewLooksSocialCTAScreen;
        public bool MyProfileScreen;
        public bool ActivityScreen;
        public bool MyClosetScreen;
    }
}

/// <summary>The row of the app's main places. Its configuration says once which of them it offers.</summary>
public sealed class NavBar : Component
{
    private const string ConfigurationAsset = "NavBarConfiguration";

    /// <summary>In the order in which the buttons enter the bar. A later one takes over the selection of the same screen.</summary>
    private static readonly Place[] places =
    [
        new(0, config => config.SceneCreatorScreen, ScreenName.SceneCreatorScreen, IsFelt: false),
        new(1, config => config.TemplateSelectionScreen, ScreenName.CustomTemplateSelectionScreen, TransitionType.None, IsFelt: false),
        new(2, config => config.SettingsScreen, ScreenName.SettingsScreen, IsFelt: false),
        new(4, config => config.NewLookScreen, ScreenName.NewLookScreen, SelectedOn: ScreenName.SetUpMyMoxariScreen),
        new(5, config => config.MyMoxariScreen, ScreenName.SetUpMyMoxariScreen, IsFelt: false),
        new(6, config => config.SocialFeedsScreen, ScreenName.SocialFeedsScreen),
        new(6, config => config.BrowseLooksScreen, ScreenName.SocialFeedsScreen, SelectedOn: ScreenName.SetUpMyMoxariScreen),
        new(7, config => config.NewLooksSocialCTAScreen, ScreenName.NewLookScreen),
        new(8, config => config.MyProfileScreen, ScreenName.MyProfileScreen),
        new(9, config => config.MyClosetScreen, ScreenName.MyClosetScreen),
        new(10, config => config.ActivityScreen, ScreenName.ActivityScreen),
        new(11, config => config.MyProfileScreenLeft, ScreenName.MyProfileScreen),
    ];

    /// <summary>Holds all buttons at first, each in its slot, and later those of the configuration.</summary>
    [Authored] public ScrollableToggleBar _toggleBar = null!;

    private readonly Dictionary<string, int> buttonIndexByScreenName = [];
    private MoxarisButton[]? slots;
    private Task<bool>? setUp;
    private Place? wanted;

    public List<MoxarisButton> FilteredButtons { get; set; } = [];

    public bool HasSettingsButton => FilteredButtons.Exists(button => button is SettingsButton);

    public bool BlockInput
    {
        get => _toggleBar.BlockInput;
        set => _toggleBar.BlockInput = value;
    }

    /// <summary>A button of the bar: what switches it on, where it leads, and on which screen it is the selected one.</summary>
    private sealed record Place(
        int Slot, Func<NavBarConfiguration.Config, bool> IsOn, string Opens,
        TransitionType Transition = TransitionType.Fade, bool IsFelt = true, string? SelectedOn = null);

    public void Show(string screenName) => ShowAndSelect(screenName).Forget();

    public void Hide() => _toggleBar.Hide();

    /// <summary>Done once; tried again with the next show when there was no configuration.</summary>
    public async Task InitButtonActions()
    {
        if (!await (setUp ??= SetUp())) setUp = null;
    }

    /// <summary>Of the button that stands for the screen.</summary>
    public int? IndexOf(string screenName) => buttonIndexByScreenName.TryGetValue(screenName, out var index) ? index : null;

    /// <summary>A screen without a button belongs to the place from which one came.</summary>
    public void SetSelectorPosition(string screenName) => _toggleBar.SetSelected(IndexOf(screenName) ?? _toggleBar.LastSelectedIndex);

    public void SetNotificationIcon() => MarkFreshActivity().Forget();

    public void SetIconToSettingsButton(Sprite? avatarIcon) =>
        FilteredButtons.OfType<SettingsButton>().FirstOrDefault()?.SetNewAvatarIcon(avatarIcon);

    protected override void OnStart() => Node.MoveLast();

    private async Task ShowAndSelect(string screenName)
    {
        _toggleBar.Show();
        await InitButtonActions();
        await Waits.Frames(2);
        if (this.IsAlive()) SetSelectorPosition(screenName);
    }

    private async Task<bool> SetUp()
    {
        if (slots == null)
        {
            slots = [.. _toggleBar.Buttons];
            foreach (var place in places.DistinctBy(place => place.Slot)) slots[place.Slot].onClick.Add(() => Open(place).Forget());
        }
        foreach (var button in slots) button.Node.IsActive = false;
        FilteredButtons = [];
        var name = FeatureManager.IsOn(TavrelFeatureFlags.SocialM1Improvements) ? "Social M1 Improvements" : "Social M1";
        if (BuiltInResources.Load<NavBarConfiguration>(ConfigurationAsset)?.configurations.Find(config => config.Name == name) is not { } configuration)
        {
            CrashReporter.LogError("NavBar: config not found");
            return false;
        }
        foreach (var place in places.Where(place => place.IsOn(configuration)))
        {
            buttonIndexByScreenName[place.SelectedOn ?? place.Opens] = FilteredButtons.Count;
            FilteredButtons.Add(slots[place.Slot]);
            slots[place.Slot].Node.IsActive = true;
        }
        await _toggleBar.SetButtons(FilteredButtons);
        return true;
    }

    private async Task Open(Place place)
    {
        if (place.IsFelt) ServiceManager.TryGet<HapticsController>(this)?.FireHapticsEvent(HapticsEvent.NavBarButton);
        if (ServiceManager.TryGet<IScreenService>(this) is not { } screens) return;
        wanted = place;
        // Of those pressed while screens change, the last one counts.
        if (screens.IsInTransition) await Waits.Until(() => !screens.IsInTransition, Lifetime);
        if (wanted != place) return;
        var opens = place.Opens == ScreenName.SceneCreatorScreen
            ? new SceneNotificationHelper(ServiceManager.Need<MoxarisAppStateManager>()).WayHome : place.Opens;
        if (screens.CurrentScreenId == opens) (screens.GetScreen(opens) as Screen)?.Behaviour?.OnChosenAgain();
        else await screens.TransitionTo(opens, place.Transition);
    }

    private async Task MarkFreshActivity()
    {
        if (_toggleBar.Buttons.OfType<TheamedButtonWithRedDot>().FirstOrDefault() is not { } button) return;
        if (ServiceManager.TryGet<ISocialUserService>(this) is not { } social) return;
        var hasNews = await social.HasFreshMessage(IActivityData.ActivityItemType.None);
        if (!button.IsAlive()) return;
        // Whoever has the list before them knows of it.
        if (ServiceManager.TryGet<IScreenService>(this)?.CurrentScreenId == ScreenName.ActivityScreen) button.HideRedDot();
        else if (hasNews) button.ShowRedDot();
    }
}
