/*
 * Gives the English wording for moving paper tickets into the till, from typing lines to the sent,
 * waiting or refused result.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pindahan.id';

/**
 * {n:ticket|tickets} holds the singular and plural forms beside the count {n}: one gives "Move 1
 * ticket", three "Move 3 tickets". Elsewhere {n} can be a line number, as in sameLine.
 */
export const texts: SameKeys<typeof id> = {
  'pindahan.pill': 'Old ticket {legacy}',
  'pindahan.title': 'Move old tickets in',
  'pindahan.number': 'Old number',
  'pindahan.name': 'Customer’s name',
  'pindahan.phone': 'Phone number',
  'pindahan.contents': 'What was left?',
  'pindahan.rest': 'Left to pay',
  'pindahan.hint': 'Type what is in the book, then move it all at once',
  'pindahan.save': 'Move {n} {n:ticket|tickets}',
  'pindahan.saveNone': 'Fill in number, name and what is left to pay',
  'pindahan.same': 'This number is here already: {nota} {name}',
  'pindahan.sameLine': 'This number is on line {n} already: {name}',
  'pindahan.paidOff': 'Paid in full, nothing to move',
  'pindahan.day': 'Ready',
  'pindahan.delete': 'Delete line {n}',
  'pindahan.moved': '{n} {n:ticket is|tickets are} on the board. Write the new numbers on the bags.',
  'pindahan.queued': '{n} waiting to be sent',
  'pindahan.refused': '{n} refused',
  'pindahan.moved.on': 'Old ticket {legacy}, moved in {day}',
};
