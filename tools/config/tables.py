"""Design tables on disk: reading, writing in the one canonical form, and following references.

Generators call write_table; checks get a Tables object and report loose ends through Report.
"""
import json
import pathlib

ROOT = pathlib.Path(__file__).resolve().parents[2]
CONFIG = ROOT / "res" / "config"
LOCALE = ROOT / "res" / "locale" / "zh-Hans"


def _cell(value):
    return json.dumps(value, ensure_ascii=False, separators=(",", ":"))


def table_text(name, key, fields, rows):
    """The file form: one row a line, key first. `key` is "text" or "number"."""
    kind = str if key == "text" else int
    lines = []
    for row in rows:
        row = list(row)
        if not isinstance(row[0], kind) or isinstance(row[0], bool):
            raise ValueError(f"{name}: key {row[0]!r} is no {key}")
        if len(row) > len(fields):
            raise ValueError(f"{name} {row[0]!r}: {len(row)} values for {len(fields)} fields")
        while len(row) > 1 and row[-1] is None:
            row.pop()
        lines.append("[" + ", ".join(_cell(v) for v in row) + "]")
    return (
        f'{{\n"name": {_cell(name)},\n"key": {_cell(key)},\n"fields": {json.dumps(list(fields))},\n"rows": [\n'
        + ",\n".join(lines)
        + "\n]\n}\n"
    )


def write_table(name, key, fields, rows):
    CONFIG.mkdir(parents=True, exist_ok=True)
    (CONFIG / f"{name}.json").write_text(table_text(name, key, fields, rows), encoding="utf-8")


def read(name):
    """A table's file as it stands."""
    return json.loads((CONFIG / f"{name}.json").read_text(encoding="utf-8"))


class Table:
    """Rows by key, each a dict of field name to value (the key included).

    Where a check reads, a missing row has empty fields: the check that needs it says so and goes on.
    """

    def __init__(self, data, checked=False):
        self.name, self.key, self.fields = data["name"], data["key"], data["fields"]
        self._missing = dict.fromkeys(self.fields, ()) if checked else None
        self.rows = {}
        for row in data["rows"]:
            cells = row + [None] * (len(self.fields) - len(row))
            self.rows[row[0]] = dict(zip(self.fields, cells))

    def __contains__(self, key):
        return key in self.rows

    def __getitem__(self, key):
        return self.rows[key] if self._missing is None else self.rows.get(key, self._missing)

    def __iter__(self):
        return iter(self.rows.items())

    def __len__(self):
        return len(self.rows)


class Tables:
    """All tables by name, loaded when first asked for."""

    def __init__(self, checked=False):
        self._loaded, self._checked = {}, checked
        self.looked_at = set()  # those that were asked for by name

    def names(self):
        return sorted(path.stem for path in CONFIG.glob("*.json"))

    def __contains__(self, name):
        return (CONFIG / f"{name}.json").exists()

    def __getitem__(self, name):
        self.looked_at.add(name)
        return self._load(name)

    def every(self):
        """All tables, for what holds in any of them."""
        return map(self._load, self.names())

    def _load(self, name):
        if name not in self._loaded:
            self._loaded[name] = Table(read(name), self._checked)
        return self._loaded[name]


def effect_categories():
    """The category that an entry of each effect names, by the effect's id."""
    return {effect: row["type"] for effect, row in Tables()["effect"]}


class Report:
    """Collects loose ends as "table row field: what is wrong"."""

    def __init__(self):
        self.problems = []

    def problem(self, table, row, field, text):
        self.problems.append(f"{table} {row!r} {field}: {text}")

    def need(self, tables, target, key, table, row, field):
        """The row `key` of table `target` must exist; a table that nobody has written yet is passed over."""
        if target in tables and key not in tables[target]:
            self.problem(table, row, field, f"no row {key!r} in {target}")


# Which table holds the goods of a type in a triple [type, id, count], and how its key is written.
GOODS_TABLES = {
    1: "currency",
    2: "item",
    3: "equip",
    4: "character_detail",
    5: "fashion_detail",
    7: "player_icon_frame",
    12: "currency",
    16: "temple_runes",
    17: "guild_tech",
}
PRIVILEGE_POINTS = 9  # goods without a table


def check_goods(tables, report, goods, table, row, field):
    """A goods triple [type, id, count] must name an existing row and give something."""
    if not isinstance(goods, list) or len(goods) < 2:
        report.problem(table, row, field, f"{goods!r} is no goods triple")
        return
    if len(goods) > 2 and not (isinstance(goods[2], (int, float)) and goods[2] > 0):
        report.problem(table, row, field, f"{goods!r} gives nothing")
    if goods[0] == PRIVILEGE_POINTS:
        return
    if goods[0] not in GOODS_TABLES:
        report.problem(table, row, field, f"{goods!r}: there are no goods of type {goods[0]}")
        return
    target = GOODS_TABLES[goods[0]]
    key = str(goods[1]) if tables[target].key == "text" else int(goods[1])
    report.need(tables, target, key, table, row, field)


def check_goods_fields(tables, report, fields):
    """All goods in the fields that are named for each table."""
    for table, names in fields.items():
        for key, row in tables[table]:
            for field in names:
                for goods in row[field]:
                    check_goods(tables, report, goods, table, key, field)


def check_effects(tables, report, entries, table, row, field):
    """Effect entries [11, category, effect id, race, value, duration]; a plain number is passed over as readers do."""
    for entry in entries or []:
        if isinstance(entry, (int, float)):
            continue
        if len(entry) != 6 or entry[3] not in range(5):
            report.problem(table, row, field, f"{entry!r} is no effect entry")
        else:
            report.need(tables, "effect", entry[2], table, row, field)
