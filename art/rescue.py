"""The saves that come with the game, one for the beginning of each later chapter. They are made by playing it, so build it
first: tools/build build play"""
import json
import subprocess
import tempfile
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
# By save slot, as the scenes number them: what Mara holds when the chapter begins, and where it does.
CHAPTERS = {
    12: ('"Half a ticket" "Rubbing" "Glasses" "Luggage tag"', "1_2_WaitingRoom_Search"),
    13: ('"Signal lamp" "Her mother" "The porter\'s hour"', "1_3_NightBoard_SNS"),
    14: ('"Tram on the bridge" "No lamp, no stop"', "1_2_WaitingRoom_Search")
}
PASSED = "1_4_OneLamp"  # an empty scene, visited first because a save records the previous scene


def steps():
    yield "frames 10"
    for slot, (things, scene) in CHAPTERS.items():
        yield f"give {things}"
        if slot == 14:  # she puts the phone away, which gives the room's buttons back
            yield from ('call "Away" Interact', "wait 2")
        yield from (f"scene {PASSED}", f"scene {scene}", "frames 10")
        yield from ('call "Engine" EndCutscene', "wait 1", f"save {slot}", "wait 0.1")


with tempfile.TemporaryDirectory() as folder:
    play = Path(folder, "rescue.play")
    play.write_text("\n".join(steps()))
    subprocess.run([ROOT / "build/play", "--headless", "--content", ROOT / "content", "--data", folder, "--play", play],
                   check=True)
    saves = [{"key": slot, "data": next(Path(folder).glob(f"*_{slot}.save")).read_text()} for slot in CHAPTERS]

text = json.dumps({"class": "BackupSaveData", "data_": saves}, indent=4)
(ROOT / "content/backupSaveData.json").write_text(text + "\n")
