import { expect, test } from 'vitest';
import { appendNoteChip, clampLineNote, LINE_NOTE_MAX_CHARS } from './lineNote';
import { mergeRecentNotes } from './recentNotes';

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
  expect(clampLineNote('🌶️'.repeat(LINE_NOTE_MAX_CHARS))).toBe('🌶️'.repeat(LINE_NOTE_MAX_CHARS / 2));
});

test.each([
  ['pedas, panas', ['panas', 'dibungkus'], ['pedas', 'panas', 'dibungkus']],
  ['PANAS', ['pedas', 'panas'], ['PANAS', 'pedas']],
  ['satu', ['2', '3', '4', '5', '6', '7'], ['satu', '2', '3', '4', '5', '6']],
  [' , ', ['pedas'], ['pedas']],
])('after %j the latest wishes stand first', (note, before, after) => {
  expect(mergeRecentNotes(before, note)).toEqual(after);
});
