/*
 * English texts for the app's frame: starting up, recovering from a crash, demanding an update and
 * showing in a small pill how sending stands.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './shell.first.id';

/**
 * {current} is the version that stopped working and {version} the lowest one accepted, so swapping
 * them would send users to the wrong install. "Server down" differs from "Offline": there the
 * server doesn't answer, though the device may be connected.
 */
export const texts: SameKeys<typeof indonesian> = {
  'shell.starting': 'Getting the till ready…',
  'shell.crashed.title': 'Something went wrong',
  'shell.crashed.body': 'Saved sales are safe. Open the screen again to carry on.',
  'shell.crashed.retry': 'Open again',

  'forceUpdate.title': 'Update Meradin first',
  'forceUpdate.body': 'Version {current} no longer works. Install version {version} or newer.',
  'forceUpdate.open': 'Open the app store',
  'forceUpdate.retry': 'Check again',

  'sync.pill.quarantinedTpl': '{n} refused',
  'sync.pill.quarantinedA11y': '{n} refused by the server. Open the queue',
  'sync.pill.serverDownPendingTpl': 'Server down · {n}',
  'sync.pill.serverDownA11yTpl': 'The server doesn’t answer, {n} waiting',
  'sync.pill.serverDown': 'Server down',
  'sync.status.serverDown': 'The server doesn’t answer',
  'sync.pill.offlinePendingTpl': 'Offline · {n} waiting',
  'sync.pill.offline': 'Offline',
  'sync.pill.syncingTpl': '{n} waiting',
  'sync.pill.unsureTpl': '{n} uncertain',
  'sync.pill.look': 'View',
  'syncPill.syncing': 'Sending…',
  'syncPill.synced': 'Sent',
  'syncPill.failed': 'Not sent',
  'topbar.synced': 'Synced',
};
