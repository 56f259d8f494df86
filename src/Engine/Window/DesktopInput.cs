/*
 * Window.Poll drives this code: it calls Update once, then offers each SDL event to Take, and
 * handles itself those for which Take returns false. Take converts mouse, wheel, key and text
 * events and posts them to Input, with positions in picture pixels counted upwards from the lower
 * left corner. Update goes the other way and brings the system's mouse lock, cursor and text entry
 * in line with what Input and TextEntry ask. The fields remember what was last applied, so SDL is
 * called for these only on a change.
 */
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Turns mouse, keys and typed text into the engine's input. What a phone has and a desk has not is given by keys: while the left
/// shift key is held, a second finger rests where the pointer stood; the tab key shakes the device.
/// </summary>
sealed unsafe class DesktopInput(Window picture, SDL_Window* window)
{
    const int SecondFinger = 1;

    /// <summary>
    /// Both are in picture pixels. second keeps the place where shift went down, so that finger is
    /// lifted where it was put, however far the pointer has moved since.
    /// </summary>
    Vector2 pointer, second;
    bool secondDown, entering, locked;
    int held; // a bit for each button
    Rect entryPlace;
    Texture? pointerLook;
    Vector2 pointerTip;
    SDL_Cursor* cursor;

    /// <returns>Whether the event was input.</returns>
    public bool Take(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                // A locked mouse reports only steps, which are added up without a limit; y is
                // negated because SDL counts downwards.
                pointer = locked ? pointer + new Vector2(e.motion.xrel, -e.motion.yrel) * Density : ToPicture(e.motion.x, e.motion.y);
                // While a button is held the clamp is left out, so a drag can go on past the
                // picture's edge.
                if (!locked && held == 0) pointer = Vector2.Clamp(pointer, default, Farthest); // nothing beside the picture lies under it
                Input.Post(InputEvent.Move(pointer));
                return true;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                if (!locked) pointer = ToPicture(e.button.x, e.button.y);
                int button = e.button.Button switch { SDLButton.SDL_BUTTON_LEFT => 0, SDLButton.SDL_BUTTON_RIGHT => 1,
                    SDLButton.SDL_BUTTON_MIDDLE => 2, _ => -1 };
                bool beside = !locked && pointer != Vector2.Clamp(pointer, default, Farthest);
                // A press beside the picture is swallowed and leaves no bit in held, so its
                // release is swallowed too. A release whose press was posted goes through wherever
                // the pointer is by then. With held = 5 (left and middle), releasing the right
                // button tests 5 & 2 = 0 and posts nothing.
                if (button < 0 || (e.button.down ? beside : (held & 1 << button) == 0)) return true;
                if (e.button.down) held |= 1 << button;
                else held &= ~(1 << button);
                Input.Post(e.button.down ? InputEvent.Press(pointer, button) : InputEvent.Release(pointer, button));
                return true;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Input.Post(InputEvent.Wheel(new(e.wheel.x, e.wheel.y))); // turned already, where the player scrolls the natural way
                return true;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                TakeKey(ToKey(e.key.key), e.key.down, e.key.repeat);
                return true;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Input.Post(InputEvent.Type(e.text.GetText() ?? ""));
                return true;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                // SDL gives a start of -1 when it is not set, which becomes 0 here.
                Input.Post(InputEvent.Compose(e.edit.GetText() ?? "", Math.Max(e.edit.start, 0)));
                return true;
            default:
                return false;
        }
    }

    /// <summary>Locks or frees the mouse, and opens, moves or closes the system's text entry, as the game asked.</summary>
    public void Update()
    {
        if (Input.MouseLocked != locked) SDL_SetWindowRelativeMouseMode(window, locked = Input.MouseLocked);
        ShowPointer(Input.Pointer is { Alive: true } wanted ? wanted : null, Input.PointerTip);
        if (TextEntry.IsOpen && (!entering || entryPlace != TextEntry.Place))
        {
            entryPlace = TextEntry.Place;
            float density = Density;
            // This reverses ToPicture: picture pixels from below become window units from above,
            // so the top edge comes from MaxY. With FullHeight 1920, Bottom 0, density 2 and MaxY
            // 400, y is (1920 - 400) / 2 = 760.
            SDL_Rect place = new()
            {
                x = (int)((picture.Left + entryPlace.MinX) / density),
                y = (int)((picture.FullHeight - picture.Bottom - entryPlace.MaxY) / density),
                w = (int)(entryPlace.Width / density), h = (int)(entryPlace.Height / density),
            };
            SDL_SetTextInputArea(window, &place, 0);
        }
        // The area above is set before entry starts, and is set again when only the place has
        // changed; starting and stopping happen just on a switch.
        if (TextEntry.IsOpen == entering) return;
        entering = TextEntry.IsOpen;
        if (entering) SDL_StartTextInput(window);
        else SDL_StopTextInput(window);
    }

    void ShowPointer(Texture? look, Vector2 tip)
    {
        // The new look is recorded before the attempt, so a texture that fails is logged once
        // instead of on every Update.
        if (ReferenceEquals(look, pointerLook) && tip == pointerTip) return;
        (pointerLook, pointerTip) = (look, tip);
        SDL_Cursor* last = cursor;
        cursor = null;
        if (look != null && Input.CanPoint(look)) // it may have got another picture meanwhile
        {
            uint[] pixels = new uint[look.Width * look.Height]; // the system counts rows from above
            for (int y = 0; y < look.Height; y++)
                look.Pixels.Slice(y * look.Width, look.Width).CopyTo(pixels.AsSpan((look.Height - 1 - y) * look.Width));
            // The surface uses this memory without copying it, so the array must stay pinned until
            // the surface is destroyed.
            fixed (uint* first = pixels)
            {
                SDL_Surface* surface = SDL_CreateSurfaceFrom(look.Width, look.Height, SDL_PIXELFORMAT_RGBA32, (nint)first,
                    look.Width * sizeof(uint));
                // SDL counts the tip from the upper left corner of the picture, and it is passed
                // on unflipped.
                if (surface != null) cursor = SDL_CreateColorCursor(surface, (int)tip.X, (int)tip.Y);
                SDL_DestroySurface(surface);
            }
            if (cursor == null) Log.Error($"{look.Name} can't be the mouse's pointer: {SDL_GetError()}");
        }
        SDL_SetCursor(cursor != null ? cursor : SDL_GetDefaultCursor());
        // The old cursor is freed only after another has taken its place.
        if (last != null) SDL_DestroyCursor(last);
    }

    /// <summary>
    /// Pixels per window unit. SDL returns 0 on failure, and Update divides by this, hence the
    /// lower bound.
    /// </summary>
    float Density => Math.Max(SDL_GetWindowPixelDensity(window), 0.1f);

    Vector2 ToPicture(float x, float y)
    {
        float density = Density;
        // The 1 makes the window's top row the last one: with FullHeight 960, Bottom 0 and density
        // 1, y = 0 gives 959 and y = 959 gives 0.
        return new(x * density - picture.Left, picture.FullHeight - picture.Bottom - 1 - y * density);
    }

    Vector2 Farthest => new(picture.Width - 1, picture.Height - 1);

    void TakeKey(KeyCode key, bool down, bool repeat)
    {
        if (key == KeyCode.None) return;
        Input.Post(down ? InputEvent.KeyDown(key, repeat) : InputEvent.KeyUp(key));
        // While text is being written, tab and shift presses start no shake or finger, but
        // releases pass, so one begun before the entry opened still ends.
        if (repeat || TextEntry.IsOpen && down) return;
        if (key == KeyCode.Tab) Input.Post(InputEvent.Shake(down));
        // The comparison drops a release whose press placed no finger, such as a shift pressed
        // during text entry.
        if (key == KeyCode.LeftShift && down != secondDown)
        {
            secondDown = down;
            if (down) second = pointer;
            Input.Post(down ? InputEvent.Press(second, 0, SecondFinger) : InputEvent.Release(second, 0, SecondFinger));
        }
    }

    /// <summary>
    /// Codes below 128 are taken over by number where KeyCode defines them. The ranges rely on both
    /// enums running in step: F5 is 4 after F1 in each. Keypad 0 has its own case because SDL puts
    /// it after 9. TakeKey ignores whatever ends as None.
    /// </summary>
    static KeyCode ToKey(SDL_Keycode key) => key switch
    {
        < (SDL_Keycode)128 => Enum.IsDefined((KeyCode)key) ? (KeyCode)key : KeyCode.None,
        >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => KeyCode.F1 + (int)(key - SDL_Keycode.SDLK_F1),
        >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_9 => KeyCode.Keypad1 + (int)(key - SDL_Keycode.SDLK_KP_1),
        SDL_Keycode.SDLK_KP_0 => KeyCode.Keypad0,
        SDL_Keycode.SDLK_KP_PERIOD => KeyCode.KeypadPeriod,
        SDL_Keycode.SDLK_KP_DIVIDE => KeyCode.KeypadDivide,
        SDL_Keycode.SDLK_KP_MULTIPLY => KeyCode.KeypadMultiply,
        SDL_Keycode.SDLK_KP_MINUS => KeyCode.KeypadMinus,
        SDL_Keycode.SDLK_KP_PLUS => KeyCode.KeypadPlus,
        SDL_Keycode.SDLK_KP_ENTER => KeyCode.KeypadEnter,
        SDL_Keycode.SDLK_KP_EQUALS => KeyCode.KeypadEquals,
        SDL_Keycode.SDLK_UP => KeyCode.UpArrow,
        SDL_Keycode.SDLK_DOWN => KeyCode.DownArrow,
        SDL_Keycode.SDLK_RIGHT => KeyCode.RightArrow,
        SDL_Keycode.SDLK_LEFT => KeyCode.LeftArrow,
        SDL_Keycode.SDLK_INSERT => KeyCode.Insert,
        SDL_Keycode.SDLK_HOME => KeyCode.Home,
        SDL_Keycode.SDLK_END => KeyCode.End,
        SDL_Keycode.SDLK_PAGEUP => KeyCode.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => KeyCode.PageDown,
        SDL_Keycode.SDLK_NUMLOCKCLEAR => KeyCode.NumLock,
        SDL_Keycode.SDLK_CAPSLOCK => KeyCode.CapsLock,
        SDL_Keycode.SDLK_SCROLLLOCK => KeyCode.ScrollLock,
        SDL_Keycode.SDLK_RSHIFT => KeyCode.RightShift,
        SDL_Keycode.SDLK_LSHIFT => KeyCode.LeftShift,
        SDL_Keycode.SDLK_RCTRL => KeyCode.RightControl,
        SDL_Keycode.SDLK_LCTRL => KeyCode.LeftControl,
        SDL_Keycode.SDLK_RALT => KeyCode.RightAlt,
        SDL_Keycode.SDLK_LALT => KeyCode.LeftAlt,
        SDL_Keycode.SDLK_RGUI => KeyCode.RightCommand,
        SDL_Keycode.SDLK_LGUI => KeyCode.LeftCommand,
        SDL_Keycode.SDLK_PRINTSCREEN => KeyCode.PrintScreen,
        SDL_Keycode.SDLK_PAUSE => KeyCode.Pause,
        SDL_Keycode.SDLK_APPLICATION => KeyCode.Menu,
        _ => KeyCode.None,
    };
}
