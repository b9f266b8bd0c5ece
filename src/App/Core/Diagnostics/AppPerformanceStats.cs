/*
 * Times named steps against the shared clock: a start is noted under the step's name, and the stop
 * turns it into a duration that can be read back. Steps with different names may overlap, while
 * one name can have one running measurement at a time.
 */
namespace Moxaris.Developer.Tools;

/// <summary>How long the steps of the start take. Developers see them all on a page, in the order of these names.</summary>
public sealed class AppPerformanceStats
{
    public const string AutoLoggedAppLoading = "AutoLoggedAppLoading";
    /// <summary>
    /// The bold tags belong to the key, so starting, stopping and reading must use the same
    /// constant.
    /// </summary>
    public const string StartupTillLogin = "<b>Stage</b>: StartupTillLogin";
    public const string LoginTasks = "LoginTasks";
    public const string PostLoginToPreload = "<b>Stage</b>: PostLoginToPreload";
    public const string PreloadStage = "<b>Stage:</b> Preload";
    public const string InitializeServices = "Initialize Services";
    public const string SwitchToNextScreen = "SwitchToNextScreen";
    public const string AutoLogin = "AutoLogin";
    public const string WardrobeLoading = "WardrobeLoading";
    public const string BodyDeformVectorsLoading = "BodyDeformVectorsLoading";
    public const string UgcTemplatesLoading = "TemplatesLoading";
    public const string AbTestingServiceInitialization = "AbTestingServiceInitialization";
    public const string CatalogLoading = "CatalogLoading";
    public const string ColorPresetsLoading = "ColorPresetsLoading";
    public const string FaceBlendShapesLoading = "FaceBlendshapesLoading";
    public const string MakeupPresetsLoadingTime = "MakeupPresetsLoadingTime";
    public const string TattooPresetsLoadingTime = "TattooPresetsLoadingTime";
    public const string AvatarSetBodyFromDeformVectors = "Avatar Bodytype from deform vectors Loading";
    public const string AvatarLoadOutfitContainers = "Avatar Load Outfit";
    public const string AvatarProcessOutfitContainers = "Avatar Process Outfit";

    /// <summary>
    /// A name stands in begun while its step runs; its result stays until a later stop replaces it
    /// or ClearAll empties both.
    /// </summary>
    private readonly Dictionary<string, TimeSpan> begun = [], results = [];

    /// <summary>
    /// A second start replaces the first: begun at 2 s and again at 5 s, a stop at 9 s gives 4 s.
    /// </summary>
    public void StartMeasurement(string name) => begun[name] = Clock.Elapsed;

    public void StopMeasurement(string name)
    {
        // Removing the start makes a second stop do nothing, so it can't overwrite the result.
        if (begun.Remove(name, out var start)) results[name] = Clock.Elapsed - start;
    }

    /// <summary>
    /// A result from an earlier run of the step remains.
    /// </summary>
    public void CancelMeasurement(string name) => begun.Remove(name);

    public bool TryGetResult(string name, out TimeSpan duration) => results.TryGetValue(name, out duration);

    public void ClearAll()
    {
        begun.Clear();
        results.Clear();
    }
}
