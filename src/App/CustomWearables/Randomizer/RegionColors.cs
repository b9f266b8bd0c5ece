namespace Moxaris.CustomWearables.Randomizer;

/// <summary>A colour for each region. Regions beyond the fourth have none.</summary>
public record struct RegionColors(Color Color1, Color Color2, Color Color3, Color Color4)
{
    /// <param name="index">From 0 on.</param>
    public Color this[int index]
    {
        readonly get => index switch { 0 => Color1, 1 => Color2, 2 => Color3, 3 => Color4, _ => default };
        set
        {
            switch (index)
            {
                case 0: Color1 = value; break;
                case 1: Color2 = value; break;
                case 2: Color3 = value; break;
                case 3: Color4 = value; break;
            }
        }
    }
}
