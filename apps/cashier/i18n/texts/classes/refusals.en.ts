/*
 * English messages for refused class bookings and schedules.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * The part after error.code is an identifier to match, not text to translate.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.classFull': 'This class is full.',
  'error.code.classInstructorBusy': 'The instructor is already busy at that time.',
  'error.code.classTemplateInvalid': 'The class schedule isn’t complete. Please check again.',
  'error.code.classItemInvalid': 'Choose the right class service.',
};
