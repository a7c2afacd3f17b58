/*
 * Collects the rental changes that the outbox reports as dropped and shows them in one toast. The
 * list lives outside React, so what arrives while no component uses the hook is kept until one
 * mounts.
 */
import { useEffect, useEffectEvent } from 'react';
import type { RentalStateChanged } from '../../api/outbox/outcome';
import { subscribe } from '../../api/outbox/queue/lists';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { createStore, useStore } from '../../platform/createStore';
import { findRentalSession } from './rentalStore';
import { unitCodeOf } from './unitCode';

/** Changes that the server dropped, since the rental had moved on. They wait for whoever unlocks the till. */
const untold = createStore<readonly RentalStateChanged[]>([]);
subscribe(({ rentalStateChanged = [] }) => {
  if (rentalStateChanged.length > 0) untold.set((list) => [...list, ...rentalStateChanged]);
});

const TEXTS = {
  undo_window_passed: 'rental.refused.undoTpl',
  shorten_refused: 'rental.refused.shorterTpl',
  open_table_unpaid: 'rental.refused.unpaidTpl',
  players_held_back: 'rental.refused.playersTpl',
} as const;

/** Tells who works here that a unit isn't as they left it. */
export function useRefusedRentals(): void {
  const t = useT();
  const toast = useToast();
  const changes = useStore(untold);
  // An effect event sees the current `t` and `toast`, so a new language doesn't run the effect
  // again.
  const tell = useEffectEvent((refused: readonly RentalStateChanged[]) => {
    const texts = refused.map(({ sessionId, reason, count = 0 }) => {
      const found = findRentalSession(sessionId);
      // A session that is no longer found, or has no unit code, is called by a general name.
      const code = (found && unitCodeOf(found.session.table_id)) || t('rental.refused.aUnit');
      return t(reason ? TEXTS[reason] : 'rental.refused.changedTpl', { code, n: count });
    });
    // Equal sentences are said once: two changes to one unit for the same reason make one line.
    toast.show([...new Set(texts)].join('\n'), { tone: 'warn', ms: 10_000, wrap: true, kind: 'mustAct' });
  });
  useEffect(() => {
    if (changes.length === 0) return;
    // Emptied before telling, so a later mount finds nothing to repeat. This runs the effect
    // again, which stops at the empty list.
    untold.set([]);
    tell(changes);
  }, [changes]);
}
