namespace Moxaris.Customization.Designer;

/// <summary>What can be done with the style of an area: keep it, take a kept one, copy its colour. Shared by the steps that offer it.</summary>
public sealed class StyleOptionsMenu;
