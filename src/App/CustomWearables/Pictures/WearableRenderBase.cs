/*
 * Keeps the elements of a design by id and passes animation and measuring on to them. The
 * dictionary may hold more than the present design, so the id set says which ones count. A derived
 * class fills both and can narrow the choice through IsDisplayed, which bounds and the start of
 * animations follow.
 */
using System.Numerics;

namespace Moxaris.CustomWearables.Service;

/// <summary>What all live views of a design have in common: their elements, by id. One that was shown once is kept for the next time.</summary>
public abstract class WearableRenderBase
{
    protected Dictionary<string, IElementRender> ElementRenders { get; } = [];

    /// <summary>Those of the design at present.</summary>
    protected HashSet<string> RenderedElementIds { get; } = [];

    public bool IsAlive { get; protected set; } = true;

    /// <summary>Around nothing, it is empty.</summary>
    public Bounds Bounds => Around(element => element.Bounds);

    public Bounds GetAlignedBounds(Quaternion rotation) => Around(element => element.GetAlignedBounds(rotation));

    public void PlayAnimation(string elementId, ValueAnimation animation)
    {
        if (IsDisplayed(elementId)) ElementRenders.GetValueOrDefault(elementId)?.PlayAnimation(animation);
    }

    /// <summary>
    /// Does not ask what is displayed, so an element hidden since its animation began can still be
    /// stopped.
    /// </summary>
    public void StopAnimation(string elementId) => ElementRenders.GetValueOrDefault(elementId)?.StopAnimation();

    public void PlayRegionAnimation(string elementId, int regionIndex, ValueAnimation animation, bool playAlone)
    {
        if (IsDisplayed(elementId)) ElementRenders.GetValueOrDefault(elementId)?.PlayRegionAnimation(regionIndex, animation, playAlone);
    }

    public void StopRegionAnimation(string elementId, int regionIndex) => ElementRenders.GetValueOrDefault(elementId)?.StopRegionAnimation(regionIndex);

    public void StopAllAnimations()
    {
        foreach (var element in Displayed) element.StopAnimation();
    }

    protected virtual bool IsDisplayed(string elementId) => RenderedElementIds.Contains(elementId);

    private IEnumerable<IElementRender> Displayed => ElementRenders.Where(element => IsDisplayed(element.Key)).Select(element => element.Value);

    /// <summary>
    /// Starts from null rather than from default bounds, which would pull the origin into the
    /// result. The first bounds are taken as they are and the others joined to them.
    /// </summary>
    private Bounds Around(Func<IElementRender, Bounds> of) => Displayed.Select(of).Aggregate((Bounds?)null, (all, next) => all?.Union(next) ?? next) ?? default;
}
