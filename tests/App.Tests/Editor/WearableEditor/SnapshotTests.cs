using Moxaris.CustomWearables.Model;
using Moxaris.Utils.UndoRedo;

namespace Moxaris.App.Tests.Editor.WearableEditor;

public sealed class SnapshotTests
{
    /// <summary>Against a list of everything that was done, for so long that any snapshot lost or used twice shows.</summary>
    [Fact]
    public void Undo_and_redo_lead_through_the_last_15_states_whatever_came_before()
    {
        const int Size = 15;
        var history = new UndoRedoServicesStyle(Size);
        (bool Redo, bool Undo) allowed = default;
        history.SetRedoAllowed += value => allowed.Redo = value;
        history.SetUndoAllowed += value => allowed.Undo = value;
        var (known, at, random, edited) = (new List<float>(), 0, new Random(24), new Style());
        for (var i = 0; i < 3000; i++)
        {
            var step = random.Next(20);
            if (step == 0 || i == 0)
            {
                history.ClearHistory();
                known.Clear();
                Save(i);
            }
            else if (step < 9) Save(i);
            else if (step < 15) Assert.Equal(at > 0 ? known[--at] : null, history.Undo()?.SurfaceScale);
            else Assert.Equal(at < known.Count - 1 ? known[++at] : null, history.Redo()?.SurfaceScale);
            Assert.Equal((at < known.Count - 1, at > 0), allowed);
        }

        void Save(int value)
        {
            edited.SurfaceScale = value;
            history.SaveUserHistory(edited);
            if (known.Count > 0) known.RemoveRange(at + 1, known.Count - at - 1);
            known.Add(value);
            if (known.Count > Size) known.RemoveAt(0);
            at = known.Count - 1;
        }
    }
}
