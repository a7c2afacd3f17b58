/*
 * Checks how notes on a line are built from taps, cut to length, and offered again later. A tapped
 * wish that the note already holds, in whatever case, leaves the note exactly as typed.
 */
import { expect, test } from 'vitest';
import { appendNoteChip, clampLineNote, LINE_NOTE_MAX_CHARS } from './lineNote';
import { mergeRecentNotes, notesFor } from './recentNotes';

test.each([
  ['', 'pedas', 'pedas'],
  ['   ', 'pedas', 'pedas'],
  ['tanpa gula', 'pedas', 'tanpa gula, pedas'],
  ['tanpa gula, ', 'pedas', 'tanpa gula, pedas'],
  ['Tanpa Gula\npanas ', ' tanpa gula', 'Tanpa Gula\npanas '],
])('%j and a tap on %j make %j', (note, chip, after) => {
  expect(appendNoteChip(note, chip)).toBe(after);
});

test('a long note is cut between characters', () => {
  // This emoji is two code points, and the limit counts code points, so 140 of them leave 70 whole
  // emoji.
  expect(clampLineNote('🌶️'.repeat(LINE_NOTE_MAX_CHARS))).toBe('🌶️'.repeat(LINE_NOTE_MAX_CHARS / 2));
});

test('a wish is offered with its own item, and with all others once two were asked for with it', () => {
  const written = [
    ['pedas', 'soto'],
    ['Tulis: Rara 7 tahun, biru', 'kue'],
    ['PEDAS, panas', 'bakso'],
  ] as const;
  const all = written.reduce<Parameters<typeof notesFor>[0]>(
    (list, [note, item]) => mergeRecentNotes(list, note, item),
    [],
  );
  // "termos" has no notes of its own and gets just the wish shared by "soto" and "bakso", in its
  // latest spelling.
  expect(['kue', 'bakso', 'termos'].map((item) => notesFor(all, item))).toEqual([
    ['PEDAS', 'Tulis: Rara 7 tahun', 'biru'],
    ['PEDAS', 'panas'],
    ['PEDAS'],
  ]);
});
