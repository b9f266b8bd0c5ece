namespace Moxaris.Components.DataRepositoryFramework;

/// <summary>
/// A keyed store of records. A record's id comes from the record itself. Creating stores new records and may give
/// them ids; updating stores them under the ids that they have.
/// </summary>
public interface IDataRepository<T>
{
    Task<int> GetCountAsync();

    Task<List<string>> GetIdsAsync();

    Task<List<T>> GetAllAsync();

    /// <summary>The record, or none.</summary>
    Task<T?> GetByIdAsync(string id);

    Task<T?> CreateAsync(T createdDataRecord);

    Task<List<T>?> BatchCreateAsync(List<T> recordsData);

    Task<T?> UpdateAsync(T updatedDataRecord);

    Task<List<T>?> BatchUpdateAsync(List<T> updatedRecords);

    Task<bool> DeleteAsync(string id);

    Task<bool> BatchDeleteAsync(List<string> ids);

    Task<bool> DeleteAllAsync();
}

/// <summary>What went wrong in a repository.</summary>
public class DataRepositoryException : Exception
{
    public DataRepositoryException() { }

    public DataRepositoryException(string message) : base(message) { }

    public DataRepositoryException(string message, Exception inner) : base(message, inner) { }
}
