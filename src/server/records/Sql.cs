using System.Diagnostics.CodeAnalysis;
using Microsoft.Data.Sqlite;

namespace Lanternloft.Server;

/// <summary>Runs statements, each prepared once. Their texts are constants, in which $1, $2, ... stand for the values.</summary>
sealed class Sql : IDisposable
{
    readonly SqliteConnection _connection;
    readonly Dictionary<string, SqliteCommand> _prepared = [];

    public Sql(string path)
    {
        _connection = new(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        _connection.Open();
    }

    /// <summary>Runs a schema. Nothing from outside may be part of it.</summary>
    public int Define(string schema) => Bind(schema, []).ExecuteNonQuery();

    /// <returns>How many rows changed.</returns>
    public int Run([ConstantExpected] string text, params object[] values) => Bind(text, values).ExecuteNonQuery();

    /// <returns>The first column of the first row; null without one.</returns>
    public long? Number([ConstantExpected] string text, params object[] values) => Bind(text, values).ExecuteScalar() as long?;

    /// <returns>The first row; null without one.</returns>
    public T? Row<T>([ConstantExpected] string text, Func<SqliteDataReader, T> read, params object[] values) where T : struct
    {
        using SqliteDataReader rows = Bind(text, values).ExecuteReader();
        return rows.Read() ? read(rows) : null;
    }

    public List<T> Rows<T>([ConstantExpected] string text, Func<SqliteDataReader, T> read, params object[] values)
    {
        using SqliteDataReader rows = Bind(text, values).ExecuteReader();
        List<T> all = [];
        while (rows.Read()) all.Add(read(rows));
        return all;
    }

    /// <summary>Rolls back, unless an error such as a full disk has done so already.</summary>
    public void Abandon()
    {
        if (SQLitePCL.raw.sqlite3_get_autocommit(_connection.Handle) == 0) Run("ROLLBACK");
    }

    public void Dispose()
    {
        foreach (SqliteCommand command in _prepared.Values) command.Dispose();
        _connection.Dispose();
    }

    SqliteCommand Bind(string text, object[] values)
    {
        if (!_prepared.TryGetValue(text, out SqliteCommand? command)) _prepared[text] = command = new(text, _connection);

        command.Parameters.Clear();
        for (int i = 0; i < values.Length; i++) command.Parameters.AddWithValue($"${i + 1}", values[i]);
        return command;
    }
}
