"""The saves that come with the game. They are made by playing it, so build it first: tools/build build play"""
import json
import subprocess
import tempfile
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
# For each slot what Mara holds there, and where. The first is that of chapter 2, as the scenes save them.
SLOTS = {
    12: ('"Half a ticket" "Rubbing" "Glasses" "Luggage tag"', "1_2_WaitingRoom_Search"),
    13: ('"Signal lamp" "Her mother" "The porter\'s hour"', "1_3_NightBoard_SNS"),
    14: ('"Tram on the bridge" "No lamp, no stop"', "1_2_WaitingRoom_Search")
}

with tempfile.TemporaryDirectory() as folder:
    play = Path(folder, "rescue.play")
    steps = ["frames 10"]
    for slot, (things, scene) in SLOTS.items():
        steps += [f"give {things}", "scene 1_4_OneLamp", f"scene {scene}", "frames 10"] if things else []
        steps += ['call "Engine" EndCutscene', "wait 1", f"save {slot}", "wait 0.1"]
    play.write_text("\n".join(steps))
    subprocess.run([ROOT / "build/play", "--headless", "--content", ROOT / "content", "--data", folder, "--play", play],
                   check=True)
    saves = [{"key": slot, "data": next(Path(folder).glob(f"*_{slot}.save")).read_text()} for slot in SLOTS]

text = json.dumps({"class": "BackupSaveData", "data_": saves}, indent=4)
(ROOT / "content/backupSaveData.json").write_text(text + "\n")
