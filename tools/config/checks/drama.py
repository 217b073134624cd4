"""The short dialogues: every line has a text, a speaker, a character who is seen and a side."""

SIDES = ("-1", "0", "1")


def check(tables, report):
    for key, row in tables["drama"]:
        for line in row["drama_detail"].removeprefix("[").removesuffix("]").split("],["):
            fields = line.split(",")
            if len(fields) != 4 or not all(fields) or fields[3] not in SIDES:
                report.problem("drama", key, "drama_detail", f"is no line: {line}")
                continue
            report.need(tables, "character_detail", fields[2], "drama", key, "drama_detail")
