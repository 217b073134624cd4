"""What there is to make, from the lists and the design tables, and whether it is still as it was made."""

import functools
import hashlib
import importlib
import json
import pathlib
import re

from make import packing, tables
from make.job import Job

HERE = pathlib.Path(__file__).resolve().parents[1]


def collect(root):
    """All jobs by name. Of two lists that ask for one file the later list wins, so that a feature may refine what a
    rule draws."""
    found = {}
    listed = tables.jobs(root / "res/config") + _from_lists()
    for job in listed + _borders(listed):
        job.files = job.files or [job.name]
        module = job.spec.get("draw", job.maker).split(".")[0]
        told = json.dumps(job.spec, sort_keys=True, ensure_ascii=False)
        if "reads" in job.spec:  # a file of the game that it is drawn after
            told += (root / job.spec["reads"]).read_text()
        job.key = hashlib.md5((told + fingerprint(module, job.maker) + fingerprint(job.maker)).encode()).hexdigest()
        found[job.name] = job
    return found


def _borders(found):
    """For each folder the borders that keep their size when its pictures stretch: left, top, right, bottom."""
    folders = {}
    for job in found:
        if "slice" in job.spec:
            path = pathlib.PurePath(job.name)
            folders.setdefault(str(path.parent), {})[path.stem] = job.spec["slice"]
    return [Job(f"{folder}/borders.json", "borders", names, "slices", cost=0) for folder, names in folders.items()]


def make(job, out):
    (out / job.name).parent.mkdir(parents=True, exist_ok=True)
    importlib.import_module(f"make.{job.maker}").make(job, out)


def remove(files, out):
    for name in files:
        (out / name).unlink(missing_ok=True)
        (out / (name + packing.ENDING)).unlink(missing_ok=True)


def _from_lists():
    result = []
    for path in sorted((HERE / "lists").glob("*.json")):
        content = json.loads(path.read_text())
        for maker in ("images", "skeletons", "sounds", "fonts"):
            if maker in content:
                module = importlib.import_module(f"make.{maker}")
                for entry in content[maker]:
                    for spec in expand(entry):
                        result.append(module.job(content.get("folder", ""), spec, f"lists/{path.name}"))
    return result


def expand(entry):
    """One entry a line may stand for many: "each" names values that run side by side, "1-5" or a text of single
    signs or a list; "{n}" in any text is replaced by its value."""
    if "each" not in entry:
        return [entry]
    columns = {name: _values(values) for name, values in entry["each"].items()}
    count = max(len(values) for values in columns.values())
    rest = {key: value for key, value in entry.items() if key != "each"}
    return [_filled(rest, {name: values[i % len(values)] for name, values in columns.items()}) for i in range(count)]


def _values(values):
    if isinstance(values, list):
        return values
    span = re.fullmatch(r"(\d+)-(\d+)", values)
    return list(range(int(span[1]), int(span[2]) + 1)) if span else list(values)


def _filled(value, names):
    if isinstance(value, dict):
        return {key: _filled(item, names) for key, item in value.items()}
    if isinstance(value, list):
        return [_filled(item, names) for item in value]
    if isinstance(value, str):
        whole = re.fullmatch(r"\{(\w+)\}", value)
        return names[whole[1]] if whole and whole[1] in names else value.format(**names)
    return value


@functools.cache
def fingerprint(module, folder=""):
    """A hash of a module's source and of all of ours that it imports; one name may stand in several folders."""
    for folder in (folder, "templates", "make", "skeletons", "sounds", "paint"):
        path = HERE / folder / f"{module}.py"
        if path.exists():
            return _source_hash(path)
    return ""


@functools.cache
def _source_hash(path):
    text = path.read_text()
    parts = [text]
    for folder, name in re.findall(r"^from (paint|templates|skeletons|sounds)(?:\.| import )(\w+)", text, re.M):
        parts.append(_source_hash(HERE / folder / f"{name}.py"))
    return hashlib.md5("".join(parts).encode()).hexdigest()
