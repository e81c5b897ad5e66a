"""Shifts every byte of a file by one of two amounts, chosen by its position; the game shifts back when it reads."""

EXTENSIONS = {"json": "dat", "lua": "aul"}


def shift(data, even, odd):
    result = bytearray(data)
    for start, amount in ((0, even), (1, odd)):
        table = bytes((byte + amount) % 256 for byte in range(256))
        result[start::2] = result[start::2].translate(table)
    return bytes(result)


def output_name(name):
    """Only the first two pieces count: config_jp2.6.json is packed as config_jp2.6."""
    stem, kind = name.split(".")[:2]
    return f"{stem}.{EXTENSIONS.get(kind, kind)}"


def encryptFiles(directory, names, even, odd):
    """Packs the files of the list that are there, beside their sources; returns the names written."""
    written = []
    for name in names:
        source = directory / name
        if source.is_file():
            target = directory / output_name(name)
            target.write_bytes(shift(source.read_bytes(), even, odd))
            written.append(target.name)
    return written
