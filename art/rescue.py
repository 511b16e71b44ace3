"""The saves that come with the game. They are made by playing it, so build it first: tools/build build play"""
import json
import subprocess
import tempfile
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
SLOTS = {12: "1_1_EndOfTheLine_Search", 13: "1_2_WaitingRoom_Search", 14: "1_1_LastTram"}

with tempfile.TemporaryDirectory() as folder:
    play = Path(folder, "rescue.play")
    steps = ["wait 1"]
    for slot, scene in SLOTS.items():
        steps += [] if slot == 12 else [f"scene {scene}", "wait 1"]
        steps.append(f"save {slot}")
    play.write_text("\n".join(steps))
    subprocess.run([ROOT / "build/play", "--headless", "--content", ROOT / "content", "--data", folder, "--play", play],
                   check=True)
    saves = [{"key": slot, "data": next(Path(folder).glob(f"*_{slot}.save")).read_text()} for slot in SLOTS]

text = json.dumps({"class": "BackupSaveData", "data_": saves}, indent=4)
(ROOT / "content/backupSaveData.json").write_text(text + "\n")
