import type { KitchenPrintState } from './slots';

/** A moment at which a till could print a kitchen round. `owner` is who prints it as the server sees it. */
export type PrintMoment =
  | { kind: 'online_win'; owner?: string }
  /** The till has no connection, or the bill is still its own. */
  | { kind: 'offline_known' }
  /** No answer in time, and the round waits in the queue. */
  | { kind: 'lost_race'; cachedMode?: string }
  | { kind: 'ack_of_pending'; owner?: string }
  | { kind: 'unsynced_timeout' }
  /** The server will never have it. */
  | { kind: 'quarantined'; state?: KitchenPrintState['state'] };

export type PrintDecision = 'print' | 'skip' | 'mark_pending' | 'mark_none';

/** The kitchen gets each round once: from its own display when that has it, else from this till. */
export function decide(moment: PrintMoment): PrintDecision {
  switch (moment.kind) {
    case 'online_win':
      return moment.owner === 'kitchen' ? 'skip' : 'print';
    case 'lost_race':
      return moment.cachedMode === 'kitchen_device' ? 'mark_pending' : 'print';
    case 'ack_of_pending':
      return moment.owner === 'kitchen' ? 'mark_none' : 'print';
    case 'quarantined':
      return moment.state === 'pending' || moment.state === 'printing' ? 'print' : 'skip';
    case 'offline_known':
    case 'unsynced_timeout':
      return 'print';
  }
}
