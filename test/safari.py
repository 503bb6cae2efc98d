"""Safari's engine (Debian's WebKitGTK) in a window of a phone's size, driven by a program: each line
of the input is an order, and each line on channel 3 answers one."""
import json, os, sys, threading
import gi
gi.require_version("Gtk", "3.0")
gi.require_version("WebKit2", "4.1")
from gi.repository import Gdk, GLib, Gtk, WebKit2

folder, repairs = sys.argv[1:]

# What Safari has and this build keeps switched off.
has = ["AccessHandle", "AllowWebGLInWorkers", "CanvasColorSpace", "FileSystem", "FileSystemWritableStream", "StorageAPI", "StorageAPIEstimate"]
settings = WebKit2.Settings(enable_page_cache=False, enable_webgl=True, enable_write_console_messages_to_stdout=True)
features = WebKit2.Settings.get_all_features()
for feature in map(features.get, range(features.get_length())):
    if feature.get_identifier() in has:
        settings.set_feature_enabled(feature, True)

data = WebKit2.WebsiteDataManager(base_data_directory=folder, base_cache_directory=folder)
context = WebKit2.WebContext(website_data_manager=data)
view = WebKit2.WebView(web_context=context, settings=settings)
view.get_user_content_manager().add_script(WebKit2.UserScript(
    open(repairs).read(), WebKit2.UserContentInjectedFrames.TOP_FRAME, WebKit2.UserScriptInjectionTime.START))
window = Gtk.Window(decorated=False, default_width=390, default_height=844)
window.add(view)
window.show_all()

opening, chosen, saved = [], [], []
answers = os.fdopen(3, "w", buffering=1)

def answer(value=None, error=None):
    answers.write(json.dumps({"value": value, "error": error}) + "\n")

def load(_, moment):
    if moment == WebKit2.LoadEvent.FINISHED and opening:
        answer(opening.pop())

def save(_, file):
    file.connect("decide-destination", lambda file, name: file.set_destination(f"file://{folder}/{len(saved)}-{name}"))
    file.connect("finished", lambda file: saved.append(file.get_destination().removeprefix("file://")))

context.connect("download-started", save)
view.connect("load-changed", load)
view.connect("run-file-chooser", lambda _, chooser: chooser.select_files(chosen) or True)
view.connect("web-process-terminated", lambda *_: os._exit(1))

def point(kind, x, y):
    event = Gdk.Event.new(kind)
    event.button.window = view.get_window()
    event.button.button = 1
    event.button.x, event.button.y = x, y
    event.set_device(Gdk.Display.get_default().get_default_seat().get_pointer())
    Gtk.main_do_event(event)

def ran(view, result):
    try:
        answer(json.loads(view.call_async_javascript_function_finish(result).to_json(0) or "null"))
    except Exception as error:
        answer(error=str(error))

def follow(order, argument):
    if order == "open":
        opening.append(argument)
        return view.load_uri(argument)
    elif order == "choose":
        chosen[:] = [argument]
    elif order == "tap":
        point(Gdk.EventType.BUTTON_PRESS, *argument)
        point(Gdk.EventType.BUTTON_RELEASE, *argument)
    elif order == "run":
        return view.call_async_javascript_function(argument, -1, None, None, None, None, ran)
    answer(saved if order == "saved" else None)

def listen():
    for line in sys.stdin:
        GLib.idle_add(follow, *json.loads(line))
    GLib.idle_add(Gtk.main_quit)

threading.Thread(target=listen, daemon=True).start()
Gtk.main()
