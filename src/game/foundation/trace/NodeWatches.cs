namespace Lanternloft.Foundation;

/// <summary>The scene objects, named by path, whose place goes into the trace.</summary>
sealed class NodeWatches
{
    public const int MostWatches = 8;

    const int FramesBetweenSearches = 60;

    readonly OrderedDictionary<string, Watch> _watches = [];

    public bool Add(string path)
    {
        if (_watches.ContainsKey(path)) return true;
        if (_watches.Count == MostWatches) return false;

        _watches.Add(path, new Watch(path));
        Trace.SetTopic(Topic.Node, on: true);
        Trace.Event(TraceEvent.Watch, path);
        return true;
    }

    /// <param name="path">Null for all of them.</param>
    public void Remove(string? path, TraceValues values)
    {
        foreach (string watched in _watches.Keys.Where(each => path is null || each == path).ToList())
        {
            _watches.Remove(watched, out Watch? watch);
            Trace.Event(TraceEvent.Watch, $"-{watched}");
            foreach (string key in watch!.Keys) values.Forget(Topic.Node, key);
        }
        if (_watches.Count == 0) Trace.SetTopic(Topic.Node, on: false);
    }

    public void Clear() => _watches.Clear();

    public void Sample()
    {
        foreach (var (_, watch) in _watches) watch.Sample();
    }

    sealed class Watch(string path)
    {
        readonly string _found = $"{path}.found", _active = $"{path}.active";
        readonly string _pos = $"{path}.pos", _rot = $"{path}.rot", _scale = $"{path}.scale";
        Node? _node;
        int _lookAt;

        public string[] Keys => [_found, _active, _pos, _rot, _scale];

        public void Sample()
        {
            if (!_node.IsAlive() && Clocks.Frame >= _lookAt)
                (_node, _lookAt) = (Trace.Find(path), Clocks.Frame + FramesBetweenSearches);

            Trace.Put(Topic.Node, _found, _node.IsAlive());
            if (!_node.IsAlive()) return;

            Trace.Put(Topic.Node, _active, _node.SceneObject.ActiveInHierarchy);
            Trace.Put(Topic.Node, _pos, _node.Position);
            Trace.Put(Topic.Node, _rot, _node.Euler);
            Trace.Put(Topic.Node, _scale, _node.WorldScale);
        }
    }
}
