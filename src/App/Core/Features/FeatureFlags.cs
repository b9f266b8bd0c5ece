/*
 * Declares feature flags as string constants and makes them searchable by reflection. The static
 * constructor of FeatureFlagsHelper runs once, before the helper is first used, and scans its
 * assembly for marked classes in ascending order. Each public string constant goes into two lists
 * and two maps, so a new constant in a marked class needs no further registration. The lists keep
 * duplicates, while the maps keep the last entry.
 */
using System.Reflection;

namespace Moxaris.Core;

/// <summary>Marks a class whose constants are feature flags. Lower orders are listed first.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class FeatureFlagsContainerAttribute(int order) : Attribute
{
    /// <summary>
    /// Also decides who wins a clash: -1000 comes before -1, so the app's flags overwrite the
    /// shared ones in the maps.
    /// </summary>
    public int Order => order;
}

/// <summary>Flags of the shared components.</summary>
[FeatureFlagsContainer(-1000)]
public static class SharedFeatureFlags
{
    /// <summary>
    /// FeatureManager and the remote gate are asked by the text, not by the constant's name.
    /// Changing a text therefore means another flag, while renaming a constant changes only the key
    /// that the helper knows.
    /// </summary>
    public const string NONE = "none";
    public const string BypassAuth = "bypass_auth";
    public const string Dolls = "dolls";
    public const string ForceUpgrade = "force_upgrade";
    public const string AppealHairShader = "appeal_hair_shader";
    public const string CustomHair = "custom_hair";
    public const string CustomSkin = "custom_skin";
    public const string FreeTexturePlacement = "free-texture-placement";
    public const string Dynamics = "dynamics";
    public const string RegionalBodyControl = "regional_body_control";
    public const string GlobalUgcRandomizer = "global_ugc_randomizer";
    public const string SkinBaking = "skin_baking";
    public const string UnlockablesMiniScope = "unlockables_mini_scope";

    // Spelled like this on the server. Links go by the app's own flag of that name.
    public const string DeepLinkService = "deeplink_sevice";
    public const string DynamicContent = "tavrel_dynamic_content";
}

/// <summary>The app's own flags.</summary>
[FeatureFlagsContainer(-1)]
public static class TavrelFeatureFlags
{
    public const string SocialM2 = "social_m2";
    public const string RewardsM1 = "rewards_m1";
    public const string AttributionM1 = "attribution_m1";
    public const string Verification = "verification";
    public const string SocialM4 = "social_m4";
    public const string ThriftingM1 = "thrifting_m1";
    public const string SocialM5 = "social_m5";
    public const string SocialM1Improvements = "social_m1_improvements";
    public const string ToSPopup = "is_tos_popup_enabled";
    public const string Trending = "trending";
    public const string TrendingFiltering = "trending_filtering";
    public const string ForYou = "for_you";
    /// <summary>
    /// Shares its name with a shared flag of another text. GetFlagValue("DeepLinkService") gives
    /// deeplink_service, as this one is entered later, while both texts lead back to the name
    /// DeepLinkService.
    /// </summary>
    public const string DeepLinkService = "deeplink_service";
    public const string BackendBlocking = "backend_blocking";
    public const string LookRating = "look_rating";
    public const string UnlockablesFullScope = "unlockables_full_scope";
    public const string OnboardingGameLoop = "onboarding_gameloop";
    public const string EnabledTrendingOnTheMainFeed = "enable_trending_on_the_main_feed";
    /// <summary>
    /// Shares its text with SharedFeatureFlags.DynamicContent. Both names give
    /// tavrel_dynamic_content, but the text leads back to LoadDynamicContent only.
    /// </summary>
    public const string LoadDynamicContent = "tavrel_dynamic_content";
    public const string ClosetRedesign = "closet_redesign";
    public const string ShowSceneAndPose = "show_scene_and_pose";
    public const string CustomizerRecents = "customizer_recents";
    public const string CustomizerDesigners = "customizer_designers";
}

/// <summary>All flags by name and by text. Where two share one, the later holds.</summary>
public static class FeatureFlagsHelper
{
    /// <summary>
    /// Filled together, so the same index in both lists means the same constant.
    /// </summary>
    private static readonly List<string> cachedFlags = [], cachedKeys = [];
    private static readonly Dictionary<string, string> keyToValueMap = [], valueToKeyMap = [];

    static FeatureFlagsHelper()
    {
        // Searches only the assembly that holds the helper; a marked class in another one isn't
        // found.
        var containers =
            from type in typeof(FeatureFlagsHelper).Assembly.GetTypes()
            let mark = type.GetCustomAttribute<FeatureFlagsContainerAttribute>()
            where mark != null
            orderby mark.Order
            select type;
        foreach (var field in containers.SelectMany(type => type.GetFields(BindingFlags.Public | BindingFlags.Static)))
        {
            // Reflection lists constants among the static fields. IsLiteral leaves out static
            // readonly fields, and the type test leaves out constants that aren't strings.
            if (field is not { IsLiteral: true } || field.GetRawConstantValue() is not string flag) continue;
            cachedKeys.Add(field.Name);
            cachedFlags.Add(flag);
            keyToValueMap[field.Name] = flag;
            valueToKeyMap[flag] = field.Name;
        }
    }

    public static IReadOnlyList<string> AllFlagValues => cachedFlags;

    public static IReadOnlyList<string> AllFlagKeys => cachedKeys;

    /// <summary>
    /// A dictionary throws on a null key, hence the substitute; an unknown key gives null.
    /// </summary>
    public static string? GetFlagValue(string? key) => keyToValueMap.GetValueOrDefault(key ?? "");

    public static string? GetFlagKeyFromValue(string? flagValue) => valueToKeyMap.GetValueOrDefault(flagValue ?? "");
}
