using Moxaris.Apps;
using Moxaris.Characters;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Engine.Assets;
using Moxaris.Looks;

namespace Moxaris.Core;

/// <summary>What lives as long as the process and so outlives a reload of the app.</summary>
public static class ProcessStatics
{
    /// <summary>Forgets all of it, as if the process had just begun.</summary>
    public static void Reset()
    {
        SingleRealtimeLook.Reset();
        ServiceManager.Dispose();
        MoxarisSceneContext.CleanupContext();
        SpawnPersistentObjects.Reset();
        UI.AssetLabelDebugging.Reset();
        CrashReporter.Reset();
        AnalyticsReporter.Reset();
        CustomInstrumentationManager.Reset();
        EventBusSingleton.Reset();
        FirebaseInitializer.Reset();
        FeatureManager.Reset();
        StatsigABTestingService.Reset();
        CloudSaveApiDataRepository.Reset();
        AssetCatalogs.Clear();
        UI.Scroller.OptimizedScrollerFactory.Reset();
        UI.Widgets.Breadcrumbs.Reset();
        Moxaris.Stage.SceneRuntimeDataProviderFromCms.Reset();
        CameraFocusStateMachine.ChangeState(CameraFocusState.CompleteAvatarFocus);
        OperationQueue.Reset();
        OperationQueueRuntime.Reset();
        LiveHandles.Reset();
    }
}
