/*
 * Checks texts that name something else: fields and methods in clips, parameters and states in
 * controllers, keywords and values in materials, layers in the physics defaults. MarkupReader
 * calls Check once the fields of a record or asset are read, and Check picks the method for the
 * type. Nothing is changed; each method reads the FieldValues by name, looks the names up in the
 * component types, in the same asset or in the shader's text, and adds a problem at the place
 * where the name is written, mostly with a hint at a similar one.
 */
namespace ContentBuilder;

/// <summary>
/// Finds names in some assets that mean nothing. To the reader they are mere texts, and the program would tell of them late, or never.
/// </summary>
sealed class NameChecker(Inputs inputs, TypeCatalog types, Problems problems)
{
    /// <summary>What a curve can move on every object, or on every element.</summary>
    static readonly string[] common =
        ["active", "size", "size.x", "size.y", .. new[] { "position", "rotation", "scale" }.SelectMany(Axes)];

    /// <summary>
    /// Axes("scale") gives "scale", "scale.x", "scale.y" and "scale.z", so a curve can move the
    /// whole or one number.
    /// </summary>
    static string[] Axes(string word) => [word, word + ".x", word + ".y", word + ".z"];

    /// <summary>
    /// Compares exact types; one that has no branch here passes unchecked. For layers the number
    /// itself is dropped, and LayerNumber is called with the place only for its check.
    /// </summary>
    public void Check(Type type, FieldValues fields)
    {
        if (type == typeof(AnimationClip)) CheckClip(fields);
        else if (type == typeof(AnimatorController)) CheckController(fields);
        else if (type == typeof(MaterialSource)) CheckMaterial(fields);
        else if (type == typeof(PhysicsDefaults))
            foreach (FieldValues pair in fields.Records(nameof(PhysicsDefaults.passing)))
                foreach (string end in new[] { nameof(LayerNames.first), nameof(LayerNames.second) })
                    inputs.LayerNumber(pair.Text(end), fields.PlaceOf(nameof(PhysicsDefaults.passing)));
    }

    // ---- clips: any object may play them, so it will do if some component has what they name ----

    void CheckClip(FieldValues clip)
    {
        // A part below 0 means the whole field, which must then hold at least one number; part 2
        // needs a type with three or more.
        foreach (FieldValues curve in clip.Records(nameof(AnimationClip.curves)))
            CheckField(curve, common, static (type, part) => AnimatedField.CountParts(type) > Math.Max(part, 0));
        // A flipbook may leave its field out. If given, it must be a whole field that can take a
        // Sprite, and the common names don't help.
        foreach (FieldValues book in clip.Records(nameof(AnimationClip.flipbooks)))
            if (book["field"] is not null) CheckField(book, [], static (type, part) => part < 0 && type.IsAssignableFrom(typeof(Sprite)));
        foreach (FieldValues call in clip.Records(nameof(AnimationClip.events)))
        {
            string method = call.Text("method");
            Place place = call.PlaceOf("method");
            // The place's file tells AnyComponent for whom the name is looked up; one component
            // with the method is enough.
            if (types.AnyComponent(place.File, t => AnimationEvent.Reaches(t, method))) continue;
            string hint = Nearest.Hint(method, types.Components.SelectMany(ValueReader.MethodsOf));
            problems.Add(place, $"no component has a method '{method}'{hint}");
        }
    }

    /// <param name="fits">Whether a clip can move what has this type, or that one of its numbers.</param>
    void CheckField(FieldValues curve, string[] always, Func<Type, int, bool> fits)
    {
        // TakePart cuts the part off "whole", by which components are searched. The full text
        // stays in "field", for messages and for common names such as "size.x".
        string field = curve.Text("field"), whole = field;
        Place place = curve.PlaceOf("field");
        int part = AnimatedField.TakePart(ref whole);
        if (always.Contains(field) || types.AnyComponent(place.File, t => AnimatedField.InComponent(whole, t) is { } member
            && AnimatedField.FindType(t, member) is { } type && fits(type, part))) return;

        // The text names a component after all, so the mistake lies in what follows, and the hint
        // can keep to that component. Derived types answer to the name too, hence the climb to the
        // topmost type that still does.
        if (types.Components.FirstOrDefault(t => AnimatedField.InComponent(whole, t) is not null) is { } owner)
        {
            while (AnimatedField.InComponent(whole, owner.BaseType!) is not null) owner = owner.BaseType!; // the one that is named
            // Asks with -1 since the part has been cut off: only whole fields are suggested.
            string others = Nearest.Hint(AnimatedField.InComponent(whole, owner)!, AnimatedField.NamesOf(owner, type => fits(type, -1)));
            problems.Add(place, $"{owner.Name} has no '{AnimatedField.InComponent(field, owner)}' that a clip can change{others}");
            return;
        }
        // If no common name is near, the component may be misspelt: in "Imge.tint" the last dot is
        // at 4, so "Imge" is compared with the components' names. A dot at the very start leaves
        // nothing to compare.
        string hint = Nearest.Hint(field, always);
        if (hint.Length == 0 && whole.LastIndexOf('.') is > 0 and var end)
            hint = Nearest.Hint(whole[..end], types.Components.Select(TypeCatalog.NameOf));
        problems.Add(place, $"a clip can't change '{field}'{hint}");
    }

    // ---- controllers ----

    void CheckController(FieldValues controller)
    {
        // All four kinds share one set of names, which must be complete before a layer is checked,
        // as states and conditions look names up in it.
        Dictionary<string, ParameterKind> parameters = [];
        Declare("triggers", ParameterKind.Trigger, controller.Texts("triggers"));
        Declare("bools", ParameterKind.Bool, Named("bools"));
        Declare("ints", ParameterKind.Int, Named("ints"));
        Declare("floats", ParameterKind.Float, Named("floats"));
        // The controller has states and transitions of its own, so it is checked as a layer before
        // the further ones.
        CheckLayer(controller);
        foreach (FieldValues layer in controller.Records("layers")) CheckLayer(layer);

        IEnumerable<string> Named(string field) => controller.Records(field).Select(static p => p.Text("name"));

        void Declare(string field, ParameterKind kind, IEnumerable<string> names)
        {
            // The first of two equal names keeps its kind, and later checks go by that.
            foreach (string name in names)
                if (!parameters.TryAdd(name, kind)) problems.Add(controller.PlaceOf(field), $"two parameters are called '{name}'");
        }

        void CheckLayer(FieldValues layer)
        {
            // Names of states count within one layer only. All are gathered before the transitions
            // are checked, so a transition may lead to any of them.
            HashSet<string> states = [];
            foreach (FieldValues state in layer.Records("states"))
            {
                if (!states.Add(state.Text("name"))) problems.Add(state.PlaceOf("name"), $"two states are called '{state.Text("name")}'");
                // Left empty, these ask for nothing. A parameter of another kind is reported like
                // a missing one, and only float ones are suggested.
                foreach (string field in new[] { "speedBy", "blendBy" })
                    if (state.Text(field) is { Length: > 0 } name && parameters.GetValueOrDefault(name) != ParameterKind.Float)
                        Unknown(state.PlaceOf(field), "float", name, parameters.Keys.Where(p => parameters[p] == ParameterKind.Float));
            }
            foreach (FieldValues transition in layer.Records("transitions"))
            {
                // "from" may be empty, but "to" has to match a state even then.
                foreach (string field in new[] { "from", "to" })
                    if (transition.Text(field) is var name && !states.Contains(name) && (name.Length > 0 || field == "to"))
                        Unknown(transition.PlaceOf(field), "state", name, states);
                foreach (string condition in transition.Texts("when")) CheckCondition(condition, transition.PlaceOf("when"));
            }
        }

        void CheckCondition(string text, Place place)
        {
            // Uses the state machine's own reader, so both agree on what a condition is. Only
            // whether it succeeds matters here, which is why Find can give 0 for every known
            // parameter. After a failure the name tells a bad form from an unknown parameter.
            if (StateMachine.Read(text, Find, out string name) is not null) return;
            if (parameters.ContainsKey(name)) problems.Add(place, $"'{text}' is no condition; {StateMachine.ConditionForm}");
            else Unknown(place, "parameter", name, parameters.Keys);
        }

        (int, ParameterKind)? Find(string name) => parameters.TryGetValue(name, out ParameterKind kind) ? (0, kind) : null;
    }

    // ---- materials ----

    void CheckMaterial(FieldValues material)
    {
        // Without this, a shader that couldn't be read would look like none at all, and the
        // material would be checked against the default one.
        if (material.IsWrong("shader")) return;
        string shader = (material["shader"] as Reference)?.AssetPath ?? "Sprite";
        // A shader among the content comes before a built-in one of that name.
        string text = inputs.Find(shader) is { } file ? File.ReadAllText(file.File) : Shader.ReadBuiltIn(shader);
        List<string> keywords;
        try { keywords = new ShaderSource(shader, text).Keywords; }
        catch (InvalidDataException) { return; } // that file tells what is wrong with it
        foreach (string keyword in material.Texts("keywords"))
            if (!keywords.Contains(keyword))
                problems.Add(material.PlaceOf("keywords"), $"the shader {shader} has no keyword '{keyword}'{Nearest.Hint(keyword, keywords)}");
        string[] known = [.. Shader.ValuesOf(text)];
        // Only the name is compared, not whether the value suits the list it stands in. Entries
        // without a name are passed over.
        foreach (string list in new[] { "numbers", "colors", "vectors", "textures" })
            foreach (FieldValues value in material.Records(list))
                if (value.Text("name") is { Length: > 0 } name && !known.Contains(name))
                    problems.Add(value.PlaceOf("name"), $"the shader {shader} has no '{name}'{Nearest.Hint(name, known)}");
    }

    void Unknown(Place place, string kind, string name, IEnumerable<string> known) =>
        problems.Add(place, $"there is no {kind} '{name}'{Nearest.Hint(name, known)}");
}
