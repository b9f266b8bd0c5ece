/*
 * Turns events of the app into haptics. The controller holds a profile, which indexes its list of
 * mappings in a dictionary; FireHapticsEvent looks the event up there and hands the name of the
 * type to Haptics. OnCreated puts an empty profile where none is set, since FireHapticsEvent and
 * OnStart need one.
 */
using Moxaris.Engine.Device;

namespace Moxaris.Utils;

/// <summary>
/// Haptics.Play gets these names as text, so renaming one changes what is played.
/// </summary>
public enum HapticsType { Warning, Failure, Success, Light, Medium, Heavy, Default, Vibrate, Selection }

/// <summary>What happens in the app that one can feel.</summary>
public enum HapticsEvent { NavBarButton }

public readonly record struct HapticsEventMapping(HapticsEvent Event, HapticsType HapticType);

/// <summary>How the app feels.</summary>
public sealed class HapticsProfile : DataAsset
{
    public bool HapticsEnabled = true;

    /// <summary>For events that have none of their own.</summary>
    public HapticsType DefaultHaptics = HapticsType.Default;
    public List<HapticsEventMapping> _eventMappings = [];

    private Dictionary<HapticsEvent, HapticsType>? mappedEvents;

    /// <exception cref="InvalidOperationException">An event is mapped twice; its first mapping holds.</exception>
    public void InitialiseMappedEvents()
    {
        // Assigned before the loop, so when a duplicate throws, the mappings before it stay in
        // use, and events mapped only behind it get the default.
        mappedEvents = [];
        foreach (var mapping in _eventMappings)
            if (!mappedEvents.TryAdd(mapping.Event, mapping.HapticType))
                throw new InvalidOperationException($"The following haptics event mapping is duplicated in the current profile: {mapping.Event}");
    }

    public HapticsType GetMappedHapticsType(HapticsEvent ev)
    {
        // The Profile setter doesn't index, so a profile set there is indexed at its first event.
        // Later changes to the list need another InitialiseMappedEvents.
        if (mappedEvents == null) InitialiseMappedEvents();
        return mappedEvents!.GetValueOrDefault(ev, DefaultHaptics);
    }
}

/// <summary>Plays what the current profile says for each event.</summary>
public sealed class HapticsController : Component
{
    [Authored] private HapticsProfile? profile;

    public HapticsProfile? Profile
    {
        get => profile;
        set
        {
            if (!value.IsAlive())
            {
                CrashReporter.LogError("Tried to set a null haptics profile. Keeping the previous profile.");
                return;
            }
            profile = value;
            // The switch is shared through Haptics, so a new profile overrides an earlier
            // SetHapticsOn.
            SetHapticsOn(value.HapticsEnabled);
        }
    }

    public void FireHapticsEvent(HapticsEvent ev) => Haptics.Play(profile!.GetMappedHapticsType(ev).ToString());

    public void SetHapticsOn(bool on) => Haptics.IsOn = on;

    protected override void OnCreated()
    {
        profile ??= new();
        ServiceManager.RegisterSelf(this);
        profile.InitialiseMappedEvents();
    }

    protected override void OnStart() => SetHapticsOn(profile!.HapticsEnabled);
}
