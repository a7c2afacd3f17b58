/*
 * English wording for shared parts of the screens: loading and offline states, long lists, the
 * step bar and the bar for unsaved changes.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './kit.id';

/**
 * The offline and failed-update notes come in pairs, with {time} when the age of the data is known
 * and without it otherwise. Step 2 of 4 gives "Step 2 of 4 · " and then the step's name.
 */
export const texts: SameKeys<typeof id> = {
  'load.offlineNone': 'No connection. This isn’t saved on the device yet.',
  'load.forbidden': 'This account can’t see this yet. Ask the owner for access.',
  'load.busy': 'The server is busy. Wait a moment, then try again.',
  'load.error': 'Couldn’t load this.',
  'load.retry': 'Try again',
  'load.offlineTpl': 'Offline, data from {time}',
  'load.offlineSaved': 'Offline, saved data',
  'load.refreshFailedTpl': 'Couldn’t update, data from {time}',
  'load.refreshFailed': 'Couldn’t update',
  'load.updating': 'Updating',
  'load.slow': 'Taking a while, one moment',
  'common.list.showMoreTpl': 'Show {count} more',
  'common.list.moved': 'The list has just moved. Tap again.',
  'stepBar.progressTpl': 'Step {n} of {total} · {step}',
  'draftBar.offline': 'No connection. Save once you’re back online.',
  'draftBar.dirty': 'Not saved yet',
  'draftBar.clean': 'Everything is saved',
  'draftBar.reset': 'Discard',
  'draftBar.save': 'Save changes',
  'draftBar.saving': 'Saving',
  'common.requiredField': 'Required',
};
