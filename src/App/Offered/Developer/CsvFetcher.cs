/*
 * Downloads one sheet of a spreadsheet as CSV and turns it into rows of fields. GetCsv sends the
 * request, has Parse split the text, and then trims and sorts the rows as its flags ask. Parse
 * keeps a blank line as a row with one empty field, so dropping those is left to GetCsv.
 */
using Moxaris.Api.Web;
using Moxaris.Apps;

namespace Moxaris.Developer.Tools;

/// <summary>Reads sheets of spreadsheets that are kept on the web.</summary>
public static class CsvFetcher
{
    /// <returns>The fields of each row.</returns>
    /// <exception cref="InvalidOperationException">The sheet could not be had.</exception>
    public static async Task<List<string[]>> GetCsv(string docId, string sheetId,
        bool removeFirstRow = false, bool orderByFirstColumn = false, bool removeEmptyRows = false)
    {
        var request = new WebRequest(
            $"{AppSettings.Spreadsheets}/spreadsheets/d/{Uri.EscapeDataString(docId)}/export?format=csv&gid={Uri.EscapeDataString(sheetId)}");
        await request.Send();
        if (request.Result != WebRequestResult.Success) throw new InvalidOperationException("Error downloading CSV: " + request.Error);
        var rows = Parse(request.Text);
        // Goes before the sorting, while the heading is still at index 0.
        if (removeFirstRow) rows.RemoveAt(0);
        // The first field alone decides, so a row such as ",x" is dropped too.
        if (removeEmptyRows) rows.RemoveAll(row => string.IsNullOrEmpty(row.FirstOrDefault()));
        // Compares texts, so "10" comes before "9". Rows with the same first field keep their
        // order.
        return orderByFirstColumn ? [.. rows.OrderBy(row => row.FirstOrDefault())] : rows;
    }

    /// <summary>Fields in quotes may hold commas, line ends, and quotes written twice.</summary>
    internal static List<string[]> Parse(string text)
    {
        var (rows, row, field, isQuoted) = (new List<string[]>(), new List<string>(), new System.Text.StringBuilder(), false);
        for (var i = 0; i < text.Length; i++)
        {
            var character = text[i];
            // Adds one quote and steps onto the second, which the loop then passes. So "say
            // ""hi""" in the sheet becomes say "hi", and only the last quote closes the field.
            if (isQuoted && character == '"' && i + 1 < text.Length && text[i + 1] == '"') field.Append(text[i++]);
            else if (character == '"') isQuoted = !isQuoted;
            else if (isQuoted || character is not (',' or '\n' or '\r')) field.Append(character);
            else if (character == ',') EndField();
            else if (character == '\n') EndRow();
        }
        // Text that doesn't end with a line end still has its last row open. After a line end both
        // are empty, and no extra row comes of it.
        if (field.Length > 0 || row.Count > 0) EndRow();
        return rows;

        void EndField()
        {
            row.Add(field.ToString());
            field.Clear();
        }

        void EndRow()
        {
            EndField();
            rows.Add([.. row]);
            row.Clear();
        }
    }
}
