"""Tables that code asks for by name exist: the compiler knows no names of tables."""
import re

from tables import ROOT

ASKED = re.compile(r'(?:getTableConfig\(|\btable\(|TableName TABLE = )"(\w+)"')
OPTIONAL = re.compile(r'game_config_field::has\("(\w+)"\)')


def check(tables, report):
    for folder in ("app", "devserver", "tools"):
        for path in sorted((ROOT / folder).rglob("*.[ch]*")):
            code = path.read_text(encoding="utf-8")
            for name in sorted(set(ASKED.findall(code)) - set(OPTIONAL.findall(code))):
                if name not in tables:
                    report.problem(name, "-", path.relative_to(ROOT), "there is no such table")
