"""The files of the tables: their names, one row for each key, and no more cells than there are fields."""
import tables as files

KEYS = {"text": str, "number": int}
REPLACED = {("mail_msg", "43")}  # shipped twice; the later row counts


def check(tables, report):
    for name in tables.names():
        data, seen = files.read(name), set()
        if data["name"] != name:
            report.problem(name, "-", "name", f"says {data['name']!r}")
        for key, *cells in data["rows"]:
            if not isinstance(key, KEYS[data["key"]]):
                report.problem(name, key, data["fields"][0], f"the key is no {data['key']}")
            if key in seen and (name, key) not in REPLACED:
                report.problem(name, key, data["fields"][0], "stands twice")
            seen.add(key)
            if len(cells) >= len(data["fields"]):
                report.problem(name, key, "-", f"{len(cells) + 1} cells for {len(data['fields'])} fields")
