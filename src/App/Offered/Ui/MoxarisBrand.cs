namespace Moxaris.UI;

public static class MoxarisBrand
{
    public static class Colors
    {
        public static readonly Color DarkBackground = new(0.0941f, 0.0862f, 0.0901f);
    }
}
