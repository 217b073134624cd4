"""One thing to make."""

from dataclasses import dataclass, field


@dataclass
class Job:
    name: str  # the main file, below the art folder
    maker: str  # the module of make/ that knows how
    spec: dict  # what it is told
    source: str  # the list that asks for it, for reports
    files: list = field(default_factory=list)  # all files that come of it
    cost: float = 1
    key: str = ""
