using System.Text;

namespace Lanternloft.Devtools;

/// <summary>What the test hub is told of an operation.</summary>
readonly record struct RelayAnswer(byte[] Body, string ContentType)
{
    public static RelayAnswer Of<T>(T result) => Json(new Result<T> { result = result });

    public static RelayAnswer Fail(string code, string detail) => Json(new Error { error = code, detail = detail });

    static RelayAnswer Json<T>(T record) => new(Encoding.UTF8.GetBytes(PlainJson.Write(record)), "application/json");

    public sealed class Result<T>
    {
        public required T result;
    }

    public sealed class Error
    {
        public string error = "", detail = "";
    }
}
