"""The links of all items that one can be short of; it follows the makers whose tables it reads."""
from places import NEEDED, places
from tables import Tables, read, write_table


def make():
    links, table = places(Tables()), read("item")
    source, sort = table["fields"].index("source"), table["fields"].index("item_sort")
    for row in table["rows"]:
        row[source] = links.get(row[0], []) if row[sort] in NEEDED else []
    write_table("item", "text", table["fields"], table["rows"])
