/*
 * Words the frame around the settings in English: how a save is going, what to do with unsaved
 * changes, who may edit, and how far a setting reaches.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './settings.id';

/**
 * {why} comes after a full stop, so it reads well with a whole sentence in it. The two locks
 * differ in whom to ask: lock.right names the owner or a manager, lock.owner the owner alone.
 */
export const texts: SameKeys<typeof id> = {
  'settings.save.saving': 'Saving',
  'settings.status.saved': 'Saved',
  'settings.status.queued': 'Waiting for a connection',
  'settings.status.failed': 'Not saved',
  'settings.status.failedLaterTpl': 'Your last change in the settings wasn’t saved. {why}',
  'settings.status.tryAgain': 'Open them and try again.',
  'settings.title': 'Settings',
  'settings.unsaved.titleTpl': 'Save the changes to {section}?',
  'settings.unsaved.body': 'The changes on this page are not saved yet.',
  'settings.unsaved.discard': 'Discard',
  'settings.unsaved.save': 'Save',
  'settings.lock.right': 'You can only look at this. Ask the owner or a manager to change it.',
  'settings.scope.outletTpl': 'All tills at {outlet}',
  'settings.scope.device': 'Only this device',
  'settings.lock.owner': 'You can only look at this. Ask the owner to change it.',
};
