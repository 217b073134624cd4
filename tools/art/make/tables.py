"""Pictures that the design tables name, without any list."""


def jobs(folder):
    return []
