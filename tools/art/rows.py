"""Rows of content/tables, for scripts that follow them and that write some of their own."""
import csv

from sketch import CONTENT

TABLES = CONTENT / "tables"


def rows_of(file):
    """The rows of a table or list, each a dict from column to text."""
    lines = [line for line in (TABLES / file).read_text().splitlines() if line and line[0] != "#"]
    return [{key: value or "" for key, value in row.items()}
            for row in csv.DictReader(lines, delimiter="\t", quoting=csv.QUOTE_NONE)]


def table(note, columns, rows):
    """The text of a table. `columns` are separated by blanks."""
    lines = ["# " + note, columns.replace(" ", "\t"), *("\t".join(map(str, row)).rstrip("\t") for row in rows)]
    return "\n".join(lines) + "\n"


def write(tables):
    """tables: file -> text."""
    for file, text in tables.items():
        (TABLES / file).write_text(text)


def outdated(tables):
    return [file for file, text in tables.items() if not (TABLES / file).exists() or (TABLES / file).read_text() != text]
