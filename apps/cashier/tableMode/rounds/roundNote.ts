/*
 * Spreads the note of an order over the notes of its dishes, separately for each station. The
 * first dish with room for all of it takes it whole; otherwise notesWith cuts it into pieces in
 * the order of the dishes. Dishes that get nothing come back unchanged.
 */
import type { GuestLine } from '../../menuBook/messages';
import { LINE_NOTE_MAX_CHARS } from '../../order/lineNote';

/**
 * Counts code points, so that an emoji of two UTF-16 units counts once and isn't cut in half.
 */
const lengthOf = (text: string) => [...text].length;
const joined = (own: string, text: string) => (own ? `${own} · ${text}` : text);

/**
 * Cooks read the notes of dishes, so a note for the whole order is written onto them: once for each station, and
 * in numbered pieces where it is too long for one dish. Null when it doesn't fit even so.
 */
export function withRoundNote(
  lines: readonly GuestLine[],
  note: string,
  label: string,
  stationOf: (line: GuestLine) => string,
): readonly GuestLine[] | null {
  const text = note.trim();
  if (!text) return lines;
  const stations = new Map<string, GuestLine[]>();
  for (const line of lines) {
    const station = stationOf(line);
    stations.set(station, [...(stations.get(station) ?? []), line]);
  }
  const noted = new Map<GuestLine, GuestLine>();
  for (const ofStation of stations.values()) {
    const notes = notesWith(
      ofStation.map((line) => line.note?.trim() ?? ''),
      text,
      label,
    );
    if (!notes) return null;
    for (const [at, line] of ofStation.entries())
      if (notes[at]) noted.set(line, { ...line, note: notes[at] });
  }
  return lines.map((line) => noted.get(line) ?? line);
}

function notesWith(notes: readonly string[], text: string, label: string): string[] | null {
  const whole = notes.findIndex((own) => lengthOf(joined(own, `${label}: ${text}`)) <= LINE_NOTE_MAX_CHARS);
  if (whole >= 0) return notes.map((own, at) => (at === whole ? joined(own, `${label}: ${text}`) : own));

  const most = notes.length;
  // Reserves the widest numbering that can occur: three dishes reserve "(3/3)", even if two pieces
  // do.
  const prefix = lengthOf(`${label} (${most}/${most}): `);
  let rest = [...text];
  const pieces = notes.map((own) => {
    // A dish's own note also costs the separator. Where nothing is left the piece is empty, and
    // the dish is skipped in the numbering.
    const room = Math.max(0, LINE_NOTE_MAX_CHARS - prefix - (own ? lengthOf(joined(own, '')) : 0));
    const piece = rest.slice(0, room).join('');
    rest = rest.slice(room);
    return piece;
  });
  if (rest.length > 0) return null;
  const count = pieces.filter(Boolean).length;
  let number = 0;
  return notes.map((own, at) => {
    if (!pieces[at]) return own;
    number += 1;
    return joined(own, `${label} (${number}/${count}): ${pieces[at]}`);
  });
}
