using Google.FlatBuffers;

namespace Lanternloft.State;

/// <summary>Something that is saved as one FlatBuffers struct.</summary>
public interface IFlattable
{
    /// <returns>The struct's offset in the builder.</returns>
    int Flat(FlatBufferBuilder b);
}
