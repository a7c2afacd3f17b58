/*
 * English messages for refused course enrolments and make-up classes.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * kursusMakeupInvalid is the general refusal, and the keys that extend it, such as window or
 * repeat, give the exact reason. The endings have to match the reason codes letter for letter,
 * underscores included.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.kursusSlotFull': 'This course is full.',
  'error.code.courseTakenAlready': 'They take that course already.',
  'error.code.kursusMakeupInvalid': 'This make-up class can’t be used.',
  'error.code.kursusMakeupInvalid.not_excused': 'Only an excused absence can be made up.',
  'error.code.kursusMakeupInvalid.not_allowed': 'This course has no make-up classes.',
  'error.code.kursusMakeupInvalid.item': 'The make-up class has to be of the same course.',
  'error.code.kursusMakeupInvalid.session': 'This session can’t be used as a make-up.',
  'error.code.kursusMakeupInvalid.window': 'The time for a make-up class has passed.',
  'error.code.kursusMakeupInvalid.repeat': 'This absence has already been made up.',
};
