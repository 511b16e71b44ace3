"""Makes the pictures of content/README.md from the case that it tells to write: python3 art/guide.py build/play"""
import pathlib
import subprocess
import sys
import tempfile

root = pathlib.Path(__file__).resolve().parent.parent
play = pathlib.Path(sys.argv[1]).resolve()
VIEW = -2.4  # where the camera stands while Mara is at the left


def mark(text, x, y, across, up, below=False):
    """A frame, or a dot where it has no size, with its name."""
    place = [(x - VIEW) * 100, y * 100]
    size = [across * 100 or 40, up * 100 or 40]
    sprite = "frame" if across else "dotLit"
    side = -1 if below else 1
    return f'''{{"name": "{text}", "components": [
        {{"class": "RectTransform", "anchoredPosition": {place}, "sizeDelta": {size}}},
        {{"class": "Image", "sprite": "pictures/ui/{sprite}", "mode": "{'Sliced' if across else 'Simple'}"}}], "children": [
        {{"name": "Plate", "components": [
            {{"class": "RectTransform", "anchoredPosition": [0, {side * (size[1] / 2 + 30)}], "sizeDelta": [{len(text) * 21 + 30}, 52]}},
            {{"class": "Image", "colour": "#0b1024e6"}}], "children": [{{"name": "Text", "components": [
                {{"class": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]}},
                {{"class": "Label", "text": "{text}", "size": 36, "bold": true, "alignment": "Centre", "verticalAlignment": "Middle"}}]}}]}}]}}'''


with tempfile.TemporaryDirectory() as folder:
    subprocess.run([root / "tests/first-room", play, folder + "/made"], check=True, capture_output=True)
    made = pathlib.Path(folder) / "made"
    room = made / "case/scenes/First_Search.json"
    text = room.read_text().rstrip()
    marks = ", ".join([mark("BoxShape", -8.7, -0.22, 2.8, 5.3), mark("position", -8.7, -0.22, 0, 0),
                       mark("Spot", -7.6, -1.7, 0, 0, below=True)])
    room.write_text(text[:text.rindex("]")] + ''', {"name": "Marks", "components": [{"class": "Canvas", "sortingOrder": 90},
        {"class": "CanvasScaler"}], "children": [''' + marks + "]}]}")
    (made / "pictures.play").write_text(f'''scene First_Search
wait 2
shot {root}/art/guide-room.png
call "Marks" SetActive 0
tap "Porter"
until text "Is this the last stop?" 10
wait 2
tap text "Is this the last stop?"
until text "Until midnight." 5
wait 2
shot {root}/art/guide-talk.png
tap text "Until midnight."
wait 2
scene Street_Search
scene First_Search
call "Marks" SetActive 0
wait 2
tap "Locker"
until object "Lock/1/Up" 10
wait 2
shot {root}/art/guide-lock.png
scene Street_Search
wait 2
give "Notice" "Ticket" "The 25"
tap 46 52
wait 3
tap text "The tram"
wait 2
shot {root}/art/guide-notebook.png
''')
    subprocess.run([play, "--headless", "--size", "800x450", "--content", made / "case", "--data", made / "pictures",
                    "--play", made / "pictures.play"], check=True)
