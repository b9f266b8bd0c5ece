namespace Moxaris.ContentBuilder.Body;

public static class Soft
{
    /// <summary>0 before the first place, 1 after the second, and a soft step between. The second may lie below the first.</summary>
    public static float Step(float from, float to, float value)
    {
        var share = Math.Clamp((value - from) / (to - from), 0, 1);
        return share * share * (3 - 2 * share);
    }
}
