using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Input;

/// <summary>Something that arrow keys change or turn, such as a slider. False leaves the key to what is around it.</summary>
public interface IArrowKeys { bool OnArrow(Vector2 way); }

/// <summary>Can be pressed at times only: else keys pass over it.</summary>
public interface ISometimesPressed { bool CanBePressed { get; } }

/// <summary>Shows a part of what is in it, and can bring another one into sight.</summary>
public interface IReveals { void Reveal(Node part); }

/// <summary>Many things of one kind. Tab goes to one of them, arrows lead to the others.</summary>
public interface IKeyList
{
    /// <summary>Where that comes in the list. Null when one sees it from where it lies, as in rows.</summary>
    int? PlaceOf(Node part) => null;

    /// <summary>Whether Tab enters the list here. Without such a place it is the first thing in sight.</summary>
    bool IsEntrance(Node part) => false;
}

/// <summary>Leads to what begins with the letters that were typed. False when there is nothing like that.</summary>
public interface ITypedSearch { bool Find(string letters); }
